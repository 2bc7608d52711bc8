#pragma once

#include "engine/records/Optional.h"
#include "ui/render/core/Pivot.h"

using OptionalPivot = Optional<Pivot>;
