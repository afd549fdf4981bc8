/*
 * Shows the new level with a sound; both buttons lead to the same delayed closing.
 */
#include "progression/levelup/LevelUpOverlay.h"

#include "shared/services/Clips.h"

LevelUpOverlay::LevelUpOverlay(int newLevel) : PopupAnimation("LevelUpOverlay", 0.6) {
    level = newLevel;
    btnLike.onClick = goOn.onClick = [this] { ClosePopup(); };
    playClip(Clip::LevelIngame);
}

void LevelUpOverlay::ClosePopup() {
    constexpr double FlightSeconds = 1;
    // Further taps during the flight are ignored, so its second isn't restarted.
    if (flies) return;
    flies = true;
    later("Hide", FlightSeconds, [this] { HideAnim(); });
}
