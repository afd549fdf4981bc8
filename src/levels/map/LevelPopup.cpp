/*
 * Fills the popup of a level on the map. The constructor with only a position sets what any level
 * has; the other runs it first, then unlocks the popup and adds stars, heading and a small picture
 * of the board. lay() makes that picture by matching the names in the level file against the
 * tables of sorts.
 */
#include "levels/map/LevelPopup.h"

#include "levels/catalogue/LevelManager.h"
#include "match/board/Obstacle.h"

#include <span>

namespace {

/// What the level file calls a piece, and how it is shown.
struct Sort {
    std::string_view name;
    const char* look;
    float radius;
};
constexpr Sort TokenSorts[] = {{"White", "white", BoardSheet::TokenRadius},
                               {"Black", "black", BoardSheet::TokenRadius},
                               {"Queen", "queen", BoardSheet::TokenRadius}};
constexpr Sort ObstacleSorts[] = {{"obstacle_1", "", Obstacle::Radii[0]},
                                  {"obstacle_2", "", Obstacle::Radii[1]},
                                  {"obstacle_3", "", Obstacle::Radii[2]}};

void lay(List<LevelPopup::Piece>& pieces, const std::vector<LevelCoinClass>& items,
         std::span<const Sort> sorts, double shift) {
    for (auto& item : items) {
        // A name that isn't in the table is skipped, so an unknown piece is left out of the
        // picture while the rest still appear.
        auto sort = std::ranges::find(sorts, item.coinColor, &Sort::name);
        if (sort == sorts.end()) continue;
        auto& piece = pieces.add();
        piece.look = sort->look;
        piece.radius = sort->radius;
        piece.x = item.x;
        // Tokens come with a shift of 0.1, so one at z = 1.0 is drawn at 1.1; obstacles stay where
        // they are.
        piece.z = item.z + shift;
    }
}

} // namespace

LevelPopup::LevelPopup(int position) : PopupAnimation("LevelPopup") {
    boss = LevelNumbers::isBoss(position);
    saveBtn.hide();
    tokenText.hide();
    closeBtn.onClick = [this] { ClosePopup(); };
    int failed = levelManager().ReturnFailedPercentage(position);
    // -1 means there is no figure and hides the line, whereas 0 is a real one and shows as "0%".
    dataText.show(failed >= 0);
    if (failed >= 0) dataText.term("Level_Failed_First_Try", {{"X", std::to_string(failed) + "%"}});
}

LevelPopup::LevelPopup(int position, const LevelObjectClass& level, int best) : LevelPopup(position) {
    locked = false;
    stars = best;
    if (boss)
        headingTxt.term("BOSS_LEVEL");
    else
        headingTxt.term("LEVEL_Heading_LevelHolder_Prefab",
                        {{"Level_Holder_Heading", std::to_string(LevelNumbers::shownNumber(position))}});
    msgTxt.hide();
    saveBtn.show();
    tokenText.show();
    // Counts the level's entries, including any that lay() skips.
    tokenText = std::to_string(level.coinsList.size());
    // As the board lays them out.
    lay(tokens, level.coinsList, TokenSorts, 0.1);
    lay(obstacles, level.obstacleList, ObstacleSorts, 0);
}
