#pragma once

#include "platform/base/Type.h"

namespace Kavrin::Audio {

// Marks a field whose bits are switches of their own.
struct BitMaskAttribute : Attribute {};

} // namespace Kavrin::Audio
