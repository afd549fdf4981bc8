#pragma once

#include "drive/MatchByHand.h"
#include "platform/App.h"
#include "platform/Scenes.h"

#include <functional>
#include <map>

/// The functions that open each screen of ui/ for the tests, by the name of its QML file. They use the
/// longest possible texts, and at least one row in each list.
///
/// A screen with several appearances has several entries, such as "LeagueAndLeaderCanvas/Friends". Each
/// feature adds its entries in its folder of tests/, in a file named *Screens.cpp.
///
/// To save pictures of a screen, run:
///
///     PICTURES=/tmp/pictures build/carrom-ui-tests --gtest_filter='*Screens*/ExitPopup'
struct ScreenRows {
    using Table = std::map<std::string, std::function<void()>>;

    ScreenRows(std::initializer_list<Table::value_type> rows) { all().insert(rows); }
    static Table& all() {
        static Table table;
        return table;
    }
    /// Opens the screen with this name in the table.
    static void open(const std::string& name) { all().at(name)(); }
};

inline void openTeamUp() {
    matchByHand().GameType = GameTypeEnum::TEAM_UP;
    app().scenes().load("Game_TeamUp");
    app().tick(0.1, 0);
}
