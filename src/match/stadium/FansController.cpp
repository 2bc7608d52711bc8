#include "match/stadium/FansController.h"

DESCRIBE(FansController) { type.Base<Component>(); }
