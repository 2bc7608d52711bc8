#pragma once

// Waits until all pictures that are decoded on other threads are done. For who measures memory.
void WaitForPictures();
