#include "server/Players.h"
#include "server/StraightTrick.h"
#include "server/numbers/TrickShotsData.h"
#include "time/Spans.h"

namespace {

/// Status codes in the server's answers.
namespace Status {
constexpr int Done = 200, Missed = 201, NoShotLeft = 201, Refused = 400;
}

struct TrickShotsServerTest : Players {
    /// What `StraightTrick` pays for the small circle: coins for a free shot, and gems for a bought one.
    static constexpr int CoinPrize = 7000, GemPrize = 30;

    Player me = newPlayer();

    TrickShotsServerTest() { StraightTrick::install(*data); }

    /// Returns today's free shot and the player's next bought shot, as "free" and "paid".
    Json offers(const char* zone = UtcZone) { return call(me, "SuperShot-getSuperShot", {{"tz", zone}}); }
    /// Plays an offered shot. `restPoint` is where the token came to rest on the player's device.
    Json shoot(const Json& offer, TrickBoard::Shot shot = StraightTrick::Hit,
               const std::string& restPoint = "") {
        return call(me, "SuperShot-verifySuperShot",
                    {{"key", offer["data"]["key"]},
                     {"type", offer["data"]["type"]},
                     {"slider", shot.slider},
                     {"yaw", shot.yaw},
                     {"thrust", shot.thrust},
                     {"point", restPoint}});
    }
    void setBoughtShots(int count) { setServerValue("system/trickShots/" + me.uid, count); }
    Json boughtShots() { return call(me, "SuperShot-checkAvailablePaidSuperShot", {})["availableCount"]; }
};

// In a trick shot, the player wins a prize if a token comes to rest in one of three circles. There is one
// free shot a day.
TEST_F(TrickShotsServerTest, FreeShotIsPaidOnceByTheServersResult) {
    auto free = offers()["free"];
    ASSERT_EQ(free["status"], Status::Done);
    EXPECT_EQ(offers()["free"], free) << "asking changes nothing";
    auto before = coins(me);
    auto pointInLargeCircle = "-1.2,1.6"; // false: the token stops in the small circle
    auto result = shoot(free, StraightTrick::Hit, pointInLargeCircle);
    constexpr const char *Coins = "c", *SmallCircle = "s";
    EXPECT_EQ(
        result,
        Json({{"status", Status::Done}, {"reward", CoinPrize}, {"type", Coins}, {"circle", SmallCircle}}));
    EXPECT_EQ(shoot(free)["status"], Status::Refused);
    EXPECT_EQ(coins(me) - before, CoinPrize);
    EXPECT_EQ(offers()["free"]["status"], Status::NoShotLeft);
}

// The processors of the device and of the server may round differently. So the player's result counts if the
// token came to rest less than 0.01 from the server's point.
TEST_F(TrickShotsServerTest, DevicesResultCountsIfItDiffersOnlyALittle) {
    auto end = StraightTrick::end();
    auto& circle = data->trickShots->shots[0].targets.small;
    circle.position[1] = end.z + circle.radius + 0.004; // the token stops just outside the circle
    setBoughtShots(2);
    // Shoots, and reports that the token has stopped nearer to the circle by this distance.
    auto shootWithDifference = [&](float distance) {
        auto reportedPoint = std::to_string(end.x) + "," + std::to_string(end.z + distance);
        return shoot(offers()["paid"], StraightTrick::Hit, reportedPoint)["status"];
    };
    EXPECT_EQ(shootWithDifference(0.006f), Status::Done);
    EXPECT_EQ(shootWithDifference(0.05f), Status::Missed) << "the server's point counts, outside the circle";
}

TEST_F(TrickShotsServerTest, ImpossibleShotIsRejectedAndCostsNothing) {
    setBoughtShots(1);
    auto paid = offers()["paid"];
    auto before = gems(me);
    const std::pair<const char*, TrickBoard::Shot> impossibleShots[] = {
        {"striker beside its base line", {.slider = 1.6f, .yaw = 0, .thrust = 1500}},
        {"too strong", {.slider = 0, .yaw = 0, .thrust = 90000}},
        {"too weak", {.slider = 0, .yaw = 0, .thrust = 100}}};
    for (auto& [what, shot] : impossibleShots)
        EXPECT_EQ(shoot(paid, shot)["status"], Status::Refused) << what;
    constexpr int BoughtShot = 1;
    Json unknownShot = {{"data", {{"key", "b0"}, {"type", BoughtShot}}}};
    EXPECT_EQ(shoot(unknownShot)["status"], Status::Refused) << "the server hasn't offered this shot";
    EXPECT_EQ(boughtShots(), 1);
    EXPECT_EQ(gems(me), before);
}

// Besides the free trick shot of each day, players can buy further ones.
TEST_F(TrickShotsServerTest, HitAndMissBothUseUpABoughtShot) {
    EXPECT_EQ(shoot(offers()["paid"])["status"], Status::Refused)
        << "the player has no bought shot, and only sees the board";
    setBoughtShots(2);
    auto first = offers()["paid"];
    auto before = gems(me);
    EXPECT_EQ(shoot(first, StraightTrick::Miss)["status"], Status::Missed);
    EXPECT_EQ(shoot(first)["status"], Status::Refused) << "another device may still show the used shot";
    EXPECT_EQ(boughtShots(), 1);
    EXPECT_EQ(shoot(offers()["paid"])["status"], Status::Done);
    EXPECT_EQ(gems(me) - before, GemPrize);
    EXPECT_EQ(offers()["paid"]["status"], Status::NoShotLeft);
}

// The prize of a trick shot can be spins of a wheel. The player uses all spins of the day first, and then the
// spins won with trick shots.
TEST_F(TrickShotsServerTest, WonSpinIsAddedToTheSpinsOfTheDay) {
    constexpr int Paid = 200, NoSpinLeft = 201;
    struct Wheel {
        const char *prize, *spinFunction; ///< type of the trick shot's prize; function that pays a spin
    };
    const Wheel daily{"ds", "claimDailyBonusCoins"}, lucky{"ls", "claimSpinsCoins"},
        bumper{"bs", "claimBumberSpinCoins"};
    auto spin = [&](const Wheel& wheel) { return call(me, wheel.spinFunction, {{"tz", UtcZone}})["m"]; };
    // Checks for which of the wheels the game offers a free spin.
    auto expectFreeSpins = [&](bool hasDaily, bool hasLucky) {
        auto state = call(me, "RewardDailyBonusFunctions-isDailyBonusAvialable", {{"tz", UtcZone}})["data"];
        EXPECT_EQ(state["isDailyClaimed"], !hasDaily);
        EXPECT_EQ(state["spinTimeStamp"] == 0, hasLucky) << "0: there is no need to wait";
    };
    for (auto* wheel : {&daily, &lucky, &bumper})
        while (spin(*wheel) == Paid) continue;

    for (auto* wheel : {&daily, &lucky, &bumper}) {
        SCOPED_TRACE(wheel->prize);
        data->trickShots->bumper[0].small = {.type = wheel->prize, .value = 2}; // two spins
        setBoughtShots(1);
        EXPECT_EQ(shoot(offers()["paid"])["type"], wheel->prize);
        if (wheel != &bumper) expectFreeSpins(wheel == &daily, wheel == &lucky);
        for (int code : {Paid, Paid, NoSpinLeft}) EXPECT_EQ(spin(*wheel), code);
    }
    expectFreeSpins(false, false);
}

TEST_F(TrickShotsServerTest, LocalMidnightBringsANewShotAndKeepsTheOldOne) {
    auto before = offers(Kolkata); // the player's time zone
    auto midnight = before["ends"].get<int64_t>();
    constexpr int64_t OffsetFromUtc = 5 * Span::Hour + 30 * Span::Minute;
    EXPECT_EQ((midnight + OffsetFromUtc) % Span::Day, 0);
    utc = midnight + Span::Minute;
    wait(0.2);

    auto next = offers(Kolkata)["free"];
    EXPECT_EQ(shoot(before["free"])["status"], Status::Done)
        << "aimed before midnight, and shot after midnight";
    EXPECT_EQ(next["status"], Status::Done);
    EXPECT_EQ(shoot(next)["status"], Status::Done);
    EXPECT_EQ(offers(Kolkata)["free"]["status"], Status::NoShotLeft);
    EXPECT_EQ(offers("Etc/GMT+12")["free"]["status"], Status::NoShotLeft)
        << "a changed time zone brings no new shot";
}

} // namespace
