#pragma once

#include "engine/records/Optional.h"
#include "ui/render/text/UILabel.h"

using OptionalBlendingEffect = Optional<UILabel::BlendingEffect>;
