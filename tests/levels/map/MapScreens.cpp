#include "app/ScreenRows.h"
#include "levels/map/Levels.h"

namespace {

void openMap(int levels, int reached) {
    giveLevels(levels, reached);
    app().scenes().load("LevelScene");
    app().tick(0.1, 0);
}

void openPopup(int position) {
    openMap(16, position == 4 ? 5 : 15);
    levelOnMap(position)->button.press();
    auto& failed = findScreen<LevelPopup>()->dataText;
    failed.term("Level_failed_share", {{"X", "37%"}});
    failed.show();
}

const ScreenRows mapScreens{
    {"LevelUI", [] { openMap(160, 20); }},
    {"LevelUI/AtABoss", [] { openMap(1120, 1103); }},
    {"LevelUI/Guiding", [] { openMap(16, 0); }},
    {"LevelUI/Empty", [] { openMap(15, 0); }},
    {"LevelPopup", [] { openPopup(4); }},
    {"LevelPopup/Boss", [] { openPopup(15); }},
    {"LevelPopup/Locked",
     [] {
         openMap(16, 3);
         levelOnMap(4)->button.press();
     }},
};

} // namespace
