#pragma once

// Functions that log the player's actions, for the player's statistics and the developers' analytics.

/// Called when a finger shoots the striker.
void reportShot();
/// Called when a finger slides the striker along the base line.
void reportSlide();
/// Called when a match or a level is over. Only the player's first one is logged.
void reportFirstGameComplete();

/// Returns the kind of the current match for the developers' analytics, such as "Computer" or "Level".
const char* matchKind();
