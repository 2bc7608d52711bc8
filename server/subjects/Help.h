#pragma once

class ServedPlayer;

// After a won duel: once, when he knows the game.
void AskForRating(ServedPlayer& player);
