#pragma once

#include "drive/MatchByHand.h"
#include "platform/App.h"
#include "platform/Scenes.h"

#include <functional>
#include <map>

/// A table with the functions that open each screen of ui/. They use the longest possible texts, and fill
/// each list with at least one row. A QML file with several appearances has several entries, with a slash and
/// a word after the file's name. Before a test calls such a function, it opens a match of two players at one
/// device.
///
/// A feature has its entries in its own folder of tests/, in a file whose name ends with Screens.cpp. The
/// tests open each screen in all languages and in windows of several shapes. They fail if a text is missing
/// or cut off, or if a finger can't press a control. To look at a screen yourself, name a folder for
/// pictures:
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
