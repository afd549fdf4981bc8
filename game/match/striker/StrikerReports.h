#pragma once

// Functions that log the player's actions, for the player's statistics and the developers' analytics.

/// Called when a finger shoots the striker.
void reportShot();
/// Called when a finger slides the striker along the base line.
void reportSlide();
/// Called when a match or a level is over. Only the player's first one is logged.
void reportFirstGameComplete();

/// Returns the name of the current kind of match in the developers' analytics.
const char* matchKind();
