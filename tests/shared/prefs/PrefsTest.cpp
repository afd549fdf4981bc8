
#include "Game.h"
#include "StandIn.h"
#include "match/computer/ComputerPrefs.h"
#include "platform/App.h"
#include "platform/PreferenceStore.h"
#include "records/AuthUser.h"
#include "records/GameTypes.h"
#include "records/MultiplayerStats_Node.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Backend.h"
#include "shared/session/PlayerStats.h"

#include <gtest/gtest.h>

#include <fstream>
#include <set>

namespace {

class PrefsTest : public testing::Test {
protected:
    PrefsTest() { installGame(game); }

    App game{App::Options{}};
    App::Enter in{game};
    PreferenceStore& store = game.preferences();
};

std::string asText(const PrefRow::Value& value) {
    return std::visit(
        []<class T>(const T& plain) {
            if constexpr (std::is_same_v<T, std::string>)
                return plain;
            else
                return std::to_string(plain);
        },
        value);
}

/// `PrefsOnDevices.tsv` lists the settings that are stored on players' devices. If a key or type changed,
/// players would lose the setting.
TEST_F(PrefsTest, KeysKindsAndDefaultsAreThoseOnPlayersDevices) {
    std::ifstream file("tests/shared/prefs/PrefsOnDevices.tsv");
    std::string line;
    int rows = 0;
    while (std::getline(file, line)) {
        std::istringstream columns(line);
        std::string name, key, kind, missing;
        std::getline(columns, name, '\t');
        std::getline(columns, key, '\t');
        std::getline(columns, kind, '\t');
        std::getline(columns, missing);

        auto* row = prefsTables().find(name);
        ASSERT_TRUE(row) << name;
        EXPECT_EQ(row->key, key);
        constexpr const char* kinds[] = {"flag", "integer", "float", "text"};
        EXPECT_EQ(kinds[row->value().index()], kind) << name;
        if (kind == "float")
            EXPECT_EQ(std::get<float>(row->value()), std::stof(missing)) << name;
        else
            EXPECT_EQ(asText(row->value()), missing) << name;
        ++rows;
    }
    EXPECT_GT(rows, 200);
}

TEST_F(PrefsTest, RowsReadAndWriteLikeVariables) {
    EXPECT_TRUE(Prefs::IsSfxOn);
    Prefs::IsSfxOn = false;
    EXPECT_FALSE(Prefs::IsSfxOn);
    Prefs::IsSfxOn = true;
    EXPECT_EQ(store.getInt("SFX_KEY"), 1);
    store.setInt("SFX_KEY", 2);
    EXPECT_FALSE(Prefs::IsSfxOn) << "only 1 is true";

    Prefs::TutorialAB = "B";
    EXPECT_TRUE(Prefs::TutorialAB == "B");
    Prefs::SearchTime = Prefs::SearchTime + 2;
    EXPECT_EQ(store.getInt("serach_time"), 40);
    Prefs::TimeBetweenStrikerUpdates = 2.5;
    EXPECT_EQ(store.getFloat("strikerUpdateInterval"), 2.5f);
    Prefs::OldPlayerStats = "{}"; // a second name for the same record
    EXPECT_EQ(Prefs::PlayerStats.get(), "{}");
}

TEST_F(PrefsTest, TheComputersStrengthBelongsToThePlayer) {
    struct Signed : Object, Account {
        std::string id;
        Signed() { standIn<Account>(*this); }
        std::string getCurrentUserId() const override { return id; }
    };
    Prefs::AITier = AITier::EASY; // before any player has signed in
    EXPECT_EQ(store.getInt("_AI-Tier"), 2);
    auto& account = game.make<Signed>();
    account.id = "asha";
    int tier = Prefs::AITier;
    EXPECT_EQ(tier, 3);
    Prefs::AITier = tier + 1;
    EXPECT_EQ(store.getInt("asha_AI-Tier"), 4);
    account.id = "ravi";
    EXPECT_TRUE(Prefs::AITier == AITier::MEDIUM);
}

TEST_F(PrefsTest, ToolsSetValuesByNameAndText) {
    struct {
        const char *row, *text;
        bool taken;
        const char* now;
    } cases[] = {
        {"AITier", "HARD", true, "4"},      {"_AI-Tier", "1", true, "1"},
        {"AITier", "hard", false, "1"},     {"IsChatOn", "false", true, "0"},
        {"chat", "1", true, "1"},           {"IsChatOn", "maybe", false, "1"},
        {"SearchTime", "12x", false, "38"}, {"SearchTime", "-5", true, "-5"},
        {"SearchTime", "", false, "-5"},    {"SearchTime", "3000000000", false, "-5"},
        {"strickerId", "7", true, "7"},     {"oldRoom", "", true, ""},
        {"AdsExpiry", "nan", false, "45"},  {"l_cachetime", "nan", false, "3.000000"},
    };
    for (auto& c : cases) {
        auto* row = prefsTables().find(c.row);
        ASSERT_TRUE(row) << c.row;
        EXPECT_EQ(row->parseAndStore(c.text), c.taken) << c.row << " " << c.text;
        EXPECT_EQ(asText(row->value()), c.now) << c.row << " " << c.text;
    }
    EXPECT_FALSE(prefsTables().find("AITierX"));
}

TEST_F(PrefsTest, AnotherPlayersDataIsClearedBeforeSigningIn) {
    struct {
        const char* user;
        bool kept;
    } cases[] = {
        {R"({"n":"Asha","p":"2"})", true}, {R"({"n":"Asha","p":"1"})", false},
        {R"({"n":"Asha")", false}, // unreadable, but mustn't stop the sign-in
        {R"({"n":"Asha","p":{}})", false}, {"", false},
    };
    for (auto& c : cases) {
        Prefs::PlayerInfo = c.user;
        Prefs::LastDateAds = "01/02/2030,4";
        SetPlayerStats(UserStats_Node{.multiplayerStats = {.level = 7}});
        Prefs::IsMusicOn = false;
        Prefs::deleteData(AuthUser::Apple);
        EXPECT_EQ(Prefs::PlayerInfo.get(), c.kept ? c.user : "");
        EXPECT_EQ(Prefs::LastDateAds.get(), c.kept ? "01/02/2030,4" : "0,0") << c.user;
        EXPECT_EQ(onlineStats().level, c.kept ? 7 : 1) << c.user;
        EXPECT_FALSE(Prefs::IsMusicOn) << "belongs to the device";
    }
}

TEST_F(PrefsTest, SigningOutDeletesMoreThanANewProvider) {
    for (auto* preference : {&Prefs::PlayerName, &Prefs::FcmToken, &Prefs::CountryData}) *preference = "old";
    Prefs::deleteData(AuthUser::Apple);
    EXPECT_EQ(Prefs::PlayerName.get(), "");
    EXPECT_EQ(Prefs::FcmToken.get(), "old");
    Prefs::PlayerName = "new";
    Prefs::deleteOldUserData();
    EXPECT_EQ(Prefs::PlayerName.get(), "");
    EXPECT_EQ(Prefs::FcmToken.get(), "");
    EXPECT_EQ(Prefs::CountryData.get(), "old") << "belongs to the device";
}

TEST_F(PrefsTest, EmptyLimitsOfTheGoldModeChangeNothing) {
    Prefs::GoldModeLimitedStartTime = "10:00:00";
    Prefs::GoldModeLimitedStartTime = "";
    EXPECT_EQ(Prefs::GoldModeLimitedStartTime.get(), "10:00:00");
    Prefs::GoldUnlockLevel = 0;
    EXPECT_EQ(Prefs::GoldUnlockLevel, 10);
}

TEST_F(PrefsTest, FlagArraysKeepTheirStoredForm) {
    EXPECT_EQ(Prefs::RewardDayClaim.get().size(), 0u);
    const std::vector<bool> week{true, false, true, true, false, false, true};
    Prefs::RewardDayClaim = week;
    EXPECT_EQ(store.getText("rewardDayClaim"), "AgcAAABN"); // a 2, the size in four bytes, the flags
    EXPECT_EQ(Prefs::RewardDayClaim.get(), week);

    std::vector<bool> many(19);
    many[8] = many[18] = true;
    EXPECT_EQ(flagsOfText(flagsText(many)), many);
    for (auto broken : {"", "AgcA", "AQcAAABN", "AgkAAABN", "Ag@AAABN", "Av////8B"}) {
        EXPECT_EQ(flagsOfText(broken).size(), 0u) << broken;
    }
}

} // namespace
