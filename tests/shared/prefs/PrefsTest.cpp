#include "Game.h"
#include "ReplaceService.h"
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

// `PrefsOnDevices.tsv` lists the settings that are stored on players' devices. If a key or type changed,
// players would lose the setting. The columns are the C++ name, the stored key, the type and the default
// value.
TEST_F(PrefsTest, KeysTypesAndDefaultsAreThoseOnPlayersDevices) {
    std::ifstream file("tests/shared/prefs/PrefsOnDevices.tsv");
    std::string line;
    int rows = 0;
    while (std::getline(file, line)) {
        std::istringstream columns(line);
        std::string name, key, type, defaultValue;
        std::getline(columns, name, '\t');
        std::getline(columns, key, '\t');
        std::getline(columns, type, '\t');
        std::getline(columns, defaultValue);

        auto* row = prefsTables().find(name);
        ASSERT_TRUE(row) << name;
        EXPECT_EQ(row->key, key);
        constexpr const char* types[] = {"flag", "integer", "float", "text"}; // as in `PrefRow::Value`
        EXPECT_EQ(types[row->value().index()], type) << name;
        if (type == "float")
            EXPECT_EQ(std::get<float>(row->value()), std::stof(defaultValue)) << name;
        else
            EXPECT_EQ(asText(row->value()), defaultValue) << name;
        ++rows;
    }
    EXPECT_GT(rows, 200);
}

// Each preference is stored with a key, such as "SFX_KEY".
TEST_F(PrefsTest, PreferencesAreUsedLikeVariables) {
    EXPECT_TRUE(Prefs::IsSfxOn);
    Prefs::IsSfxOn = false;
    EXPECT_FALSE(Prefs::IsSfxOn);
    Prefs::IsSfxOn = true;
    EXPECT_EQ(store.getInt("SFX_KEY"), 1);
    store.setInt("SFX_KEY", 2);
    EXPECT_FALSE(Prefs::IsSfxOn) << "only 1 is true";

    Prefs::TutorialAB = "B";
    EXPECT_TRUE(Prefs::TutorialAB == "B");
    const int defaultSearchTime = 38;
    Prefs::SearchTime = Prefs::SearchTime + 2;
    EXPECT_EQ(store.getInt("serach_time"), defaultSearchTime + 2);
    Prefs::TimeBetweenStrikerUpdates = 2.5;
    EXPECT_EQ(store.getFloat("strikerUpdateInterval"), 2.5f);
    Prefs::OldPlayerStats = "{}"; // a second name for the same record
    EXPECT_EQ(Prefs::PlayerStats.get(), "{}");
}

// Players choose the strength of the computer. On a shared device, each of them has their own setting.
TEST_F(PrefsTest, StrengthOfTheComputerIsStoredForEachPlayer) {
    struct FakeAccount : Object, Account {
        std::string userId;
        FakeAccount() { replaceService<Account>(*this); }
        std::string getCurrentUserId() const override { return userId; }
    };
    constexpr int StoredEasy = 2, StoredHard = 4;
    Prefs::AITier = AITier::EASY; // before any player has signed in
    EXPECT_EQ(store.getInt("_AI-Tier"), StoredEasy);

    auto& account = game.make<FakeAccount>();
    account.userId = "asha";
    EXPECT_EQ(Prefs::AITier, AITier::MEDIUM) << "the default value";
    Prefs::AITier = AITier::HARD;
    EXPECT_EQ(store.getInt("asha_AI-Tier"), StoredHard);

    account.userId = "ravi";
    EXPECT_EQ(Prefs::AITier, AITier::MEDIUM);
}

// Developer tools find a preference by its C++ name or by its stored key. Enumerations accept the name of a
// value, too: `HARD` is 4. An invalid text changes nothing, so the default or the last valid value remains.
TEST_F(PrefsTest, ToolsSetValuesByNameAndText) {
    const struct {
        const char *name, *text;
        bool isValid;
        const char* value; ///< afterwards
    } cases[] = {
        {.name = "AITier", .text = "HARD", .isValid = true, .value = "4"},
        {.name = "_AI-Tier", .text = "1", .isValid = true, .value = "1"},
        {.name = "AITier", .text = "hard", .isValid = false, .value = "1"},
        {.name = "IsChatOn", .text = "false", .isValid = true, .value = "0"},
        {.name = "chat", .text = "1", .isValid = true, .value = "1"},
        {.name = "IsChatOn", .text = "maybe", .isValid = false, .value = "1"},
        {.name = "SearchTime", .text = "12x", .isValid = false, .value = "38"},
        {.name = "SearchTime", .text = "-5", .isValid = true, .value = "-5"},
        {.name = "SearchTime", .text = "", .isValid = false, .value = "-5"},
        {.name = "SearchTime", .text = "3000000000", .isValid = false, .value = "-5"}, // too large
        {.name = "strickerId", .text = "7", .isValid = true, .value = "7"},
        {.name = "oldRoom", .text = "", .isValid = true, .value = ""},
        {.name = "AdsExpiry", .text = "nan", .isValid = false, .value = "45"},
        {.name = "l_cachetime", .text = "nan", .isValid = false, .value = "3.000000"},
    };
    for (auto& [name, text, isValid, value] : cases) {
        auto* row = prefsTables().find(name);
        ASSERT_TRUE(row) << name;
        EXPECT_EQ(row->parseAndStore(text), isValid) << name << " " << text;
        EXPECT_EQ(asText(row->value()), value) << name << " " << text;
    }
    EXPECT_FALSE(prefsTables().find("AITierX"));
}

// A player signs in with Apple, whose code is "2". If the stored player has another provider, the
// device has a new player.
TEST_F(PrefsTest, AnotherPlayersDataIsDeletedBeforeSigningIn) {
    const struct {
        const char* why;
        const char* storedPlayer;
        bool isKept;
    } cases[] = {
        {"same provider", R"({"n":"Asha","p":"2"})", true},
        {"other provider", R"({"n":"Asha","p":"1"})", false},
        {"unreadable, but mustn't stop the sign-in", R"({"n":"Asha")", false},
        {"invalid provider", R"({"n":"Asha","p":{}})", false},
        {"nobody", "", false},
    };
    for (auto& [why, storedPlayer, isKept] : cases) {
        SCOPED_TRACE(why);
        Prefs::PlayerInfo = storedPlayer;
        Prefs::LastDateAds = "01/02/2030,4";
        SetPlayerStats(UserStats_Node{.multiplayerStats = {.level = 7}});
        Prefs::IsMusicOn = false;

        Prefs::deleteData(AuthUser::Apple);
        EXPECT_EQ(Prefs::PlayerInfo.get(), isKept ? storedPlayer : "");
        EXPECT_EQ(Prefs::LastDateAds.get(), isKept ? "01/02/2030,4" : "0,0") << "the videos watched today";
        EXPECT_EQ(onlineStats().level, isKept ? 7 : 1);
        EXPECT_FALSE(Prefs::IsMusicOn) << "belongs to the device";
    }
}

TEST_F(PrefsTest, SigningOutDeletesMoreThanSigningInWithANewProvider) {
    for (auto* preference : {&Prefs::PlayerName, &Prefs::FcmToken, &Prefs::CountryData}) *preference = "old";
    Prefs::deleteData(AuthUser::Apple); // the player signs in with a new provider
    EXPECT_EQ(Prefs::PlayerName.get(), "");
    EXPECT_EQ(Prefs::FcmToken.get(), "old");

    Prefs::PlayerName = "new";
    Prefs::deleteOldUserData(); // the player signs out
    EXPECT_EQ(Prefs::PlayerName.get(), "");
    EXPECT_EQ(Prefs::FcmToken.get(), "");
    EXPECT_EQ(Prefs::CountryData.get(), "old") << "belongs to the device";
}

// An empty time and the level 0 are no limits, so they don't replace the stored ones.
TEST_F(PrefsTest, EmptyLimitsOfTheGoldModeChangeNothing) {
    Prefs::GoldModeLimitedStartTime = "10:00:00";
    Prefs::GoldModeLimitedStartTime = "";
    EXPECT_EQ(Prefs::GoldModeLimitedStartTime.get(), "10:00:00");
    Prefs::GoldUnlockLevel = 0;
    EXPECT_EQ(Prefs::GoldUnlockLevel, 10) << "the default value";
}

TEST_F(PrefsTest, FlagArraysKeepTheirStoredForm) {
    EXPECT_EQ(Prefs::RewardDayClaim.get().size(), 0u) << "nothing is stored yet";
    const std::vector<bool> week{true, false, true, true, false, false, true};
    Prefs::RewardDayClaim = week;
    EXPECT_EQ(store.getText("rewardDayClaim"), "AgcAAABN")
        << "in Base64: the type 2, the size in four bytes, and the flags";
    EXPECT_EQ(Prefs::RewardDayClaim.get(), week);

    std::vector<bool> flagsInSeveralBytes(19);
    flagsInSeveralBytes[8] = flagsInSeveralBytes[18] = true;
    EXPECT_EQ(flagsOfText(flagsText(flagsInSeveralBytes)), flagsInSeveralBytes);

    const struct {
        const char *why, *text;
    } invalidTexts[] = {
        {"empty", ""},
        {"no whole size", "AgcA"},
        {"another type", "AQcAAABN"},
        {"fewer flags than its size says", "AgkAAABN"},
        {"no Base64", "Ag@AAABN"},
        {"a huge size", "Av////8B"},
    };
    for (auto& [why, text] : invalidTexts) EXPECT_EQ(flagsOfText(text).size(), 0u) << why;
}

} // namespace
