#pragma once

// The device's vibration. A computer has none, so it only counts.
namespace Vibration {

// Once, shortly.
void Vibrate();
// How often it has since the start.
int Count();

} // namespace Vibration
