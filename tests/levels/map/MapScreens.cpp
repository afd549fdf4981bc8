/*
 * Lists named states of the level map and its popup, each with a function that opens it. The
 * function replaces the campaign before it loads the map, and presses a level only after one tick,
 * since the button is looked up among the blocks that the map has created.
 */
#include "app/ScreenRows.h"
#include "levels/map/Levels.h"

namespace {

struct Campaign {
    int levels, won;
};

void openMap(Campaign campaign) {
    giveLevels(campaign.levels, campaign.won);
    app().scenes().load("LevelScene");
    app().tick(0.1, 0);
}

void openPopup(int position, Campaign campaign) {
    openMap(campaign);
    levelOnMap(position)->button.press();
    auto& failed = findScreen<LevelPopup>()->dataText;
    failed.term("Level_failed_share", {{"X", "37%"}});
    failed.show();
}

const ScreenRows mapScreens{
    {"LevelUI", [] { openMap({.levels = 160, .won = 20}); }},
    {"LevelUI/AtABoss", [] { openMap({.levels = 1120, .won = 1103}); }},
    {"LevelUI/Guiding", [] { openMap({.levels = 16, .won = 0}); }},
    {"LevelUI/Empty", [] { openMap({.levels = 15, .won = 0}); }},
    {"LevelPopup", [] { openPopup(4, {.levels = 16, .won = 5}); }},
    {"LevelPopup/Boss", [] { openPopup(15, {.levels = 16, .won = 15}); }},
    {"LevelPopup/Locked",
     [] {
         // Positions 0 to 2 are won and 3 is next, so 4 is the first locked one.
         openMap({.levels = 16, .won = 3});
         levelOnMap(4)->button.press();
     }},
};

} // namespace
