#include "records/ChestSlotConfig.h"
#include "server/Players.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/requests/Functions.h"
#include "time/Spans.h"

namespace {

using Span::Hour, Span::Minute, Span::Second;

/// The server's functions that pay a reward, and the status codes in their answers.
constexpr const char *DailySpin = "claimDailyBonusCoins", *LuckySpin = "claimSpinsCoins",
                     *BumperSpin = "claimBumberSpinCoins", *NextVideoOfDay = "onRewardFuncTimeLine",
                     *FreeCoinsOrGems = "RewardDailyBonusFunctions-onRewardTimeLinePopup",
                     *VideoAtStart = "RewardDailyBonusFunctions-onRewardGameLaunch",
                     *DailyBonus = "onDailyBonusFunc";
constexpr int Paid = 200, AlreadyClaimed = 201;

/// The player's devices. The id of a claim begins with the eight characters of the device's name.
constexpr const char *Phone = "phone---", *Tablet = "tablet--";

struct RewardsTest : Players {
    Player me = newPlayer();

    Json call(const char* function, const Json& arguments = Json::object()) {
        return Players::call(me, function, arguments);
    }
    /// Claims a reward, and returns the status code.
    int claim(const char* reward, const Json& arguments = Json::object()) {
        return call(reward, arguments)["m"].get<int>();
    }
    /// Sends the claim of a device for a reward that the player has earned at `earnedAt`.
    Json sendClaim(const char* reward, int64_t earnedAt, const char* device = Phone) {
        return call(reward, {{"claim", device + std::to_string(++claims)}, {"earned", earnedAt}});
    }
    int claimEarned(const char* reward, int64_t earnedAt, const char* device = Phone) {
        return sendClaim(reward, earnedAt, device)["m"].get<int>();
    }
    /// Returns which rewards the player can get now.
    Json availableRewards(const char* zone = UtcZone) {
        return call("RewardDailyBonusFunctions-isDailyBonusAvialable", {{"tz", zone}})["data"];
    }
    const Json forVideo = {{"wv", 1}}; ///< claims a lucky spin for a watched video
    int claims = 0;
};

// If the answer is lost, a device repeats its claim with the same id. So the server stores the last ten
// claims of each device.
TEST_F(RewardsTest, ClaimIsPaidOnceDespiteClaimsOfAnotherDevice) {
    // Pays gems for a power aim. Returns how many gems are left.
    auto gemsAfterPowerAim = [&](const std::string& claimId) {
        server->change([&](Change& change) {
            findFunction("PowerupUsed")(change, {me.uid}, {{"attempt", 1}, {"claim", claimId}});
        });
        return gems(me);
    };
    setGems(me, 1000);
    auto unanswered = std::string(Phone) + "unanswered";
    auto left = gemsAfterPowerAim(unanswered);
    for (int i = 0; i < 20; ++i) EXPECT_LT(gemsAfterPowerAim(Tablet + std::to_string(i)), left);

    left = gems(me);
    EXPECT_EQ(gemsAfterPowerAim(unanswered), left) << "a repeated claim costs nothing";
    EXPECT_EQ(gemsAfterPowerAim(std::string(Tablet) + "19"), left);
}

// A device without a connection sends its claims later, with the time when the player earned the reward.
TEST_F(RewardsTest, LateClaimCountsForTheDayWhenItWasEarned) {
    for (int day = 1; day < 3; ++day) {
        auto evening = utc;
        advanceClock(24 * Hour);
        EXPECT_EQ(claimEarned(VideoAtStart, utc, Tablet), Paid);
        EXPECT_EQ(claimEarned(DailySpin, evening), Paid);
        EXPECT_EQ(availableRewards()["dailyStreak"], day) << "the number of days with a spin before today";
        EXPECT_EQ(sendClaim(DailyBonus, evening)["a"], evening + 20 * Hour)
            << "the next bonus is due 20 hours after this one was earned";
    }
    EXPECT_EQ(claimEarned(DailySpin, utc), Paid) << "the late claims haven't used up today's spin";

    // The player earns one spin in the evening, and another 8 hours later on a second device. Both must be
    // paid, although the claim for the later spin arrives first.
    auto evening = utc;
    advanceClock(8 * Hour);
    EXPECT_EQ(claimEarned(LuckySpin, utc, Tablet), Paid);
    advanceClock(6 * Hour);
    EXPECT_EQ(claimEarned(LuckySpin, evening), Paid);
}

TEST_F(RewardsTest, LateClaimIsPaidAfterAClaimOfTheNextDay) {
    auto videosPerDay = data->configured->timeline.size();
    for (int day = 1; day <= 3; ++day, advanceClock(24 * Hour)) EXPECT_EQ(claimEarned(DailySpin, utc), Paid);

    // On the fourth day, the claims for the spin and for the last video don't arrive.
    for (size_t video = 1; video < videosPerDay; ++video) EXPECT_EQ(claimEarned(NextVideoOfDay, utc), Paid);
    auto fourthDay = utc;

    advanceClock(24 * Hour);
    EXPECT_EQ(claimEarned(DailySpin, utc, Tablet), Paid);
    for (size_t video = 0; video < videosPerDay; ++video)
        EXPECT_EQ(claimEarned(NextVideoOfDay, utc, Tablet), Paid);
    for (auto* late : {DailySpin, NextVideoOfDay}) {
        EXPECT_EQ(claimEarned(late, fourthDay), Paid) << late;
        EXPECT_EQ(claimEarned(late, fourthDay), AlreadyClaimed) << late;
        EXPECT_EQ(claimEarned(late, utc), AlreadyClaimed) << late;
    }
    advanceClock(24 * Hour);
    EXPECT_EQ(availableRewards()["dailyStreak"], 5) << "the player had a spin on each of the five days";
}

// A claim contains the time when the player earned the reward. The honest player claims each reward as early
// as possible. The liar must not get more rewards with false times.
TEST_F(RewardsTest, FalseTimesBringNoExtraRewards) {
    // The honest player claims them in this order. Lucky spins for videos come before the free lucky spin,
    // because new ones are available after it.
    struct {
        const char* function;
        Json arguments = Json::object();
        int paidToHonest = 0, paidToLiar = 0;
    } rewards[] = {{DailySpin},       {LuckySpin, forVideo}, {LuckySpin}, {NextVideoOfDay},
                   {FreeCoinsOrGems}, {VideoAtStart},        {DailyBonus}};
    Random random(1);
    for (std::string uid : {"honest", "liar"}) setServerValue("system/accounts/" + uid + "/made", utc);
    auto isPaid = [&](const char* uid, auto& reward, int64_t earnedAt, bool hasClaimId) {
        auto arguments = reward.arguments;
        arguments["earned"] = earnedAt;
        if (hasClaimId) arguments["claim"] = "claim---" + std::to_string(++claims);
        Json reply;
        server->change(
            [&](Change& change) { reply = findFunction(reward.function)(change, {uid}, arguments); });
        return reply["m"] == Paid;
    };
    advanceClock(Hour); // so that midnight falls between two free spins
    for (int minutes = 0; minutes < 3 * 24 * 60; minutes += 5) {
        for (auto& reward : rewards)
            while (isPaid("honest", reward, utc, true)) ++reward.paidToHonest;
        bool isFullHour = minutes % 60 == 0;
        for (int tries = isFullHour ? 100 : 0; tries > 0; --tries) {
            auto& reward = rewards[random.range(0, int(std::size(rewards)))];
            auto falseTime = utc - random.range(-24, 72) * Hour;
            reward.paidToLiar += isPaid("liar", reward, falseTime, random.uniform() < 0.5);
        }
        server->step(utc += 5 * Minute);
    }
    for (auto& reward : rewards) {
        EXPECT_GT(reward.paidToLiar, 0) << reward.function;
        EXPECT_LE(reward.paidToLiar, reward.paidToHonest) << reward.function << reward.arguments;
    }
}

TEST_F(RewardsTest, TheDailySpinPaysOnceADayAndForDaysInARow) {
    auto& wheels = data->configured->bData;
    auto spin = [&](const char* zone = UtcZone) { return call(DailySpin, {{"tz", zone}}); };
    for (int day = 0; day < 3; ++day) {
        EXPECT_EQ(availableRewards()["dailyStreak"], day);
        auto before = coins(me);
        auto paidCoins = spin()["c"];
        EXPECT_EQ(paidCoins, wheels.dailyRewards[size_t(day)] + wheels.streakBonuses[size_t(day)]);
        EXPECT_EQ(coins(me) - before, paidCoins);
        EXPECT_EQ(spin()["m"], AlreadyClaimed);
        EXPECT_TRUE(availableRewards()["isDailyClaimed"]);
        advanceClock(24 * Hour);
    }
    advanceClock(24 * Hour); // skips a day
    EXPECT_EQ(availableRewards()["dailyStreak"], 0);

    // Checks that the next spin is available exactly at midnight in this time zone.
    auto expectNextSpinAtMidnight = [&](const char* zone, int64_t offsetFromUtc) {
        auto midnight = availableRewards(zone)["dailyEnds"].get<int64_t>();
        EXPECT_EQ((midnight + offsetFromUtc) % (24 * Hour), 0) << zone;
        advanceClock(midnight - utc - Second);
        EXPECT_EQ(spin(zone)["m"], AlreadyClaimed) << zone;
        advanceClock(2 * Second);
        EXPECT_EQ(spin(zone)["m"], Paid) << zone;
    };
    spin(Kolkata);
    EXPECT_EQ(spin("Etc/GMT+12")["m"], AlreadyClaimed) << "a change of the time zone brings no second spin";
    expectNextSpinAtMidnight(Kolkata, 5 * Hour + 30 * Minute);
    // For example, the player has used Friday's spin, and flies west, where it is still Thursday. The next
    // spin is available on Saturday.
    expectNextSpinAtMidnight("America/Atikokan", -5 * Hour);
}

// Between two free spins, the player gets some more spins for watching videos.
TEST_F(RewardsTest, LuckyWheelIsFreeAfterAWhileAndAcceptsSomeVideos) {
    auto& wheels = data->configured->bData;
    auto claimFreeSpin = [&] { return claim(LuckySpin); };
    auto claimSpinForVideo = [&] { return claim(LuckySpin, forVideo); };
    EXPECT_EQ(claimFreeSpin(), Paid);
    EXPECT_EQ(claimFreeSpin(), AlreadyClaimed);
    for (int i = 0; i < wheels.videoSpins; ++i) EXPECT_EQ(claimSpinForVideo(), Paid);
    EXPECT_EQ(claimSpinForVideo(), AlreadyClaimed);
    EXPECT_EQ(availableRewards()["luckyVideos"], wheels.videoSpins);
    EXPECT_EQ(availableRewards()["spinIndex"], 1 + wheels.videoSpins) << "the number of spins so far";

    advanceClock(wheels.freeSpinMinutes * Minute);
    EXPECT_EQ(claimFreeSpin(), Paid);
    EXPECT_EQ(claimSpinForVideo(), Paid) << "after a free spin, videos count again";
}

// A bumper spin is an extra spin that the player has bought or won.
TEST_F(RewardsTest, ABumperSpinIsUsedUp) {
    EXPECT_EQ(claim(BumperSpin), AlreadyClaimed) << "the player has none yet";
    setServerValue("economy/S/" + me.uid + "/b/ba", 1); // one bumper spin
    auto before = coins(me);
    auto reply = call(BumperSpin);
    EXPECT_EQ(reply["ba"], 0) << "spins left";
    EXPECT_EQ(reply["bi"], 1) << "spins used";
    EXPECT_EQ(coins(me) - before, data->configured->bData.bumperRewards[0]);
    EXPECT_EQ(claim(BumperSpin), AlreadyClaimed);
}

TEST_F(RewardsTest, VideosOfADayArePaidInOrderAndLimited) {
    auto coinsBefore = coins(me), gemsBefore = gems(me);
    constexpr int VideosPerDay = 8;
    for (int video = 1; video <= VideosPerDay; ++video) EXPECT_EQ(call(NextVideoOfDay)["step"], video);
    EXPECT_EQ(claim(NextVideoOfDay), AlreadyClaimed);
    EXPECT_EQ(coins(me) - coinsBefore, 4000) << "500 coins for each of five videos, and 1500 for the last";
    EXPECT_EQ(gems(me) - gemsBefore, 20) << "5 gems for one video, and 15 for another";
    EXPECT_EQ(availableRewards()["timelineVideos"], VideosPerDay);

    const Json forCoins = {{"type", 0}}, forGems = {{"type", 1}};
    for (int amount : data->rewards->freeGems)
        EXPECT_EQ(call(FreeCoinsOrGems, forGems)["rewardAmont"], amount);
    EXPECT_EQ(claim(FreeCoinsOrGems, forGems), AlreadyClaimed);
    EXPECT_EQ(call(FreeCoinsOrGems, forCoins)["count"], 1) << "videos for coins are counted separately";

    for (auto* onceADay : {VideoAtStart, DailyBonus}) {
        EXPECT_EQ(claim(onceADay), Paid);
        EXPECT_EQ(claim(onceADay), AlreadyClaimed);
    }
    EXPECT_TRUE(availableRewards()["isGameLaunchRewardClaimed"]);

    advanceClock(24 * Hour);
    auto nextDay = availableRewards();
    for (auto* count : {"timelineVideos", "RewardTimeLinePopupVideoWatchedCountForGems"})
        EXPECT_EQ(nextDay[count], 0);
    EXPECT_EQ(call(NextVideoOfDay)["step"], 1) << "the videos begin again each day";
    EXPECT_EQ(claim(DailyBonus), Paid);
}

TEST_F(RewardsTest, TheWelcomeWeekGivesOneAssetADayAndSellsWhatWasMissed) {
    enum { ForSale = 1, Bought = 2 };                                // states of an asset in the store
    enum { GivenBefore = 201, WeekIsOver = 202 };                    // status codes of the answer
    constexpr const char *ToCome = "0", *Missed = "1", *Given = "2"; // states of an asset in the answer
    auto& assetOfDay = data->rewards->welcomeWeek;                   // begins with the first day's asset
    auto openWeek = [&] { return call("assetStoreRelateFunctions-sevenDayReward", {{"tz", UtcZone}}); };
    auto stateOf = [&](int asset, const Json& week) { return week["data"][std::to_string(asset)]; };
    auto statusInStore = [&](int asset) {
        auto assets = call("assetStoreRelateFunctions-getUserAssetsData")["data"];
        return assets[std::to_string(asset)]["s"].get<int>();
    };

    auto firstDay = openWeek();
    EXPECT_EQ(firstDay["c"], GivenBefore) << "the game has got the first asset after its sign-in";
    EXPECT_EQ(firstDay["data"]["cday"], "d1");
    EXPECT_EQ(stateOf(assetOfDay[0], firstDay), Given);
    EXPECT_EQ(statusInStore(assetOfDay[0]), Bought);

    advanceClock(48 * Hour); // misses the second day
    auto thirdDay = openWeek();
    EXPECT_EQ(thirdDay["data"]["cday"], "d3");
    EXPECT_EQ(stateOf(assetOfDay[1], thirdDay), Missed);
    EXPECT_EQ(stateOf(assetOfDay[3], thirdDay), ToCome);
    EXPECT_EQ(statusInStore(assetOfDay[1]), ForSale);
    EXPECT_EQ(statusInStore(assetOfDay[2]), Bought);

    advanceClock(5 * 24 * Hour); // misses all other days
    EXPECT_EQ(openWeek()["c"], WeekIsOver);
    EXPECT_EQ(statusInStore(assetOfDay[6]), ForSale);
}

// The first deal is free. The second costs some videos, and the third costs money.
TEST_F(RewardsTest, LockedDealsOpenOneAfterTheOther) {
    // Claims the deal with this number. Returns the state of all deals.
    auto claimDeal = [&](int number) {
        return call("LockedDealManagerFunc-onLockedDealClaimManager", {{"deal", number}})["data"];
    };
    constexpr const char *OpenDeal = "c", *SecondDeal = "d2", *VideosWatched = "wv"; // keys of this state
    auto& deals = data->rewards->deals;
    auto before = coins(me);
    EXPECT_EQ(claimDeal(2)[OpenDeal], 1) << "the second deal isn't open yet";
    EXPECT_EQ(claimDeal(1)[OpenDeal], 2);
    EXPECT_EQ(coins(me) - before, deals[0].coins);

    EXPECT_EQ(claimDeal(1)[SecondDeal][VideosWatched], 0)
        << "a repeated claim must not count for the next deal";
    for (int videos = 1; videos < deals[1].videosNeeded; ++videos)
        EXPECT_EQ(claimDeal(2)[SecondDeal][VideosWatched], videos);
    EXPECT_EQ(claimDeal(2)[OpenDeal], 3);
    EXPECT_EQ(claimDeal(3)[OpenDeal], 3) << "the third deal must be bought";
    EXPECT_EQ(coins(me) - before, deals[0].coins + deals[1].coins);
}

// --- Chests

struct ChestServerTest : RewardsTest {
    /// Kinds of chests.
    static constexpr const char *Pro = "p", *Elite = "e";
    /// Result codes in the server's answers about chests.
    static constexpr int Done = 200, IsUnlocking = 101, IsReady = 103, NoVideoLeft = 106, NotReady = 108,
                         AlreadyUnlocked = 111, NoChest = 113, OtherIsUnlocking = 114;
    static constexpr int AssetInChest = 6, PiecesInChest = 3;

    struct WonChest {
        int slot = 0, number = 0;
        const char* kind = Pro;
    };
    /// Puts a chest into a slot, as if the player had won it in a match.
    ChestSlotConfig addChest(const WonChest& won) {
        auto chest = data->rewards->chests.find(won.kind)->config;
        chest.chestType = won.kind;
        chest.number = won.number;
        chest.rewards.pieces[std::to_string(AssetInChest)] = {PiecesInChest, PiecesInChest};
        setServerValue("system/chests/" + me.uid + "/chests/" + std::to_string(won.slot), recordJson(chest));
        return chest;
    }
    /// The player's requests about the chest in a slot. `number` is the chest that the player sees there; 0
    /// means any chest.
    Json startUnlocking(int slot) { return askAbout(slot, 0, "startUnlockingChest"); }
    Json shortenWithVideo(int slot) { return askAbout(slot, 0, "reduceTimeOfChestUnlocking"); }
    Json payForUnlocking(int slot, int number) {
        return askAbout(slot, number, "purchaseChestAndChangeState");
    }
    Json openChest(int slot, int number = 0) { return askAbout(slot, number, "claimChest"); }
    Json askAbout(int slot, int number, const std::string& request) {
        return call(("assetStoreRelateFunctions-" + request).c_str(), {{"slotId", slot}, {"no", number}});
    }
};

TEST_F(ChestServerTest, OnlyOneChestAtATimeIsUnlocked) {
    auto chest = addChest({.slot = 0, .number = 1, .kind = Pro});
    addChest({.slot = 2, .number = 2, .kind = Elite});
    EXPECT_EQ(call("assetStoreRelateFunctions-getUserChestData")["data"]["os"], "0,2") << "filled slots";
    EXPECT_EQ(startUnlocking(1)["c"], NoChest) << "this slot is empty";
    auto started = startUnlocking(0);
    EXPECT_EQ(started["c"], Done);
    EXPECT_EQ(startUnlocking(0)["c"], IsUnlocking);
    EXPECT_EQ(startUnlocking(2)["c"], OtherIsUnlocking);
    EXPECT_EQ(openChest(0)["c"], NotReady);

    // The player can watch two videos for a chest of this kind.
    auto shortened = shortenWithVideo(0);
    EXPECT_EQ(started["unlockTime"].get<int64_t>() - shortened["unlockTime"].get<int64_t>(),
              chest.reduceTime * Minute);
    shortenWithVideo(0);
    EXPECT_EQ(shortenWithVideo(0)["c"], NoVideoLeft);
    advanceClock((chest.lockTime - 2 * chest.reduceTime) * Minute);
    EXPECT_EQ(startUnlocking(0)["c"], IsReady);
    EXPECT_EQ(startUnlocking(2)["c"], Done) << "the first chest is ready, so the next can be unlocked";
}

TEST_F(ChestServerTest, ChestIsOpenedOnceAndItsContentCanBeReadAgain) {
    auto chest = addChest({.slot = 0, .number = 7, .kind = Elite});
    auto gemsBefore = gems(me), coinsBefore = coins(me);
    EXPECT_EQ(payForUnlocking(0, 7)["c"], Done);
    EXPECT_EQ(gems(me), gemsBefore - chest.pricePurchase.value);
    EXPECT_EQ(payForUnlocking(0, 7)["c"], AlreadyUnlocked);
    EXPECT_EQ(openChest(0, 6)["c"], NoChest) << "an older chest that was in the slot";

    auto asset = std::to_string(AssetInChest);
    auto opened = openChest(0, 7);
    EXPECT_EQ(opened["c"], Done);
    EXPECT_EQ(opened["assets"][asset]["gainedPieces"], PiecesInChest);
    EXPECT_EQ(coins(me) - coinsBefore, opened["coins"]);

    auto again = openChest(0, 7);
    EXPECT_TRUE(again["again"]);
    for (auto* content : {"coins", "gems", "assets"}) EXPECT_EQ(again[content], opened[content]);
    EXPECT_EQ(coins(me) - coinsBefore, opened["coins"]) << "nothing is credited twice";
    auto assets = call("assetStoreRelateFunctions-getUserAssetsData")["data"];
    EXPECT_EQ(assets[asset]["cp"], PiecesInChest) << "pieces that the player has collected";

    addChest({.slot = 0, .number = 8, .kind = Pro});
    EXPECT_EQ(openChest(0, 8)["c"], NotReady) << "the new chest is still locked";
    EXPECT_EQ(openChest(0, 7)["coins"], opened["coins"]) << "also if there is a new chest in the slot";
}

} // namespace
