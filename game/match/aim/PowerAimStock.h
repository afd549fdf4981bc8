#pragma once

// The power aims that a player has for matches at the device. Those of online matches are the server's.

int MyTotal_PowerUp();
void spendPowerAim();
/// One more, for a video: the match that runs, or the next one, celebrates it. `placement` is where the video
/// was offered, `game` the kind of match.
void earnPowerAim(const char* placement, const char* game);
