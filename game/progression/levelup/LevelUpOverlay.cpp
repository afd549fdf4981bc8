#include "progression/levelup/LevelUpOverlay.h"

#include "shared/services/Clips.h"

LevelUpOverlay::LevelUpOverlay(int reached) : PopupAnimation("LevelUpOverlay", 0.6) {
    level = reached;
    btnLike.onClick = goOn.onClick = [this] { ClosePopup(); };
    playClip(Clip::LevelIngame);
}
