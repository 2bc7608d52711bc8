#pragma once

#include <string>
#include <string_view>

// Scene objects lie on one of 32 layers, which cameras, lights and physics tell apart. Their names stand in
// assets/layers.data.
namespace Layers {

constexpr int Count = 32;

void SetName(int layer, std::string name);
// Empty when it has none.
const std::string& NameOf(int layer);
// -1 when no layer has the name.
int Find(std::string_view name);
// The bits of the named layers, for the masks of cameras.
unsigned Mask(std::initializer_list<std::string_view> names);

} // namespace Layers
