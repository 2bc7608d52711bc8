/*
 * Counts the calls to vibrate for as long as the program runs.
 */
#include "platform/input/Vibration.h"

static int count = 0;

void Vibration::Vibrate() { ++count; }
int Vibration::Count() { return count; }
