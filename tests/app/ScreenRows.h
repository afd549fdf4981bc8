#pragma once

#include "drive/MatchByHand.h"
#include "platform/App.h"
#include "platform/Scenes.h"

#include <functional>
#include <map>

/// How to open what each screen's file in ui/ draws, with texts as long as they come and a row in each list.
/// A file that looks different from time to time has more rows, with a word after its name. A match of two
/// friends is open before.
///
/// A feature has its rows in its own folder of tests/, in a file whose name ends with Screens.cpp. Opened
/// like that a screen is laid out in all languages and shapes of window, and everything that it lacks or cuts
/// off is a failure. So is a control that a finger can't press. To look at the screen yourself, name a folder
/// for pictures:
///
///     PICTURES=/tmp/pictures build/carrom-ui-tests --gtest_filter='*Screens*/ExitPopup'
struct ScreenRows {
    using Table = std::map<std::string, std::function<void()>>;

    ScreenRows(std::initializer_list<Table::value_type> rows) { all().insert(rows); }
    static Table& all() {
        static Table table;
        return table;
    }
};

inline void openTeamUp() {
    matchByHand().GameType = GameTypeEnum::TEAM_UP;
    app().scenes().load("Game_TeamUp");
    app().tick(0.1, 0);
}
