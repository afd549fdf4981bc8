#include "online/link/RecentPlayers.h"

#include "Game.h"
#include "platform/App.h"
#include "platform/Json.h"
#include "shared/prefs/SocialPrefs.h"

#include <gtest/gtest.h>

TEST(RecentPlayersTest, KeepsTheLatestForWhomThereIsRoom) {
    App game{{.assets = "assets"}};
    App::Enter in(game);
    installGame(game);
    SocialClass::Max_Recent_Count = 4; // the account's own number isn't known yet
    for (auto uid : {"a", "b", "c", "d", "a", "e"}) RecentPlayers::add(uid, {std::string("name of ") + uid});
    std::string order;
    auto stored = Json::parse(Prefs::Recent_Players.get());
    for (auto& one : stored["FriensList"]) order += one["userId"].get<std::string>();
    EXPECT_EQ(order, "cdae");
}
