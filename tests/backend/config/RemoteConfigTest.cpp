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

namespace {

using namespace std::string_literals;

struct Configuration : World {
    /// Returns a new device that has fetched the configuration. Only a device that `stores` data can be
    /// restarted.
    Game& configured(bool stores = false) {
        auto& game = device(stores);
        wait(0.5);
        return game;
    }
    void startAgain(Game& game, int minutesLater, bool isOnline = true) {
        utc += minutesLater * 60'000;
        restart(game);
        game.connector().isOffline = !isOnline;
        wait(0.5);
    }
    static int searchTime(Game& game) {
        Game::In in(game);
        return Prefs::SearchTime;
    }
};

TEST_F(Configuration, ShippedFileHasAValidValueForEachPreference) {
    Game::In in(configured());
    for (auto& [key, read, target, defaultValue] : configMappings()) {
        EXPECT_TRUE(data->configuration.contains(key)) << key;
        auto value = read(cloud().config, key);
        ASSERT_TRUE(value) << key;
        EXPECT_EQ(value->index(), target.defaultValue.index())
            << key << " is read and stored as different types";
        EXPECT_EQ(target.value(), *value) << key;
        EXPECT_EQ(prefsTables().find(target.name), &target) << key;
    }
    for (auto* key : {"lf_v", "interstitialInterval_v1", "interstitialInterval_session"})
        EXPECT_GT(std::stoi(data->configuration[key]), 0) << key;
}

TEST_F(Configuration, TheShippedFileOffersOnlyBetsThatTheServerHas) {
    Game::In in(configured());
    std::vector<int> offered{Prefs::Default_Bet};
    for (auto& [key, value] : data->configuration) {
        if (key.starts_with("abri"))
            for (int id : Json::parse("[" + value + "]")) offered.push_back(id);
        if (key.starts_with("bet_") && value.starts_with('{'))
            for (auto rooms = readRecordText<TextMap<std::string>>(value); auto& [id, design] : rooms.value())
                offered.push_back(std::stoi(id));
    }
    EXPECT_GT(offered.size(), 50u);
    for (int id : offered) EXPECT_TRUE(CommonUtill::getCoinFromBetId(id)) << id;
}

TEST_F(Configuration, ShippedFileDoesNotChangeOfflinePlay) {
    auto& game = device();
    Game::In in(game);
    auto offlinePlay = [] {
        return std::tuple(Prefs::IsLegacyAI.get(), Prefs::TutorialAB.get(), Prefs::OfflineToOnline.get(),
                          Prefs::PowerUp_AB_Test.get(), Prefs::PowerUp_Striker_use.get(),
                          Prefs::FileName.get(), recordText(XpList()));
    };
    auto before = offlinePlay();
    wait(0.5);
    ASSERT_TRUE(Prefs::Is2VS2Active) << "copied";
    EXPECT_EQ(offlinePlay(), before);
}

TEST_F(Configuration, InvalidValuesAreIgnoredAndOthersAreCopied) {
    const std::optional<PrefRow::Value> unchanged;
    const struct {
        const char *key, *sent, *preference;
        std::optional<PrefRow::Value> stored;
    } cases[] = {
        {"serach_time", "20", "SearchTime", 20},
        {"serach_time", "0", "SearchTime", unchanged},
        {"serach_time", "-4", "SearchTime", unchanged},
        {"serach_time", "4294967301", "SearchTime", 5},
        {"spinType", "-3", "SpinType", -3},
        {"daily_reward_no", "", "Daily_Reward_Limit", unchanged},
        {"daily_reward_no", "many", "Daily_Reward_Limit", unchanged},
        {"daily_reward_no", "4294967301", "Daily_Reward_Limit", unchanged},
        {"max_buddy_count", "-1", "Max_Buddy_Count", unchanged},
        {"max_buddy_count", "", "Max_Buddy_Count", unchanged},
        {"max_buddy_count", "0", "Max_Buddy_Count", 0},
        {"strikerUpdateInterval", "0.25", "TimeBetweenStrikerUpdates", 0.25f},
        {"strikerUpdateInterval", "1e300", "TimeBetweenStrikerUpdates", unchanged},
        {"l_cachetime", "7", "LeaderBoard_CacheTime", 7.0f},
        {"is_bet_city", "1", "IsCityBetActive", true},
        {"is_bet_city", "2", "IsCityBetActive", false},
        {"off_game_logging", "false", "OfflineGameBigQueryStatus", false},
        {"off_game_logging", "false", "OnlineGameBigQueryStatus", true},
        {"MinVersion", "", "MinVersion", ""s},
        {"TutorialAB", "", "TutorialAB", unchanged},
        {"bet_city", R"({"3":"","4":"usa"})", "BetsCityActive", R"({"3":"","4":"usa"})"s},
        {"bet_city", R"({"4":"USA","5":"Atlantis"})", "BetsCityActive", unchanged},
        {"bet_city", R"({"4":"USA"," ":"India"})", "BetsCityActive", unchanged},
        {"bet_city", R"({"4":""})", "BetsCityActive", unchanged},
        {"bet_city", "{}", "BetsCityActive", unchanged},
        {"bet_city", "{", "BetsCityActive", unchanged},
        {"voice_call", R"({"vc_rc":9,"vc_sc":0})", "RingingCount", 9},
        {"voice_call", R"({"vc_rc":9,"vc_sc":0})", "silentCallingCount", unchanged},
        {"voice_call", R"({"vc_sc":2,"vc_ac":4})", "VoiceChatReconnectCount", 4},
        {"voice_call", R"({"status":true})", "IsVoiceActive", true},
        {"voice_call", R"({"status":true,"vc_rc":"x"})", "IsVoiceActive", unchanged},
        {"lf_v", "eleven", "FileName", unchanged},
    };
    auto shipped = data->configuration;
    shipped["KestroConfig"] = "the last";
    for (auto& [key, sent, preference, stored] : cases) {
        SCOPED_TRACE(key + " = "s + sent);
        data->configuration = shipped;
        data->configuration[key] = sent;
        auto& game = device();
        {
            Game::In in(game);
            auto& row = *prefsTables().find(preference);
            auto before = row.value();
            wait(0.5);
            EXPECT_EQ(row.value(), stored.value_or(before));
            EXPECT_EQ(prefsTables().find("KestroConfig")->value(), PrefRow::Value("the last"s));
            EXPECT_EQ(game.app->failures(), 0);
        }
        game.app.reset();
    }
}

TEST_F(Configuration, DefaultsApplyOnlyAfterTheFirstFetch) {
    data->configuration = {{"serach_time", "20"}};
    auto& game = device(true);
    startAgain(game, 0, false);
    {
        Game::In in(game);
        EXPECT_EQ(Prefs::Daily_Reward_Limit, 8);
        EXPECT_TRUE(Prefs::IsSuperShotActive);
    }
    game.connector().isOffline = false;
    wait(10);
    Game::In in(game);
    EXPECT_EQ(Prefs::Daily_Reward_Limit, 5);
    EXPECT_FALSE(Prefs::IsSuperShotActive) << "a missing switch is off";
    EXPECT_EQ(Json::parse(Prefs::EmojiCongig.get())["c4"], "3~g");
}

TEST_F(Configuration, IsFetchedAgainAfterHalfAnHourAndCopiedOnlyWhenItIsNew) {
    auto& game = configured(true);
    {
        Game::In in(game);
        Prefs::SearchTime = 1;
    }
    startAgain(game, 31);
    EXPECT_EQ(searchTime(game), 1);
    data->configuration["serach_time"] = "20";
    startAgain(game, 29);
    EXPECT_EQ(searchTime(game), 1);
    startAgain(game, 2);
    EXPECT_EQ(searchTime(game), 20);
}

TEST_F(Configuration, RunningGameGetsNewFeesAndPricesOfARestartedServer) {
    auto& game = configured();
    auto shown = [&] {
        Game::In in(game);
        return std::pair(CommonUtill::getCoinFromBetId(5).value_or(0), Prefs::Gem_Use_List.get());
    };
    auto before = shown();
    data->betData = R"([{"i":5,"a":3000,"d":10,"t":6}])";
    data->configuration["gem_use_list"] = "7";
    auto comeBack = [&] {
        server.reset();
        wait(1);
        server = makeServer(std::make_unique<MemoryStorage>(shelf));
        wait(6);
    };
    comeBack();
    EXPECT_EQ(shown(), before) << "a cut alone costs no request";
    data->configured->version = "others";
    comeBack();
    EXPECT_EQ(shown(), std::pair(int64_t(3000), "7"s));
}

TEST_F(Configuration, LostValuesAreRestoredAtTheNextStart) {
    auto& game = configured(true);
    {
        Game::In in(game);
        auto& store = app().preferences();
        for (auto* row :
             {&Prefs::ActiveAssetStore.row, &Prefs::TimeBetweenStrikerUpdates.row, &Prefs::GoldModePrefs.row})
            row->remove();
        store.setText("serach_time", "no number");
        Prefs::SpinType = 77;
    }
    startAgain(game, 0, false);
    Game::In in(game);
    for (auto& [key, read, target, defaultValue] : configMappings())
        EXPECT_EQ(target.value(), &target == &Prefs::SpinType.row ? 77 : *read(cloud().config, key)) << key;
}

TEST_F(Configuration, ValuesWithoutAPreferenceAreLoadedAtEveryStart) {
    data->configuration = {{"ab_flow_test", "B"},
                           {"interstitialInterval_v1", "5000000000"},
                           {"interstitialInterval_session", "7"}};
    auto& game = configured(true);
    for (bool isOnline : {true, false}) {
        startAgain(game, 60, isOnline);
        Game::In in(game);
        EXPECT_EQ(find<RemoteConfigManager>()->AB_TEST, "B");
        EXPECT_EQ(adBreaks().InterstitialInterval, 5'000'000'000);
        EXPECT_EQ(adBreaks().SessionInterstitialInterval, 7);
    }
}

TEST_F(Configuration, EachServerHasItsOwnConfigurationAlsoOffline) {
    data->configuration = {{"serach_time", "20"}, {"TutorialAB", "B"}};
    auto& game = configured(true);

    address = "another";
    data->configuration = {{"serach_time", "50"}};
    startAgain(game, 0);
    EXPECT_EQ(searchTime(game), 50);
    {
        Game::In in(game);
        EXPECT_EQ(Prefs::TutorialAB, "A") << "this server doesn't set the value";
    }

    address = "world";
    startAgain(game, 0, false);
    Game::In in(game);
    EXPECT_EQ(Prefs::SearchTime, 20);
    EXPECT_EQ(Prefs::TutorialAB, "B");
}

TEST_F(Configuration, OnlyANewerLevelFileIsRequested) {
    for (int version : {10, 11}) {
        data->configuration = {{"lf_v", std::to_string(version)}, {"lf_name", "new.txt"}, {"sale", "{}"}};
        Game::In in(device());
        Prefs::FileVersion = 9;
        Prefs::LevelData = "old levels";
        std::vector<std::string> told;
        auto& manager = *find<RemoteConfigManager>();
        manager.onNewLevelFile.connect(&manager, [&](int newer) {
            told.push_back(Prefs::FileName.get() + " " + std::to_string(newer));
        });
        manager.onCopied.connect(&manager, [&] { told.push_back(cloud().config.text("sale")); });
        wait(0.5);
        EXPECT_EQ(told, (version == 10 ? std::vector{"{}"s} : std::vector{"new.txt 11"s, "{}"s}));
        EXPECT_EQ(Prefs::LevelData, "");
        EXPECT_EQ(Prefs::FileVersion, 10);
    }
}

TEST_F(Configuration, ValueSetByAToolIsNotOverwritten) {
    Game::In in(device());
    ASSERT_TRUE(prefsTables().setOverride(Prefs::TutorialAB.row, "B"));
    wait(0.5);
    ASSERT_TRUE(Prefs::Is2VS2Active) << "copied";
    EXPECT_EQ(Prefs::TutorialAB, "B");
}

} // namespace
