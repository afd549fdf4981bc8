#include "shared/session/UserPrefs.h"

#include "drive/MatchByHand.h"
#include "records/MultiplayerStats_Node.h"
#include "records/SoloStats_Node.h"
#include "records/UserStats_Node.h"
#include "rewards/piggy/SavedPiggyBank.h"
#include "rules/Seats.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/DailyCounts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/SavedDeals.h"
#include "shared/session/Tutorials.h"
#include "time/Spans.h"

#include <gtest/gtest.h>

#include <regex>

namespace {

using Span::Hour;

struct UserPrefsTest : testing::Test {
    App game{{.utc = 1'718'313'330'000}};
    App::Enter in{game};
};

TEST_F(UserPrefsTest, ToolsSetFieldsByName) {
    EXPECT_TRUE(chosenMatch().IsOnlineMode()) << "until a mode is chosen";
    EXPECT_TRUE(matchByHand().set("GameType", "COMPUTER"));
    EXPECT_TRUE(matchByHand().set("GameVsType", "VS2"));
    EXPECT_TRUE(adBreaks().set("CanShowInterstitial", "true"));
    EXPECT_TRUE(adBreaks().set("LastInterstitialShown", "1718313330000"));
    EXPECT_TRUE(matchByHand().set("RoomId", "12345678"));
    EXPECT_TRUE(chosenMatch().IsComputerType() && chosenMatch().IsGame2VS2() &&
                adBreaks().CanShowInterstitial);
    EXPECT_FALSE(chosenMatch().IsOnlineMode());
    EXPECT_EQ(adBreaks().LastInterstitialShown, 1'718'313'330'000);
    EXPECT_EQ(chosenMatch().RoomId, "12345678");

    EXPECT_FALSE(matchByHand().set("GameType", "BW"));
    EXPECT_FALSE(userPrefs().set("TabNumber", "2x"));
    EXPECT_FALSE(userPrefs().set("IsGameRunning", ""));
    EXPECT_FALSE(matchByHand().set("gameType", "LOCAL"));
    EXPECT_TRUE(chosenMatch().IsComputerType());
}

TEST_F(UserPrefsTest, StatisticsAreStoredAndReadAgain) {
    EXPECT_EQ(onlineStats().totalPlayed, -1) << "the value of a new player";
    SetPlayerStats(UserStats_Node{.soloStats = {.playedCount = 7}});
    soloStats().playedCount = 8;
    SetPlayerStats({});
    EXPECT_EQ(soloStats().playedCount, 7);

    SetPlayerStats({});
    Prefs::PlayerStats = "{\"s\":";
    EXPECT_EQ(onlineStats().level, 1) << "unreadable";
}

TEST_F(UserPrefsTest, ExperienceForLevelsComesFromTheReceivedTable) {
    EXPECT_EQ(XpList().size(), 175u);
    EXPECT_EQ(XpList()["175"], 2000);
    Prefs::XpMap = R"({"1":0,"2":"150"})";
    EXPECT_EQ(XpList()["2"], 150);
    Prefs::XpMap = R"({"1":0,"2":)";
    EXPECT_EQ(XpList()["2"], 100);
}

TEST_F(UserPrefsTest, OffersAreDecodedFromTheStore) {
    EXPECT_FALSE(savedDeals().IsAllDealsClaimed() || savedPiggyBank().IsAllPiggyBankClaimed() ||
                 savedPiggyBank().IsCurrentPiggyBankisFull());
    Prefs::SavedLockedDealsData = R"({"m":200,"data":{"d3":{"s":2}}})";
    Prefs::SavedPiggyBankData = R"({"data":{"c":2,"p1":{"s":2},"p2":{"c":50,"rc":50,"s":1}}})";
    EXPECT_TRUE(savedDeals().IsAllDealsClaimed());
    EXPECT_TRUE(savedPiggyBank().IsCurrentPiggyBankisFull());
    EXPECT_FALSE(savedPiggyBank().IsAllPiggyBankClaimed());
    savedDeals().ResetLockedDealData();
    EXPECT_FALSE(savedDeals().SavedLockedDealsData());
}

TEST_F(UserPrefsTest, IdentityComesFromTheStoredUser) {
    EXPECT_EQ(PlayerIdentity::MyName() + PlayerIdentity::PlayerName() + PlayerIdentity::getUserAvatar(), "");
    EXPECT_EQ(PlayerIdentity::PlayerCountry(), "OT");

    Prefs::PlayerInfo = R"({"n":"Maximilian","c":"in","a":"0","f":"fb12"})";
    EXPECT_EQ(PlayerIdentity::MyName(), "Maximilian");
    EXPECT_EQ(PlayerIdentity::PlayerName(), "Maximil...");
    EXPECT_EQ(PlayerIdentity::PlayerCountry(), "IN");
    EXPECT_EQ(PlayerIdentity::getUserAvatar(), "fb12");

    equippedAssets()["a3"] = 17;
    Prefs::ActiveAssetStore = false;
    EXPECT_EQ(PlayerIdentity::getUserAvatar(), "fb12");
    Prefs::ActiveAssetStore = true;
    EXPECT_EQ(PlayerIdentity::getUserAvatar(), "17");

    Prefs::PlayerInfo = "{";
    EXPECT_EQ(PlayerIdentity::MyName(), "");
}

TEST_F(UserPrefsTest, TutorialIsDueUntilSomethingWasPlayed) {
    EXPECT_TRUE(tutorials().Tutorial());
    tutorials().SetTutorial(false);
    EXPECT_FALSE(tutorials().Tutorial());
    EXPECT_TRUE(tutorials().Tutorial2());

    tutorials().enableTutorial_session = true;
    soloStats().playedCount = 1;
    EXPECT_TRUE(tutorials().Tutorial2()) << "developers see it once more";
    EXPECT_FALSE(tutorials().Tutorial2());
    EXPECT_FALSE(Prefs::canShowTutorial2);
}

TEST_F(UserPrefsTest, DailyCountRunsForADayFromTheFirstMatch) {
    auto play = [&](int64_t after) {
        game.tick(0.01, game.utc() + after);
        ++soloStats().playedCount;
        DailyCounts::UpdateDailySoloModeCount(soloStats());
        return DailyCounts::GetDailySoloCount();
    };
    soloStats().playedCount = 40;
    EXPECT_EQ(DailyCounts::GetDailySoloCount(), 0);
    EXPECT_EQ(play(0), 1);
    EXPECT_EQ(play(23 * Hour), 2);
    game.tick(0.01, game.utc() + Hour);
    EXPECT_EQ(DailyCounts::GetDailySoloCount(), 0);
    EXPECT_EQ(play(0), 1);

    constexpr int64_t Years = 5 * 365 * 24 * Hour;
    EXPECT_EQ(play(-3 * Hour), 2) << "the player has travelled west";
    EXPECT_EQ(play(Years), 1);
    EXPECT_EQ(play(-Years), 1) << "the clock was wrong";
    EXPECT_EQ(play(25 * Hour), 1);

    Prefs::LastSavedSoloDate = "yesterday";
    EXPECT_EQ(DailyCounts::GetDailySoloCount(), 0);
    EXPECT_EQ(play(0), 1);
}

TEST_F(UserPrefsTest, GuestsGetEveryAvatarAndNoOther) {
    std::set<std::string> avatars;
    for (int i = 0; i < 1000; ++i) avatars.insert(PlayerIdentity::RandomAvatar());
    EXPECT_EQ(avatars.size(), 20u);
    EXPECT_TRUE(avatars.contains("1") && avatars.contains("20"));
}

TEST_F(UserPrefsTest, SeatsHaveLettersByTheNumberOfPlayers) {
    const struct {
        GameVSTypeEnum players;
        std::vector<std::string> letters; ///< letters of the seats -1 to 4
        std::vector<int> seats;           ///< seats of the letters i, j, k, l and m
    } cases[] = {
        {GameVSTypeEnum::VS1, {"", "i", "j", "j", "l", ""}, {0, 2, 2, 3, -1}},
        {GameVSTypeEnum::VS2, {"", "i", "j", "k", "l", ""}, {0, 1, 2, 3, -1}},
    };
    for (auto& each : cases) {
        matchByHand().GameVsType = each.players;
        for (int seat = -1; seat <= 4; ++seat)
            EXPECT_EQ(Seats::getPlayerId_ToString(seat, chosenMatch().IsGame2VS2()), each.letters[seat + 1]);
        for (int letter = 0; letter < 5; ++letter)
            EXPECT_EQ(Seats::getPlayerId(std::string(1, char('i' + letter)), chosenMatch().IsGame2VS2()),
                      each.seats[letter]);
    }
    EXPECT_EQ(Seats::getPlayerKeyFromId("j"), "p2");
    EXPECT_EQ(Seats::getPlayerIdFromPlayerKey("p4"), "l");
    EXPECT_EQ(Seats::getPlayerIdFromPlayerKey("p5") + Seats::getPlayerKeyFromId("m"), "");
}

TEST_F(UserPrefsTest, GuestNamesDoNotDescribeHowPeopleLook) {
    std::regex said(
        "(Red|Fair|Gray|Pink|White|Black)"
        "(mom|boy|bae|wife|girl|doll|woman|user|buddy|boss|punk|Ghost|honey|devil|royal|actor|model)");
    for (int guest = 0; guest < 5000; ++guest) {
        auto name = PlayerIdentity::RandomName();
        ASSERT_FALSE(std::regex_match(name, said)) << name;
    }
}

} // namespace
