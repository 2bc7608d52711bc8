#pragma once

class Player;

// A life against the promise of a video was played in this match, and the video has been watched now. Refused otherwise.
void ClaimPromisedVideo(Player& player);
