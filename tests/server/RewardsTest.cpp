#include "records/ChestSlotConfig.h"
#include "server/Players.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/requests/Functions.h"
#include "time/Spans.h"

namespace {

using Span::Hour;

struct RewardsTest : Players {
    Player me = player();

    Json call(const char* name, const Json& arguments = Json::object()) {
        return Players::call(me, name, arguments);
    }
    Json state(const char* zone = "Africa/Abidjan") {
        return call("RewardDailyBonusFunctions-isDailyBonusAvialable", {{"tz", zone}})["data"];
    }
    int64_t gems() { return serverValue("default/Y/" + me.uid + "/m/u").get<int64_t>(); }
    int64_t coins() { return Players::coins(me); }
    void pass(int64_t milliseconds) {
        utc += milliseconds;
        wait(0.2);
    }
};

TEST_F(RewardsTest, ClaimIsPaidOnceDespiteClaimsOfAnotherDevice) {
    auto claim = [&](const std::string& id) {
        server->change([&](Change& change) {
            findFunction("PowerupUsed")(change, {me.uid}, {{"attempt", 1}, {"claim", id}});
        });
        return gems();
    };
    setServerValue("default/Y/" + me.uid + "/m/u", 1000);
    auto left = claim("phone---unheard");
    for (int i = 0; i < 20; ++i) EXPECT_LT(claim("tablet--" + std::to_string(i)), left);
    left = gems();
    EXPECT_EQ(claim("phone---unheard"), left);
    EXPECT_EQ(claim("tablet--19"), left);
}

TEST_F(RewardsTest, LateClaimCountsForTheDayWhenItWasEarned) {
    int claims = 0;
    auto claim = [&](const char* name, int64_t earned, const std::string& device = "phone---") {
        return call(name, {{"claim", device + std::to_string(++claims)}, {"earned", earned}});
    };
    auto *spin = "claimDailyBonusCoins", *lucky = "claimSpinsCoins";
    for (int day = 1; day < 3; ++day) {
        auto evening = utc;
        pass(24 * Hour);
        EXPECT_EQ(claim("RewardDailyBonusFunctions-onRewardGameLaunch", utc, "tablet--")["m"], 200);
        EXPECT_EQ(claim(spin, evening)["m"], 200);
        EXPECT_EQ(state()["dailyStreak"], day) << "today's is left";
        EXPECT_EQ(claim("onDailyBonusFunc", evening)["a"], evening + 20 * Hour);
    }
    EXPECT_EQ(claim(spin, utc)["m"], 200);

    // The player earns one spin in the evening, and another 8 hours later on a second device. Both must be
    // paid, although the claim for the later spin arrives first.
    auto evening = utc;
    pass(8 * Hour);
    EXPECT_EQ(claim(lucky, utc, "tablet--")["m"], 200);
    pass(6 * Hour);
    EXPECT_EQ(claim(lucky, evening)["m"], 200);
}

TEST_F(RewardsTest, LateClaimIsPaidAfterAClaimOfTheNextDay) {
    int claims = 0;
    auto claim = [&](const char* name, int64_t earned, const std::string& device = "phone---") {
        return call(name, {{"claim", device + std::to_string(++claims)}, {"earned", earned}})["m"];
    };
    constexpr const char *Spin = "claimDailyBonusCoins", *Video = "onRewardFuncTimeLine";
    auto all = data->configured->timeline.size();
    for (int day = 0; day < 3; ++day, pass(24 * Hour)) EXPECT_EQ(claim(Spin, utc), 200);
    for (size_t n = 1; n < all; ++n) EXPECT_EQ(claim(Video, utc), 200);
    auto evening = utc;
    pass(24 * Hour);
    EXPECT_EQ(claim(Spin, utc, "tablet--"), 200);
    for (size_t n = 0; n < all; ++n) EXPECT_EQ(claim(Video, utc, "tablet--"), 200);
    for (auto* late : {Spin, Video}) {
        EXPECT_EQ(claim(late, evening), 200) << late;
        EXPECT_EQ(claim(late, evening), 201) << late;
        EXPECT_EQ(claim(late, utc), 201) << late;
    }
    pass(24 * Hour);
    EXPECT_EQ(state()["dailyStreak"], 5);
}

/// The honest player claims each reward as early as possible. The liar must not get more rewards with false
/// times.
TEST_F(RewardsTest, FalseTimesBringNoExtraRewards) {
    struct {
        const char* name;
        Json arguments = Json::object();
        int honest = 0, liar = 0;
    } rewards[] = {{"claimDailyBonusCoins"},
                   {"claimSpinsCoins", {{"wv", 1}}},
                   {"claimSpinsCoins"},
                   {"onRewardFuncTimeLine"},
                   {"RewardDailyBonusFunctions-onRewardTimeLinePopup"},
                   {"RewardDailyBonusFunctions-onRewardGameLaunch"},
                   {"onDailyBonusFunc"}};
    Random random(1);
    for (std::string who : {"honest", "liar"}) setServerValue("system/accounts/" + who + "/made", utc);
    int claims = 0;
    auto isPaid = [&](const char* who, auto& reward, int64_t earned, bool hasId) {
        auto arguments = reward.arguments;
        arguments["earned"] = earned;
        if (hasId) arguments["claim"] = "claim---" + std::to_string(++claims);
        Json reply;
        server->change([&](Change& change) { reply = findFunction(reward.name)(change, {who}, arguments); });
        return reply["m"] == 200;
    };
    pass(Hour); // so that midnight falls between two free spins
    for (int minutes = 0; minutes < 3 * 24 * 60; minutes += 5) {
        for (auto& reward : rewards)
            while (isPaid("honest", reward, utc, true)) ++reward.honest;
        for (int tries = minutes % 60 ? 0 : 100; tries > 0; --tries) {
            auto& reward = rewards[random.range(0, int(std::size(rewards)))];
            auto earned = utc - random.range(-24, 72) * Hour;
            reward.liar += isPaid("liar", reward, earned, random.uniform() < 0.5);
        }
        server->step(utc += 5 * Span::Minute);
    }
    for (auto& reward : rewards) {
        EXPECT_GT(reward.liar, 0) << reward.name;
        EXPECT_LE(reward.liar, reward.honest) << reward.name << reward.arguments;
    }
}

TEST_F(RewardsTest, TheDailySpinPaysOnceADayAndForDaysInARow) {
    auto& wheels = data->configured->bData;
    auto spin = [&](const char* zone = "Africa/Abidjan") {
        return call("claimDailyBonusCoins", {{"tz", zone}});
    };
    for (int day = 0; day < 3; ++day) {
        EXPECT_EQ(state()["dailyStreak"], day);
        auto before = coins();
        auto reply = spin();
        EXPECT_EQ(reply["c"], wheels.dailyRewards[size_t(day)] + wheels.streakBonuses[size_t(day)]);
        EXPECT_EQ(coins() - before, reply["c"]);
        EXPECT_EQ(spin()["m"], 201);
        EXPECT_TRUE(state()["isDailyClaimed"]);
        pass(24 * Hour);
    }
    pass(24 * Hour); // skips a day
    EXPECT_EQ(state()["dailyStreak"], 0);

    // The next daily spin is available at midnight in the player's time zone. A change of the time zone must
    // not bring a second spin.
    spin("Asia/Kolkata");
    EXPECT_EQ(spin("Etc/GMT+12")["m"], 201);
    auto ends = state("Asia/Kolkata")["dailyEnds"].get<int64_t>();
    EXPECT_EQ((ends + 19800 * 1000) % (24 * Hour), 0);
    pass(ends - utc - 1000);
    EXPECT_EQ(spin("Asia/Kolkata")["m"], 201);
    pass(2000);
    EXPECT_EQ(spin("Asia/Kolkata")["m"], 200);

    // For example, the player has used Friday's spin, and flies west, where it is still Thursday. The next
    // spin is available on Saturday.
    ends = state("America/Atikokan")["dailyEnds"].get<int64_t>();
    EXPECT_EQ((ends - 5 * Hour) % (24 * Hour), 0);
    pass(ends - utc - 1000);
    EXPECT_EQ(spin("America/Atikokan")["m"], 201);
    pass(2000);
    EXPECT_EQ(spin("America/Atikokan")["m"], 200);
}

TEST_F(RewardsTest, LuckyWheelIsFreeAfterAWhileAndAcceptsSomeVideos) {
    auto& wheels = data->configured->bData;
    auto free = [&] { return call("claimSpinsCoins")["m"]; };
    auto forVideo = [&] { return call("claimSpinsCoins", {{"wv", 1}})["m"]; };
    EXPECT_EQ(free(), 200);
    EXPECT_EQ(free(), 201);
    for (int i = 0; i < wheels.videoSpins; ++i) EXPECT_EQ(forVideo(), 200);
    EXPECT_EQ(forVideo(), 201);
    EXPECT_EQ(state()["luckyVideos"], wheels.videoSpins);
    EXPECT_EQ(state()["spinIndex"], 1 + wheels.videoSpins);
    pass(wheels.freeSpinMinutes * 60000);
    EXPECT_EQ(free(), 200);
    EXPECT_EQ(forVideo(), 200);
}

TEST_F(RewardsTest, ABumperSpinIsUsedUp) {
    EXPECT_EQ(call("claimBumberSpinCoins")["m"], 201);
    setServerValue("economy/S/" + me.uid + "/b/ba", 1);
    auto before = coins();
    auto reply = call("claimBumberSpinCoins");
    EXPECT_EQ(reply["ba"], 0);
    EXPECT_EQ(reply["bi"], 1);
    EXPECT_EQ(coins() - before, data->configured->bData.bumperRewards[0]);
    EXPECT_EQ(call("claimBumberSpinCoins")["m"], 201);
}

TEST_F(RewardsTest, VideosOfADayArePaidInOrderAndLimited) {
    auto step = [&] { return call("onRewardFuncTimeLine"); };
    auto coinsBefore = coins(), gemsBefore = gems();
    for (int i = 1; i <= 8; ++i) EXPECT_EQ(step()["step"], i);
    EXPECT_EQ(step()["m"], 201);
    EXPECT_EQ(coins() - coinsBefore, 4000);
    EXPECT_EQ(gems() - gemsBefore, 20);
    EXPECT_EQ(state()["timelineVideos"], 8);

    auto offer = [&](int type) {
        return call("RewardDailyBonusFunctions-onRewardTimeLinePopup", {{"type", type}});
    };
    for (size_t i = 0; i < data->rewards->freeGems.size(); ++i)
        EXPECT_EQ(offer(1)["rewardAmont"], data->rewards->freeGems[i]);
    EXPECT_EQ(offer(1)["m"], 201);
    EXPECT_EQ(offer(0)["count"], 1);

    EXPECT_EQ(call("RewardDailyBonusFunctions-onRewardGameLaunch")["m"], 200);
    EXPECT_EQ(call("RewardDailyBonusFunctions-onRewardGameLaunch")["m"], 201);
    EXPECT_TRUE(state()["isGameLaunchRewardClaimed"]);

    EXPECT_EQ(call("onDailyBonusFunc")["m"], 200);
    EXPECT_EQ(call("onDailyBonusFunc")["m"], 201);

    pass(24 * Hour);
    auto next = state();
    for (auto* count : {"timelineVideos", "RewardTimeLinePopupVideoWatchedCountForGems"})
        EXPECT_EQ(next[count], 0);
    EXPECT_EQ(step()["step"], 1);
    EXPECT_EQ(call("onDailyBonusFunc")["m"], 200);
}

TEST_F(RewardsTest, TheWelcomeWeekGivesOneAssetADayAndSellsWhatWasMissed) {
    auto ask = [&] { return call("assetStoreRelateFunctions-sevenDayReward", {{"tz", "Africa/Abidjan"}}); };
    auto statusOf = [&](int id) {
        auto all = call("assetStoreRelateFunctions-getUserAssetsData")["data"];
        return all[std::to_string(id)]["s"].get<int>();
    };
    auto first = ask();
    EXPECT_EQ(first["c"], 201) << "the game has asked after its sign-in";
    EXPECT_EQ(first["data"]["cday"], "d1");
    EXPECT_EQ(first["data"]["81"], "2");
    EXPECT_EQ(statusOf(81), 2);
    pass(48 * Hour);
    auto third = ask();
    EXPECT_EQ(third["data"]["cday"], "d3");
    EXPECT_EQ(third["data"]["85"], "1");
    EXPECT_EQ(third["data"]["84"], "0");
    EXPECT_EQ(statusOf(85), 1);
    EXPECT_EQ(statusOf(82), 2);
    pass(5 * 24 * Hour);
    EXPECT_EQ(ask()["c"], 202);
    EXPECT_EQ(statusOf(80), 1);
}

TEST_F(RewardsTest, LockedDealsOpenOneAfterTheOther) {
    auto claim = [&](int deal) {
        return call("LockedDealManagerFunc-onLockedDealClaimManager", {{"deal", deal}});
    };
    auto& deals = data->rewards->deals;
    auto before = coins();
    EXPECT_EQ(claim(2)["data"]["c"], 1) << "the second deal isn't open yet";
    EXPECT_EQ(claim(1)["data"]["c"], 2);
    EXPECT_EQ(coins() - before, deals[0].coins);
    EXPECT_EQ(claim(1)["data"]["d2"]["wv"], 0) << "a repeated claim must not count for the next deal";
    for (int i = 1; i < deals[1].videosNeeded; ++i) EXPECT_EQ(claim(2)["data"]["d2"]["wv"], i);
    EXPECT_EQ(claim(2)["data"]["c"], 3);
    EXPECT_EQ(claim(3)["data"]["c"], 3) << "the third deal must be bought";
    EXPECT_EQ(coins() - before, deals[0].coins + deals[1].coins);
}

// --- Chests

struct ChestServerTest : RewardsTest {
    std::string own = "system/chests/" + me.uid;

    /// Puts a chest into a slot, as if the player had won it in a match.
    ChestSlotConfig put(int slot, const char* type, int number) {
        auto chest = data->rewards->chests.find(type)->config;
        chest.chestType = type;
        chest.number = number;
        chest.rewards.pieces["6"] = {3, 3};
        setServerValue(own + "/chests/" + std::to_string(slot), recordJson(chest));
        return chest;
    }
    Json ask(const char* what, int slot, int number = 0) {
        return call((std::string("assetStoreRelateFunctions-") + what).c_str(),
                    {{"slotId", slot}, {"no", number}});
    }
    int pieces() { return call("assetStoreRelateFunctions-getUserAssetsData")["data"]["6"]["cp"].get<int>(); }
};

TEST_F(ChestServerTest, OnlyOneChestAtATimeIsUnlocked) {
    auto chest = put(0, "p", 1);
    put(2, "e", 2);
    auto filled = call("assetStoreRelateFunctions-getUserChestData")["data"];
    EXPECT_EQ(filled["os"], "0,2");
    EXPECT_EQ(ask("startUnlockingChest", 1)["c"], 113);
    auto begun = ask("startUnlockingChest", 0);
    EXPECT_EQ(begun["c"], 200);
    EXPECT_EQ(ask("startUnlockingChest", 0)["c"], 101);
    EXPECT_EQ(ask("startUnlockingChest", 2)["c"], 114);
    EXPECT_EQ(ask("claimChest", 0)["c"], 108);

    auto cut = ask("reduceTimeOfChestUnlocking", 0);
    EXPECT_EQ(begun["unlockTime"].get<int64_t>() - cut["unlockTime"].get<int64_t>(),
              chest.reduceTime * 60000);
    ask("reduceTimeOfChestUnlocking", 0);
    EXPECT_EQ(ask("reduceTimeOfChestUnlocking", 0)["c"], 106);
    pass((chest.lockTime - 2 * chest.reduceTime) * 60000);
    EXPECT_EQ(ask("startUnlockingChest", 0)["c"], 103);
    EXPECT_EQ(ask("startUnlockingChest", 2)["c"], 200) << "the first one is ready";
}

TEST_F(ChestServerTest, ChestIsOpenedOnceAndItsContentCanBeReadAgain) {
    auto chest = put(0, "e", 7);
    auto gemsBefore = gems(), coinsBefore = coins();
    EXPECT_EQ(ask("purchaseChestAndChangeState", 0, 7)["c"], 200);
    EXPECT_EQ(gems(), gemsBefore - chest.pricePurchase.value);
    EXPECT_EQ(ask("purchaseChestAndChangeState", 0, 7)["c"], 111);
    EXPECT_EQ(ask("claimChest", 0, 6)["c"], 113) << "another chest was in the slot then";

    auto opened = ask("claimChest", 0, 7);
    EXPECT_EQ(opened["c"], 200);
    EXPECT_EQ(opened["assets"]["6"]["gainedPieces"], 3);
    EXPECT_EQ(coins() - coinsBefore, opened["coins"]);
    auto again = ask("claimChest", 0, 7);
    EXPECT_TRUE(again["again"]);
    for (auto* what : {"coins", "gems", "assets"}) EXPECT_EQ(again[what], opened[what]);
    EXPECT_EQ(coins() - coinsBefore, opened["coins"]);
    EXPECT_EQ(pieces(), 3);

    put(0, "p", 8);
    EXPECT_EQ(ask("claimChest", 0, 8)["c"], 108);
    EXPECT_EQ(ask("claimChest", 0, 7)["coins"], opened["coins"])
        << "also if there is a new chest in the slot";
}

} // namespace
