#pragma once

class ServedPlayer;

// A life against the promise of a video was played in this match, and the video has been watched now. Refused otherwise.
void ClaimPromisedVideo(ServedPlayer& player);

bool PlaysSolo(ServedPlayer& player);
