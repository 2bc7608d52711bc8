#pragma once

class ServedPlayer;

// Whether he plays a friend's challenge now, or one of his own for a friend who plays later.
bool PlaysChallengeAlone(ServedPlayer& player);
