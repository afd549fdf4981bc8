#include "shared/session/UserPrefs.h"

#include "drive/MatchByHand.h"
#include "records/AuthUser.h"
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

/// Fixture for the data that the screens share.
struct UserPrefsTest : testing::Test {
    App game{{.utc = 1'718'313'330'000}};
    App::Enter in{game};
};

TEST_F(UserPrefsTest, ToolsSetFieldsByName) {
    EXPECT_TRUE(chosenMatch().IsOnlineMode()) << "until a kind of match is chosen";
    EXPECT_TRUE(matchByHand().set("GameType", "COMPUTER"));
    EXPECT_TRUE(matchByHand().set("GameVsType", "VS2"));
    EXPECT_TRUE(adBreaks().set("CanShowInterstitial", "true"));
    EXPECT_TRUE(adBreaks().set("LastInterstitialShown", "1718313330000"));
    EXPECT_TRUE(matchByHand().set("RoomId", "12345678"));

    EXPECT_TRUE(chosenMatch().IsComputerType() && chosenMatch().IsGame2VS2());
    EXPECT_FALSE(chosenMatch().IsOnlineMode());
    EXPECT_TRUE(adBreaks().CanShowInterstitial);
    EXPECT_EQ(adBreaks().LastInterstitialShown, 1'718'313'330'000);
    EXPECT_EQ(chosenMatch().RoomId, "12345678");

    EXPECT_FALSE(matchByHand().set("GameType", "BW")) << "BW is a variant, not a kind of match";
    EXPECT_FALSE(userPrefs().set("TabNumber", "2x"));
    EXPECT_FALSE(userPrefs().set("IsGameRunning", ""));
    EXPECT_FALSE(matchByHand().set("gameType", "LOCAL")) << "there is no field with a small g";
    EXPECT_TRUE(chosenMatch().IsComputerType()) << "invalid values change nothing";
}

TEST_F(UserPrefsTest, StatisticsAreStoredAndReadAgain) {
    EXPECT_EQ(onlineStats().totalPlayed, -1) << "the value of a new player";
    auto readStoredStats = [] { SetPlayerStats({}); };
    SetPlayerStats(UserStats_Node{.soloStats = {.playedCount = 7}});
    soloStats().playedCount = 8; // changed only in memory
    readStoredStats();
    EXPECT_EQ(soloStats().playedCount, 7);

    readStoredStats();
    Prefs::PlayerStats = "{\"s\":"; // unreadable
    EXPECT_EQ(onlineStats().level, 1) << "the value of a new player";
}

// The table says how much experience each level needs. The app has a built-in table of 175 levels.
TEST_F(UserPrefsTest, ExperienceForLevelsComesFromTheReceivedTable) {
    EXPECT_EQ(XpList().size(), 175u);
    EXPECT_EQ(XpList()["175"], 2000);
    Prefs::XpMap = R"({"1":0,"2":"150"})";
    EXPECT_EQ(XpList()["2"], 150);
    Prefs::XpMap = R"({"1":0,"2":)"; // unreadable
    EXPECT_EQ(XpList()["2"], 100) << "from the built-in table";
}

// The three deals are offered one after the other, and so are the two piggy banks. So after the last deal,
// all are claimed.
TEST_F(UserPrefsTest, OffersAreReadFromThePreferences) {
    EXPECT_FALSE(savedDeals().IsAllDealsClaimed());
    EXPECT_FALSE(savedPiggyBank().IsAllPiggyBankClaimed() || savedPiggyBank().IsCurrentPiggyBankisFull());

    // The third deal is claimed (2). The first bank is broken (2), and the second one has 50 of 50 coins.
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
    EXPECT_EQ(PlayerIdentity::PlayerCountry(), "OT") << "unknown";

    const char* accountPicture = "0";
    Prefs::PlayerInfo = recordText(
        AuthUser{.avatarId = accountPicture, .countryId = "in", .name = "Maximilian", .fbId = "fb12"});
    EXPECT_EQ(PlayerIdentity::MyName(), "Maximilian");
    EXPECT_EQ(PlayerIdentity::PlayerName(), "Maximil...") << "shortened for the screen";
    EXPECT_EQ(PlayerIdentity::PlayerCountry(), "IN");
    EXPECT_EQ(PlayerIdentity::getUserAvatar(), "fb12") << "the picture of the social-network account";

    // An equipped avatar replaces the picture, but only if the game has a store for such assets.
    const char* avatarSlot = "a3";
    equippedAssets()[avatarSlot] = 17;
    Prefs::ActiveAssetStore = false;
    EXPECT_EQ(PlayerIdentity::getUserAvatar(), "fb12");
    Prefs::ActiveAssetStore = true;
    EXPECT_EQ(PlayerIdentity::getUserAvatar(), "17");

    Prefs::PlayerInfo = "{"; // unreadable
    EXPECT_EQ(PlayerIdentity::MyName(), "");
}

TEST_F(UserPrefsTest, TutorialIsDueUntilSomethingWasPlayed) {
    EXPECT_TRUE(tutorials().Tutorial());
    tutorials().SetTutorial(false); // the first tutorial is done
    EXPECT_FALSE(tutorials().Tutorial());
    EXPECT_TRUE(tutorials().Tutorial2()) << "the second one is still due";

    // A developer has enabled the tutorials for players who have already played.
    tutorials().enableTutorial_session = true;
    soloStats().playedCount = 1;
    EXPECT_TRUE(tutorials().Tutorial2());
    EXPECT_FALSE(tutorials().Tutorial2()) << "only once";
    EXPECT_FALSE(Prefs::canShowTutorial2);
}

TEST_F(UserPrefsTest, DailyCountRunsForADayFromTheFirstMatch) {
    auto changeClockBy = [&](int64_t time) { game.tick(0.01, game.utc() + time); };
    auto matchesTodayAfterAnother = [&] {
        ++soloStats().playedCount;
        DailyCounts::UpdateDailySoloModeCount(soloStats());
        return DailyCounts::GetDailySoloCount();
    };
    soloStats().playedCount = 40; // on earlier days
    EXPECT_EQ(DailyCounts::GetDailySoloCount(), 0);
    EXPECT_EQ(matchesTodayAfterAnother(), 1);
    changeClockBy(23 * Hour);
    EXPECT_EQ(matchesTodayAfterAnother(), 2);
    changeClockBy(Hour);
    EXPECT_EQ(DailyCounts::GetDailySoloCount(), 0) << "24 hours after the first match";
    EXPECT_EQ(matchesTodayAfterAnother(), 1);

    changeClockBy(-3 * Hour);
    EXPECT_EQ(matchesTodayAfterAnother(), 2) << "the player has travelled west, and it is still the same day";
    constexpr int64_t FiveYears = 5 * 365 * 24 * Hour;
    changeClockBy(FiveYears);
    EXPECT_EQ(matchesTodayAfterAnother(), 1) << "a new day";
    changeClockBy(-FiveYears);
    EXPECT_EQ(matchesTodayAfterAnother(), 1) << "the clock was wrong, so a new day begins";
    changeClockBy(25 * Hour);
    EXPECT_EQ(matchesTodayAfterAnother(), 1) << "the next day";

    Prefs::LastSavedSoloDate = "yesterday"; // unreadable
    EXPECT_EQ(DailyCounts::GetDailySoloCount(), 0);
    EXPECT_EQ(matchesTodayAfterAnother(), 1);
}

TEST_F(UserPrefsTest, GuestsGetRandomAvatarsFrom1To20) {
    std::set<std::string> avatars, from1To20;
    for (int i = 0; i < 1000; ++i) avatars.insert(PlayerIdentity::RandomAvatar());
    for (int id = 1; id <= 20; ++id) from1To20.insert(std::to_string(id));
    EXPECT_EQ(avatars, from1To20);
}

// The records of an online match name the seats by letters. In a match of two, the players have the seats 0
// and 2, and the letters "i" and "j". The other seats and letters only occur in matches of four.
TEST_F(UserPrefsTest, SeatsHaveLettersByTheNumberOfPlayers) {
    const struct {
        GameVSTypeEnum players;
        std::vector<std::string> lettersOfSeats; ///< for the seats -1 to 4
        std::vector<int> seatsOfLetters;         ///< for the letters i, j, k, l and m
    } cases[] = {
        {GameVSTypeEnum::VS1, {"", "i", "j", "j", "l", ""}, {0, 2, 2, 3, -1}},
        {GameVSTypeEnum::VS2, {"", "i", "j", "k", "l", ""}, {0, 1, 2, 3, -1}},
    };
    for (auto& [players, lettersOfSeats, seatsOfLetters] : cases) {
        matchByHand().GameVsType = players;
        const bool hasFourSeats = chosenMatch().IsGame2VS2();
        for (int seat = -1; seat <= 4; ++seat)
            EXPECT_EQ(Seats::getPlayerId_ToString(seat, hasFourSeats), lettersOfSeats[seat + 1]);
        for (char letter = 'i'; letter <= 'm'; ++letter)
            EXPECT_EQ(Seats::getPlayerId(std::string(1, letter), hasFourSeats), seatsOfLetters[letter - 'i']);
    }

    // Lists of players have other keys, "p1" to "p4".
    EXPECT_EQ(Seats::getPlayerKeyFromId("j"), "p2");
    EXPECT_EQ(Seats::getPlayerIdFromPlayerKey("p4"), "l");
    EXPECT_EQ(Seats::getPlayerIdFromPlayerKey("p5") + Seats::getPlayerKeyFromId("m"), "") << "no such seats";
}

// A guest's random name consists of two words. Some pairs would be insulting, such as a colour and "girl".
TEST_F(UserPrefsTest, GuestNamesDoNotDescribeHowPeopleLook) {
    std::regex insultingNames(
        "(Red|Fair|Gray|Pink|White|Black)"
        "(mom|boy|bae|wife|girl|doll|woman|user|buddy|boss|punk|Ghost|honey|devil|royal|actor|model)");
    for (int guest = 0; guest < 5000; ++guest) {
        auto name = PlayerIdentity::RandomName();
        ASSERT_FALSE(std::regex_match(name, insultingNames)) << name;
    }
}

} // namespace
