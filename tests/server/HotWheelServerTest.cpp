#include "server/Players.h"
#include "server/numbers/HotWheelData.h"
#include "server/rewards/HotWheelLobbies.h"
#include "time/Spans.h"

#include <fstream>

namespace {

using C = ColorCodeEnum;
using Code = HotWheelResponseCode;

/// Tests the server's hot wheel with all kinds of bets that a game could send.
struct HotWheelServerTest : Players {
    static constexpr int64_t Begin = 1767225600000, Closes = Begin + 40'000, Ends = Begin + 50'000;
    static constexpr const char* Lobby = "1767225600";

    Player me = player();

    /// Runs the server until this moment.
    void until(int64_t moment) {
        while (utc < moment) frame();
    }
    Code bet(Player& who, int color, const char* card = "0", Json more = Json::object()) {
        Json arguments = {{"appVersion", 749}, {"cardId", color}, {"betId", card}, {"multiplier", 1}};
        arguments.update(more);
        auto reply = call(who, "HotWheelFunc-joinWheel", arguments);
        EXPECT_EQ(reply["lobbyId"], std::to_string(utc / 60'000 * 60));
        return Code(reply["c"].get<int>());
    }
    HotWheelBid betOf(const Player& who) { return read<HotWheelBid>("event/E/" + who.uid + "/W"); }
    C colorOf(const char* lobby) {
        auto color = C::NONE;
        server->change([&](Change& change) { color = HotWheelLobbies::colorOf(change, std::atoll(lobby)); });
        return color;
    }
    bool putAway(Player& who, const std::string& lobby) {
        Game::In in(*who.game);
        Replies<bool> kept;
        (cloud().database("event") / "E" / who.uid / "W").set(lobby, kept);
        return waitForReply(kept);
    }
};

TEST_F(HotWheelServerTest, OnlyBetsOnTheWinningColourArePaidAndOnce) {
    Player all[] = {me, player(), player()};
    auto had = coins(me);
    for (int color = 1; color <= 3; ++color) {
        EXPECT_EQ(bet(all[color - 1], color, "1"), Code::OK);
        EXPECT_EQ(bet(all[color - 1], color), Code::OK);
        EXPECT_EQ(coins(all[color - 1]), had - 5500);
    }
    until(Ends - 100);
    EXPECT_EQ(betOf(me).BidStatus, BidStatus::BiddingAllow);
    until(Ends + 1000);
    auto winner = colorOf(Lobby);
    for (int color = 1; color <= 3; ++color) {
        auto& who = all[color - 1];
        auto its = betOf(who);
        int64_t paid = C(color) == winner ? 5500 * (winner == C::GOLDEN ? 4 : 2) : 0;
        EXPECT_EQ(its.BidStatus, BidStatus::BiddingOver);
        EXPECT_EQ(its.WinnerColorCode, winner);
        EXPECT_EQ(its.Paid, paid);
        EXPECT_EQ(coins(who), had - 5500 + paid);
    }
    until(Ends + 300'000);
    EXPECT_EQ(coins(me), had - 5500 + betOf(me).Paid);
}

TEST_F(HotWheelServerTest, InvalidBetsAreRejectedAndCostNothing) {
    auto had = coins(me);
    EXPECT_EQ(bet(me, 0), Code::UNKOWN_STATE);
    EXPECT_EQ(bet(me, 4), Code::UNKOWN_STATE);
    for (auto* card : {"3", "-1", "", "1e3", "99999999999999999999"})
        EXPECT_EQ(bet(me, 1, card), Code::UNKOWN_STATE) << card;
    EXPECT_EQ(bet(me, 1, "2"), Code::IN_SUFFICIENT_AMOUNT);
    EXPECT_EQ(bet(me, 1, "0", {{"lobbyId", "1767225540"}}), Code::BETS_CLOSED)
        << "the bet has arrived too late for its lobby";
    EXPECT_EQ(coins(me), had);
    EXPECT_EQ(betOf(me).TotalBidAmount, 0);

    EXPECT_EQ(bet(me, 1, "0", {{"multiplier", 100}, {"lobbyId", Lobby}}), Code::OK);
    EXPECT_EQ(bet(me, 2), Code::OTHER_COLOR);
    EXPECT_FALSE(putAway(me, Lobby)) << "otherwise the player could bet on another colour";
    until(Closes);
    EXPECT_EQ(bet(me, 1), Code::BETS_CLOSED);
    until(Ends + 500);
    EXPECT_EQ(bet(me, int(colorOf(Lobby))), Code::BETS_CLOSED) << "the colour is already known";
    EXPECT_EQ(coins(me), had - 500 + (colorOf(Lobby) == C::PURPLE ? 1000 : 0));
    until(Ends + 11'000);
    EXPECT_EQ(bet(me, 1), Code::BETS_CLOSED) << "the player must get the last result first";
    putAway(me, "1767225540");
    EXPECT_EQ(betOf(me).TotalBidAmount, 500) << "the request named another lobby";
    EXPECT_TRUE(putAway(me, Lobby));
    EXPECT_EQ(betOf(me).TotalBidAmount, 0);
}

/// Checks that games get the winning colour only after the end of a lobby (a round of bets).
TEST_F(HotWheelServerTest, WinningColourIsSecretUntilTheLobbyIsOver) {
    Game::In in(*me.game);
    std::vector<std::string> heard;
    auto wheel = cloud().database("hotwheel");
    auto note = [&](const char* what) {
        return [&, what](const Snapshot& value) {
            auto record = value.as<HotWheelBid>();
            heard.push_back(what + (record ? std::to_string(int(record->BidStatus)) +
                                                 (record->WinnerColorCode == C::NONE ? "" : "!")
                                           : value.text().substr(value.text().size() - 2)));
        };
    };
    auto trend = wheel.operator/("R").listen(&cloud(), [&](const Snapshot& value) {
        EXPECT_EQ(value.text().size(), 99u) << "fifty colours";
        heard.push_back("R" + value.text().substr(98));
    });
    auto state = (wheel / "L" / Lobby / "W").listen(&cloud(), note("L"));
    auto present = (wheel / "CL").listen(&cloud(), [&](const Snapshot& value) {
        heard.push_back("CL " + value.as<CurrentLobby>()->LobbyId.substr(6));
    });
    wait(0.5);
    auto past = [&](const char* lobby) { return "R" + std::to_string(int(colorOf(lobby))); };
    EXPECT_THAT(heard, testing::ElementsAre(past("1767225540"), "L1", "CL 5600"));
    heard.clear();
    until(Begin + 61'000);
    EXPECT_THAT(heard, testing::UnorderedElementsAre("L2", past(Lobby), "L3!", "CL 5660"));

    // If the server doesn't run at the end of a lobby (a round of bets), it must report the result when the
    // next lobby begins.
    auto next = (wheel / "L" / "1767225660" / "W").listen(&cloud(), note("next "));
    until(Begin + 105'000);
    heard.clear();
    utc = Begin + 121'000;
    wait(0.2);
    EXPECT_THAT(heard, testing::Contains("next 3!"));
}

TEST_F(HotWheelServerTest, WithoutBetsNothingIsStored) {
    Game::In in(*me.game);
    auto look = (cloud().database("hotwheel") / "CL").listen(&cloud(), [](auto&) {});
    wait(1);
    auto versions = [&] {
        std::map<std::string, int64_t> all;
        for (auto& [key, row] : shelf->rows)
            if (!key.starts_with("system/devices/")) all[key] = row.version; // devices renew their leases
        return all;
    };
    auto before = versions();
    until(Begin + 20 * Span::Minute);
    EXPECT_EQ(versions(), before);
}

/// The server is killed after a bet, and starts again before or after the end of the lobby (the round of
/// bets).
TEST_F(HotWheelServerTest, BetSurvivesAServerRestart) {
    for (int64_t away : {5'000, 3'600'000}) {
        putAway(me, betOf(me).LobbyId);
        until((utc / 60'000 + 1) * 60'000 + 1000);
        auto had = coins(me);
        auto lobby = std::to_string(utc / 60'000 * 60);
        ASSERT_EQ(bet(me, 1), Code::OK);
        auto ends = betOf(me).end();
        server.reset();
        utc += away;
        server = makeServer(std::make_unique<MemoryStorage>(shelf));
        until(std::max(utc, ends) + 3000);
        EXPECT_EQ(betOf(me).BidStatus, BidStatus::BiddingOver);
        EXPECT_EQ(coins(me), had - 500 + (colorOf(lobby.c_str()) == C::PURPLE ? 1000 : 0));
    }
}

TEST_F(HotWheelServerTest, WheelClosesAfterItsHoursAndEndsTheLastLobby) {
    // The wheel closes on a Thursday in the middle of a lobby (a round of bets), and opens again on Friday.
    data->hotWheel->hours = {{"4", {{"0", "0", "0", "1"}}}, {"5", {{"9", "31", "24", "0"}}}};
    data->hotWheel->resultSeconds += 30;
    auto then = [&](const Json& reply) {
        return server->now() + reply["timeTimeStampToStartOrEnd"].get<int64_t>();
    };
    auto ask = [&](int version = 0) { return call(me, "HotWheelFunc-isHotWheelActive", {{"fv", version}}); };
    auto open = ask();
    EXPECT_EQ(open["isMatchStarted"], true);
    EXPECT_NEAR(then(open), Begin + Span::Minute, 200);
    EXPECT_EQ(readRecord<HotWheelHours>(open["startConfigData"])->size(), 2u);
    EXPECT_FALSE(ask(open["fv"]).contains("startConfigData")) << "this device already has the hours";

    Game::In in(*me.game);
    CurrentLobby told;
    auto look = (cloud().database("hotwheel") / "CL").listen(&cloud(), [&](const Snapshot& value) {
        told = value.as<CurrentLobby>().value();
    });
    wait(1);
    auto lobby = told.LobbyId;
    EXPECT_NE(lobby, "");
    until(Begin + Span::Minute + 1000);
    auto closed = ask();
    EXPECT_EQ(closed["isMatchStarted"], false);
    auto opens = Begin + Span::Day + 9 * Span::Hour + 31 * Span::Minute;
    EXPECT_NEAR(then(closed), opens, 200);
    EXPECT_EQ(told.LobbyId, lobby) << "the last lobby runs to its end";
    until(Begin + 3 * Span::Minute);
    EXPECT_EQ(told.LobbyId, "");
    EXPECT_EQ(told.Timestamp, opens);
    EXPECT_EQ(call(me, "HotWheelFunc-joinWheel", {{"cardId", 1}, {"betId", "0"}})["c"],
              int(Code::BETS_CLOSED));
    utc = opens - 1000;
    wait(32);
    EXPECT_EQ(told.Timestamp, opens + 30'000) << "with the next lobby";
    EXPECT_NE(told.LobbyId, "");
}

TEST_F(HotWheelServerTest, DataWithLossesOrInvalidHoursIsRejected) {
    for (int color = 1; color <= 3; ++color) EXPECT_DOUBLE_EQ(data->hotWheel->averagePayout(C(color)), 0.8);
    auto hours = [](const char* day, const char* from, const char* to) {
        return recordJson(HotWheelHours{{day, {{from, "0", to, "0"}}}});
    };
    const struct {
        const char* place;
        Json value;
        const char* problem;
    } tables[] = {{"/bets/c", {2, 5, 2}, "colour 2 returns 100 %"},
                  {"/bets/c", {3, 4, 2}, "colour 1 returns 120 %"},
                  {"/bets/c", {2, 4}, "each of the three colours needs a payout"},
                  {"/hours", hours("7", "8", "9"), "weekday \"7\""},
                  {"/hours", hours("1", "22", "2"), "weekday \"1\""},
                  {"/hours", hours("1", "8:00", "9"), "weekday \"1\""},
                  {"/hours", recordJson(HotWheelHours{{"1", {{"18", "half", "20", "0"}}}}), "weekday \"1\""}};
    for (auto& [place, value, problem] : tables) {
        ScratchFolder folder;
        std::filesystem::copy("server/data", folder.path, std::filesystem::copy_options::recursive);
        auto own = Json::parse(std::ifstream("server/data/hotwheel.json"));
        own[Json::json_pointer(place)] = value;
        std::ofstream(folder.path / "hotwheel.json") << own;
        EXPECT_THAT([&] { ServerData::read(folder.path); },
                    testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(problem)));
    }
}

/// The server computes the winning colour from a secret. Whatever the secret is, the probability of each
/// colour must match its part of the wheel.
TEST_F(HotWheelServerTest, EachSegmentIsEquallyLikely) {
    constexpr int Lobbies = 20'000;
    std::map<C, int> count;
    server->change([&](Change& change) {
        for (int lobby = 0; lobby < Lobbies; ++lobby) ++count[HotWheelLobbies::colorOf(change, lobby * 60)];
    });
    EXPECT_NEAR(count[C::PURPLE], Lobbies * 0.4, 300);
    EXPECT_NEAR(count[C::GOLDEN], Lobbies * 0.2, 300);
    EXPECT_NEAR(count[C::PINK], Lobbies * 0.4, 300);
}

} // namespace
