/*
 * Prepares two views of a level's HUD, an ordinary level and a boss level. Each row starts a
 * made-up level through openLevel and then shows parts of the HUD that wouldn't be visible right
 * after the start.
 */
#include "app/ScreenRows.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/play/GameUI_Level.h"
#include "match/aim/AimPrefs.h"
#include "shell/SceneManager.h"

namespace {

struct Setup {
    int position, shots, tokens;
};

GameUI_Level& openLevel(Setup setup) {
    LevelObjectClass level{.numberOfShots = setup.shots + 1}; // the start of a level counts as a shot
    // The third token is the queen; the others alternate between black and white. They lie in rows
    // of seven, so 19 tokens fill rows of 7, 7 and 5.
    for (int i = 0; i < setup.tokens; ++i)
        level.coinsList.push_back({i == 2  ? "Queen"
                                   : i % 2 ? "White"
                                           : "Black",
                                   float(i % 7 - 3) * 0.5f, 0, float(i / 7) * 0.5f});
    for (int size = 1; size <= 3; ++size)
        level.obstacleList.push_back({"obstacle_" + std::to_string(size), float(size - 2), 0, -0.7f});
    auto& levels = levelManager();
    levels.loadLevels();
    levels.LevelList.assign(size_t(setup.position) + 1, level);
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    sceneManager().startMatch({.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = setup.position});
    app().tick(0.1, 0);
    app().tick(0.1, 0);
    app().tick(0.1, 0);
    auto& hud = dynamic_cast<GameUI_Level&>(*find<LevelHud>());
    // Filled in by hand, because the HUD hides this text while the share is unknown.
    hud.failedDataText.term("Level_failed_share", {{"X", "48%"}});
    hud.failedDataText.show();
    return hud;
}

const ScreenRows playScreens{
    {"GameUI_Level",
     [] {
         auto& hud = openLevel({.position = 157, .shots = 5, .tokens = 5});
         hud.glove.appearAt(BoosterChances::positionOf(Booster::Glove, 0));
         hud.extraStricker.appearAt(BoosterChances::positionOf(Booster::ExtraStricker, 1));
     }},
    {"GameUI_Level/boss",
     [] {
         auto& hud = openLevel({.position = 15, .shots = 11, .tokens = 19});
         // Keeps the banner visible by cancelling the step that would hide it.
         hud.cancel("hideBanner");
         hud.freeShot.show();
     }},
};

} // namespace
