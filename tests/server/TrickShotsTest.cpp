#include "server/Players.h"
#include "server/StraightTrick.h"
#include "server/numbers/TrickShotsData.h"
#include "time/Spans.h"

namespace {

struct TrickShotsServerTest : Players {
    Player me = player();

    TrickShotsServerTest() { StraightTrick::install(*data); }

    Json offers(const char* zone = "Africa/Abidjan") {
        return call(me, "SuperShot-getSuperShot", {{"tz", zone}});
    }
    Json shoot(const Json& offer, TrickBoard::Shot made = StraightTrick::Hit, const char* point = "") {
        return call(me, "SuperShot-verifySuperShot",
                    {{"key", offer["data"]["key"]},
                     {"type", offer["data"]["type"]},
                     {"slider", made.slider},
                     {"yaw", made.yaw},
                     {"thrust", made.thrust},
                     {"point", point}});
    }
    void own(int shots) { setServerValue("system/trickShots/" + me.uid, shots); }
    Json owned() { return call(me, "SuperShot-checkAvailablePaidSuperShot", {})["availableCount"]; }
    int64_t gems() { return serverValue("default/Y/" + me.uid + "/m/u").get<int64_t>(); }
};

TEST_F(TrickShotsServerTest, FreeShotIsPaidOnceByTheServersResult) {
    auto free = offers()["free"];
    ASSERT_EQ(free["status"], 200);
    EXPECT_EQ(offers()["free"], free) << "asking changes nothing";
    auto before = coins(me);
    auto reply = shoot(free, StraightTrick::Hit, "-1.2,1.6"); // the game reports another circle
    EXPECT_EQ(reply, Json({{"status", 200}, {"reward", 7000}, {"type", "c"}, {"circle", "s"}}));
    EXPECT_EQ(shoot(free)["status"], 400);
    EXPECT_EQ(coins(me) - before, 7000);
    EXPECT_EQ(offers()["free"]["status"], 201);
}

TEST_F(TrickShotsServerTest, DevicesResultCountsIfItDiffersOnlyALittle) {
    auto end = StraightTrick::end();
    auto& circle = data->trickShots->shots[0].targets.small;
    circle.position[1] = end.z + circle.radius + 0.004; // the token stops just outside the circle
    own(2);
    auto seen = [&](float nearer) { return std::to_string(end.x) + "," + std::to_string(end.z + nearer); };
    EXPECT_EQ(shoot(offers()["paid"], StraightTrick::Hit, seen(0.006f).c_str())["status"], 200);
    EXPECT_EQ(shoot(offers()["paid"], StraightTrick::Hit, seen(0.05f).c_str())["status"], 201);
}

TEST_F(TrickShotsServerTest, ImpossibleShotIsRejectedAndCostsNothing) {
    own(1);
    auto paid = offers()["paid"];
    auto before = gems();
    for (TrickBoard::Shot made : {TrickBoard::Shot{1.6f, 0, 1500}, {0, 0, 90000}, {0, 0, 100}})
        EXPECT_EQ(shoot(paid, made)["status"], 400);
    EXPECT_EQ(shoot({{"data", {{"key", "b0"}, {"type", 1}}}})["status"], 400);
    EXPECT_EQ(owned(), 1);
    EXPECT_EQ(gems(), before);
}

TEST_F(TrickShotsServerTest, HitAndMissBothUseUpABoughtShot) {
    EXPECT_EQ(shoot(offers()["paid"])["status"], 400)
        << "the player has no bought shot, and only sees the board";
    own(2);
    auto first = offers()["paid"];
    auto before = gems();
    EXPECT_EQ(shoot(first, StraightTrick::Miss)["status"], 201);
    EXPECT_EQ(shoot(first)["status"], 400) << "another device may still show the used shot";
    EXPECT_EQ(owned(), 1);
    EXPECT_EQ(shoot(offers()["paid"])["status"], 200);
    EXPECT_EQ(gems() - before, 30);
    EXPECT_EQ(offers()["paid"]["status"], 201);
}

/// The player uses all spins of the day first, and then the spins won with trick shots.
TEST_F(TrickShotsServerTest, WonSpinIsAddedToTheSpinsOfTheDay) {
    auto spin = [&](const char* claim) { return call(me, claim, {{"tz", "Africa/Abidjan"}})["m"]; };
    auto mayHe = [&] {
        auto state = call(me, "RewardDailyBonusFunctions-isDailyBonusAvialable", {{"tz", "Africa/Abidjan"}});
        return std::pair(state["data"]["isDailyClaimed"] == false, state["data"]["spinTimeStamp"] == 0);
    };
    const std::pair<const char*, const char*> kinds[] = {
        {"ds", "claimDailyBonusCoins"}, {"ls", "claimSpinsCoins"}, {"bs", "claimBumberSpinCoins"}};
    for (auto& kind : kinds)
        while (spin(kind.second) == 200) {
        }
    for (auto [type, claim] : kinds) {
        SCOPED_TRACE(type);
        data->trickShots->bumper[0].small = {.type = type, .value = 2};
        own(1);
        EXPECT_EQ(shoot(offers()["paid"])["type"], type);
        if (claim != kinds[2].second) {
            EXPECT_EQ(mayHe(), std::pair(type == kinds[0].first, type == kinds[1].first));
        }
        for (int code : {200, 200, 201}) EXPECT_EQ(spin(claim), code);
    }
    EXPECT_EQ(mayHe(), std::pair(false, false));
}

TEST_F(TrickShotsServerTest, LocalMidnightBringsANewShotAndKeepsTheOldOne) {
    constexpr auto Kolkata = "Asia/Kolkata";
    auto state = offers(Kolkata);
    auto ends = state["ends"].get<int64_t>();
    EXPECT_EQ((ends + 19800 * 1000) % Span::Day, 0);
    utc = ends + 60'000;
    wait(0.2);
    auto next = offers(Kolkata)["free"];
    EXPECT_EQ(shoot(state["free"])["status"], 200) << "aimed before midnight, and shot after midnight";
    EXPECT_EQ(next["status"], 200);
    EXPECT_EQ(shoot(next)["status"], 200);
    EXPECT_EQ(offers(Kolkata)["free"]["status"], 201);
    EXPECT_EQ(offers("Etc/GMT+12")["free"]["status"], 201) << "a changed time zone brings no new shot";
}

} // namespace
