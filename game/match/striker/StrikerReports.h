#pragma once

// What statistics hear of a player's hand, the player's own and the makers'.

/// A finger let the striker fly.
void reportShot();
/// A finger slid it along the base line.
void reportSlide();
/// A match or a level is over. The makers want to know it of a player's first one.
void reportFirstGameComplete();

/// How the makers' statistics call the kind of the running match.
const char* matchKind();
