#include "menu/HomeSubScreen.h"

DESCRIBE(HomeSubScreen) { type.Base<NGroup>(); }
