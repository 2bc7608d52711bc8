#pragma once

// What the generated records of messages are made of.

#include "net/catalogue/Nested.h"
#include "net/catalogue/OptionalField.h"
#include "net/catalogue/ProtoType.h"
#include "net/catalogue/TypeModel.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>
