#pragma once

// Where the screen's picture is drawn. For the sources of this folder.
namespace ScreenTarget {

unsigned Framebuffer();
int Samples();

} // namespace ScreenTarget
