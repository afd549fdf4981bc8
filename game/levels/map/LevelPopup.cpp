#include "levels/map/LevelPopup.h"

#include "board/LevelLayout.h"
#include "levels/catalogue/LevelManager.h"

/// Fills the popup for a locked level. For an unlocked level, the other constructor then changes it.
LevelPopup::LevelPopup(int position) : PopupAnimation("LevelPopup") {
    boss = LevelNumbers::isBoss(position);
    saveBtn.hide();
    tokenText.hide();
    closeBtn.onClick = [this] { ClosePopup(); };
    int failedPercentage = levelManager().ReturnFailedPercentage(position);
    bool isKnown = failedPercentage >= 0;
    dataText.show(isKnown);
    if (isKnown) dataText.term("Level_failed_share", {{"X", std::to_string(failedPercentage) + "%"}});
}

LevelPopup::LevelPopup(int position, const LevelObjectClass& level, int bestStars) : LevelPopup(position) {
    locked = false;
    stars = bestStars;
    if (boss)
        headingTxt.term("BOSS_LEVEL");
    else
        headingTxt.term("LEVEL_Heading_LevelHolder_Prefab",
                        {{"Level_Holder_Heading", std::to_string(LevelNumbers::shownNumber(position))}});
    msgTxt.hide(); // the message that the level is locked
    saveBtn.show();
    tokenText.show();

    auto placePiece = [](Piece& piece, Vec2 spot, float radius) {
        piece.x = spot.x;
        piece.z = spot.z;
        piece.radius = radius;
    };
    LevelLayout layout(level);
    for (size_t token = 0; token < Tokens::Count; ++token) {
        if (!layout.tokens.test(token)) continue;
        auto& piece = tokens.add();
        placePiece(piece, layout.tokenPositions[token], BoardSheet::TokenRadius);
        piece.look = Tokens::nameOf(Tokens::kindOf(int(token)));
    }
    for (auto& obstacle : layout.obstacles) {
        auto& piece = obstacles.add();
        placePiece(piece, obstacle.position, obstacle.radius);
        piece.size = LevelLayout::obstacleSize(obstacle);
    }
    tokenText = std::to_string(layout.tokens.count());
}
