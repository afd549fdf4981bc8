#include "backend/cloud/Cloud.h"
#include "backend/config/ConfigTable.h"
#include "backend/config/RemoteConfigManager.h"
#include "match/aim/AimPrefs.h"
#include "match/computer/ComputerPrefs.h"
#include "matchui/livecall/LiveCallPrefs.h"
#include "platform/PreferenceStore.h"
#include "server/World.h"
#include "server/numbers/ConfiguredData.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/PlayerStats.h"
#include "time/Spans.h"

namespace {

using namespace std::string_literals;
using testing::ElementsAre;

/// Fixture for devices that load the developers' settings from the server, and copy them to preferences.
struct ConfigurationTest : World {
    static constexpr bool Offline = false;

    /// Returns a new device that has loaded the settings.
    Game& configuredDevice(bool stores = false) {
        auto& game = device(stores);
        wait(0.5);
        return game;
    }
    void restartAfter(int minutes, Game& game, bool isOnline = true) {
        utc += minutes * Span::Minute;
        restart(game);
        game.connector().isOffline = !isOnline;
        wait(0.5);
    }
    /// Returns a setting that serves as an example: how many seconds the game searches for opponents.
    static int searchTime(Game& game) {
        Game::In in(game);
        return Prefs::SearchTime;
    }
};

TEST_F(ConfigurationTest, ShippedFileHasAValidValueForEachPreference) {
    Game::In in(configuredDevice());
    for (auto& [key, read, preference, defaultValue] : configMappings()) {
        EXPECT_TRUE(data->configuration.contains(key)) << key;
        auto value = read(cloud().config, key);
        ASSERT_TRUE(value) << key;
        EXPECT_EQ(value->index(), preference.defaultValue.index())
            << key << " is read and stored as different types";
        EXPECT_EQ(preference.value(), *value) << key;
        EXPECT_EQ(prefsTables().find(preference.name), &preference) << key;
    }
    // These have no preference: the version of the level file, and the times between adverts.
    for (auto* key : {"lf_v", "interstitialInterval_v1", "interstitialInterval_session"})
        EXPECT_GT(std::stoi(data->configuration[key]), 0) << key;
}

TEST_F(ConfigurationTest, TheShippedFileOffersOnlyBetsThatTheServerHas) {
    Game::In in(configuredDevice());
    // Keys with "abri" list the ids of bets: "5,6". Those with "bet_" have a city by id: {"5":"India"}.
    std::vector<int> offeredBets{Prefs::Default_Bet};
    for (auto& [key, value] : data->configuration) {
        bool isListOfBets = key.starts_with("abri"), isMapByBet = key.starts_with("bet_") && value[0] == '{';
        if (isListOfBets)
            for (int id : Json::parse("[" + value + "]")) offeredBets.push_back(id);
        if (isMapByBet)
            for (auto bets = readRecordText<TextMap<std::string>>(value); auto& [id, text] : bets.value())
                offeredBets.push_back(std::stoi(id));
    }
    EXPECT_GT(offeredBets.size(), 50u) << "the lists were found";
    for (int id : offeredBets) EXPECT_TRUE(CommonUtill::getCoinFromBetId(id)) << id;
}

// The settings arrive only when the game is connected. Offline matches must be the same before and after.
TEST_F(ConfigurationTest, ShippedFileDoesNotChangeOfflinePlay) {
    auto& game = device();
    Game::In in(game);
    auto offlinePlay = [] {
        return std::tuple(Prefs::IsLegacyAI.get(), Prefs::TutorialAB.get(), Prefs::OfflineToOnline.get(),
                          Prefs::PowerUp_AB_Test.get(), Prefs::PowerUp_Striker_use.get(),
                          Prefs::FileName.get(), recordText(XpList()));
    };
    auto before = offlinePlay();
    wait(0.5);
    ASSERT_TRUE(Prefs::Is2VS2Active) << "the settings were copied";
    EXPECT_EQ(offlinePlay(), before);
}

TEST_F(ConfigurationTest, InvalidValuesAreIgnoredAndOthersAreCopied) {
    const std::optional<PrefRow::Value> unchanged;
    const struct {
        const char *key, *value, *preference;
        std::optional<PrefRow::Value> storedValue;
    } cases[] = {
        {"serach_time", "20", "SearchTime", 20},
        {"serach_time", "0", "SearchTime", unchanged}, // must be positive
        {"serach_time", "-4", "SearchTime", unchanged},
        {"serach_time", "4294967301", "SearchTime", 5}, // 2^32 + 5: only the lower 32 bits count
        {"spinType", "-3", "SpinType", -3},
        {"daily_reward_no", "", "Daily_Reward_Limit", unchanged},
        {"daily_reward_no", "many", "Daily_Reward_Limit", unchanged},
        {"daily_reward_no", "4294967301", "Daily_Reward_Limit", unchanged}, // too large for an `int`
        {"max_buddy_count", "-1", "Max_Buddy_Count", unchanged},            // -1 means that there is no value
        {"max_buddy_count", "", "Max_Buddy_Count", unchanged},
        {"max_buddy_count", "0", "Max_Buddy_Count", 0},
        {"strikerUpdateInterval", "0.25", "TimeBetweenStrikerUpdates", 0.25f},
        {"strikerUpdateInterval", "1e300", "TimeBetweenStrikerUpdates", unchanged}, // too large for a `float`
        {"l_cachetime", "7", "LeaderBoard_CacheTime", 7.0f},

        {"is_bet_city", "1", "IsCityBetActive", true}, // only 1 means yes
        {"is_bet_city", "2", "IsCityBetActive", false},
        {"off_game_logging", "false", "OfflineGameBigQueryStatus", false},
        {"off_game_logging", "false", "OnlineGameBigQueryStatus", true}, // has a key of its own

        {"MinVersion", "", "MinVersion", ""s},       // may be empty
        {"TutorialAB", "", "TutorialAB", unchanged}, // must not be empty

        // The cities of bets. One invalid entry makes the whole value invalid.
        {"bet_city", R"({"3":"","4":"usa"})", "BetsCityActive", R"({"3":"","4":"usa"})"s},
        {"bet_city", R"({"4":"USA","5":"Atlantis"})", "BetsCityActive", unchanged},
        {"bet_city", R"({"4":"USA"," ":"India"})", "BetsCityActive", unchanged},
        {"bet_city", R"({"4":""})", "BetsCityActive", unchanged},
        {"bet_city", "{}", "BetsCityActive", unchanged},
        {"bet_city", "{", "BetsCityActive", unchanged},

        // Several preferences get their values from this key. Counts must be positive.
        {"voice_call", R"({"vc_rc":9,"vc_sc":0})", "RingingCount", 9},
        {"voice_call", R"({"vc_rc":9,"vc_sc":0})", "silentCallingCount", unchanged},
        {"voice_call", R"({"vc_sc":2,"vc_ac":4})", "VoiceChatReconnectCount", 4},
        {"voice_call", R"({"status":true})", "IsVoiceActive", true},
        {"voice_call", R"({"status":true,"vc_rc":"x"})", "IsVoiceActive", unchanged},

        {"lf_v", "eleven", "FileName", unchanged}, // no level file without a valid version
    };
    auto shippedSettings = data->configuration;
    shippedSettings["KestroConfig"] = "copied last";
    for (auto& [key, value, preference, storedValue] : cases) {
        SCOPED_TRACE(key + " = "s + value);
        data->configuration = shippedSettings;
        data->configuration[key] = value;
        auto& game = device();
        {
            Game::In in(game);
            auto& row = *prefsTables().find(preference);
            auto valueBefore = row.value();
            wait(0.5);
            EXPECT_EQ(row.value(), storedValue.value_or(valueBefore));
            EXPECT_EQ(prefsTables().find("KestroConfig")->value(), PrefRow::Value("copied last"s))
                << "an invalid value must not stop the others";
            EXPECT_EQ(game.app->failures(), 0);
        }
        game.app.reset();
    }
}

// Until the settings are loaded, each preference has its initial value. The defaults for missing settings can
// differ from it.
TEST_F(ConfigurationTest, DefaultsApplyOnlyAfterTheFirstFetch) {
    data->configuration = {{"serach_time", "20"}}; // all other settings are missing
    auto& game = device(StoresData);
    restartAfter(0, game, Offline);
    {
        Game::In in(game);
        EXPECT_EQ(Prefs::Daily_Reward_Limit, 8) << "the initial value";
        EXPECT_TRUE(Prefs::IsSuperShotActive) << "the initial value";
    }
    game.connector().isOffline = false;
    wait(10);
    Game::In in(game);
    EXPECT_EQ(Prefs::Daily_Reward_Limit, 5) << "the default for a missing setting";
    EXPECT_FALSE(Prefs::IsSuperShotActive) << "a missing switch is off";
    EXPECT_EQ(Json::parse(Prefs::EmojiCongig.get())["c4"], "3~g") << "the default price of an emoji: 3 gems";
}

TEST_F(ConfigurationTest, IsFetchedAgainAfterHalfAnHourAndCopiedOnlyWhenItIsNew) {
    auto& game = configuredDevice(StoresData);
    constexpr int ChangedOnDevice = 1;
    {
        Game::In in(game);
        Prefs::SearchTime = ChangedOnDevice;
    }
    restartAfter(31, game);
    EXPECT_EQ(searchTime(game), ChangedOnDevice) << "the server's settings are still the same";
    data->configuration["serach_time"] = "20";
    restartAfter(29, game);
    EXPECT_EQ(searchTime(game), ChangedOnDevice) << "29 minutes after the last fetch";
    restartAfter(2, game);
    EXPECT_EQ(searchTime(game), 20) << "31 minutes after the last fetch";
}

TEST_F(ConfigurationTest, RunningGameGetsNewFeesAndPricesOfARestartedServer) {
    auto& game = configuredDevice();
    auto feeAndPrice = [&] {
        Game::In in(game);
        return std::pair(CommonUtill::getCoinFromBetId(5).value_or(0), Prefs::Gem_Use_List.get());
    };
    auto restartServer = [&] {
        server.reset();
        wait(1);
        server = makeServer(std::make_unique<MemoryStorage>(database));
        wait(6);
    };
    auto before = feeAndPrice();
    data->betData = R"([{"i":5,"a":3000,"d":10,"t":6}])"; // "i": the bet's id, "a": its fee
    data->configuration["gem_use_list"] = "7";
    restartServer();
    EXPECT_EQ(feeAndPrice(), before) << "settings with the same version aren't loaded again";
    data->configured->version = "new";
    restartServer();
    EXPECT_EQ(feeAndPrice(), std::pair(int64_t(3000), "7"s));
}

TEST_F(ConfigurationTest, LostValuesAreRestoredAtTheNextStart) {
    auto& game = configuredDevice(StoresData);
    constexpr int ValidSpinType = 77;
    {
        Game::In in(game);
        for (auto* lost :
             {&Prefs::ActiveAssetStore.row, &Prefs::TimeBetweenStrikerUpdates.row, &Prefs::GoldModePrefs.row})
            lost->remove();
        app().preferences().setText("serach_time", "no number");
        Prefs::SpinType = ValidSpinType;
    }
    restartAfter(0, game, Offline);
    Game::In in(game);
    for (auto& [key, read, preference, defaultValue] : configMappings()) {
        if (&preference == &Prefs::SpinType.row)
            EXPECT_EQ(preference.value(), PrefRow::Value(ValidSpinType)) << "it wasn't lost";
        else
            EXPECT_EQ(preference.value(), *read(cloud().config, key)) << key;
    }
}

// Such values are the player's group in an A/B test, and the shortest times between adverts in milliseconds.
TEST_F(ConfigurationTest, ValuesWithoutAPreferenceAreLoadedAtEveryStart) {
    data->configuration = {{"ab_flow_test", "B"},
                           {"interstitialInterval_v1", "5000000000"},
                           {"interstitialInterval_session", "7"}};
    auto& game = configuredDevice(StoresData);
    for (bool isOnline : {true, false}) {
        restartAfter(60, game, isOnline);
        Game::In in(game);
        EXPECT_EQ(find<RemoteConfigManager>()->AB_TEST, "B");
        EXPECT_EQ(adBreaks().InterstitialInterval, 5'000'000'000);
        EXPECT_EQ(adBreaks().SessionInterstitialInterval, 7);
    }
}

TEST_F(ConfigurationTest, EachServerHasItsOwnConfigurationAlsoOffline) {
    data->configuration = {{"serach_time", "20"}, {"TutorialAB", "B"}};
    auto& game = configuredDevice(StoresData);

    address = "another";
    data->configuration = {{"serach_time", "50"}};
    restartAfter(0, game);
    EXPECT_EQ(searchTime(game), 50);
    {
        Game::In in(game);
        EXPECT_EQ(Prefs::TutorialAB, "A") << "this server doesn't set the value";
    }

    address = "world";
    restartAfter(0, game, Offline);
    Game::In in(game);
    EXPECT_EQ(Prefs::SearchTime, 20);
    EXPECT_EQ(Prefs::TutorialAB, "B");
}

// The app contains a file with the levels. The server can offer a newer one: "lf_v" is its version.
TEST_F(ConfigurationTest, OnlyANewerLevelFileIsRequested) {
    constexpr int ShippedVersion = 10; // players' devices store this number
    for (int serverVersion : {ShippedVersion, ShippedVersion + 1}) {
        SCOPED_TRACE(serverVersion);
        data->configuration = {
            {"lf_v", std::to_string(serverVersion)}, {"lf_name", "new.txt"}, {"sale", "{}"}};
        Game::In in(device());
        Prefs::FileVersion = ShippedVersion - 1; // of an earlier version of the app
        Prefs::LevelData = "old levels";

        std::vector<std::string> events;
        auto& manager = *find<RemoteConfigManager>();
        manager.onNewLevelFile.connect(&manager, [&](int version) {
            events.push_back("request " + Prefs::FileName.get() + " " + std::to_string(version));
        });
        // Other features, such as sales, then read their settings.
        manager.onCopied.connect(&manager, [&] { events.push_back("sale " + cloud().config.text("sale")); });
        wait(0.5);
        if (serverVersion == ShippedVersion)
            EXPECT_THAT(events, ElementsAre("sale {}"));
        else
            EXPECT_THAT(events, ElementsAre("request new.txt " + std::to_string(serverVersion), "sale {}"));
        EXPECT_EQ(Prefs::LevelData, "") << "the levels of the old version are deleted";
        EXPECT_EQ(Prefs::FileVersion, ShippedVersion);
    }
}

TEST_F(ConfigurationTest, ValueSetByAToolIsNotOverwritten) {
    Game::In in(device());
    ASSERT_TRUE(prefsTables().setOverride(Prefs::TutorialAB.row, "B")); // the server's value is "A"
    wait(0.5);
    ASSERT_TRUE(Prefs::Is2VS2Active) << "the settings were copied";
    EXPECT_EQ(Prefs::TutorialAB, "B");
}

} // namespace
