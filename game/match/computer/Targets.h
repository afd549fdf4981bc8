#pragma once

class GameManager;

/// Returns the direction of a simple shot from the striker's current position. It aims at the first token
/// with a free path into a pocket, or else at a random token.
float legacyAim(const GameManager& match, int seat);
