#pragma once

class GameManager;

/// The colour that the computer plays at a seat; `COIN_ALL` where every token counts for everybody.
int colourToPlay(const GameManager& match, int seat);

/// The yaw of a simple aim from where the seat's striker stands: at the first token with a clear way into a
/// pocket, else at any.
float legacyAim(const GameManager& match, int seat);
