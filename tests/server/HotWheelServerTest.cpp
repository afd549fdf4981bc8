#include "server/ChangedData.h"
#include "server/Players.h"
#include "server/numbers/HotWheelData.h"
#include "server/rewards/HotWheelLobbies.h"
#include "time/Spans.h"

namespace {

using Code = HotWheelResponseCode;

/// Tests the server's hot wheel with all kinds of bets that a game could send.
///
/// The wheel turns once a minute. Each turn is called a lobby. Its id is the Unix time of its start in
/// seconds.
struct HotWheelServerTest : Players {
    /// The first lobby of these tests: its start, the end of the time for bets, and the moment of the result.
    static constexpr int64_t Begin = 1767225600000, BetsClose = Begin + 40 * Span::Second,
                             Result = Begin + 50 * Span::Second;
    static constexpr const char *Lobby = "1767225600", *LobbyBefore = "1767225540",
                                *LobbyAfter = "1767225660";
    /// What a player can bet at once: ids for 500, 5,000 and 50,000 coins.
    static constexpr const char *Bet500 = "0", *Bet5000 = "1", *Bet50000 = "2";
    /// The colours, as games send them.
    static constexpr int Purple = 1, Golden = 2, Pink = 3;
    /// Returns what a bet brings if its colour wins. Golden has half as many segments, and pays twice as
    /// much.
    static constexpr int64_t payoutFor(int color, int64_t betCoins) {
        return betCoins * (color == Golden ? 4 : 2);
    }

    Player me = newPlayer();

    void runUntil(int64_t moment) {
        while (utc < moment) frame();
    }
    std::string currentLobby() const { return std::to_string(utc / Span::Minute * 60); }
    Code bet(Player& player, int color, const char* betId = Bet500, Json more = Json::object()) {
        Json arguments = {{"appVersion", 749}, {"cardId", color}, {"betId", betId}, {"multiplier", 1}};
        arguments.update(more);
        auto reply = call(player, "HotWheelFunc-joinWheel", arguments);
        EXPECT_EQ(reply["lobbyId"], currentLobby());
        return Code(reply["c"].get<int>());
    }
    HotWheelBid betOf(const Player& player) { return read<HotWheelBid>("event/E/" + player.uid + "/W"); }
    int winningColorOf(const std::string& lobby) {
        auto color = ColorCodeEnum::NONE;
        server->change([&](Change& change) { color = HotWheelLobbies::colorOf(change, std::stoll(lobby)); });
        return int(color);
    }
    /// Deletes the player's bet, as the game does once the player has seen the result. Returns whether the
    /// server accepts it.
    bool dismissBet(Player& player, const std::string& lobby) {
        Game::In in(*player.game);
        Replies<bool> isAccepted;
        (cloud().database("event") / "E" / player.uid / "W").set(lobby, isAccepted);
        return waitForReply(isAccepted);
    }
};

// Players bet on a colour of the hot wheel, which turns once a minute.
TEST_F(HotWheelServerTest, OnlyBetsOnTheWinningColourArePaidAndOnce) {
    auto coinsBefore = coins(me);
    constexpr int64_t BetCoins = 5000 + 500;
    const std::pair<int, Player> bets[] = {{Purple, me}, {Golden, newPlayer()}, {Pink, newPlayer()}};
    for (auto [color, player] : bets) {
        EXPECT_EQ(bet(player, color, Bet5000), Code::OK);
        EXPECT_EQ(bet(player, color, Bet500), Code::OK);
        EXPECT_EQ(coins(player), coinsBefore - BetCoins);
    }
    runUntil(Result - 100);
    EXPECT_EQ(betOf(me).BidStatus, BidStatus::BiddingAllow) << "there is no result yet";

    runUntil(Result + 1000);
    int winner = winningColorOf(Lobby);
    for (auto& [color, player] : bets) {
        auto result = betOf(player);
        int64_t paid = color == winner ? payoutFor(color, BetCoins) : 0;
        EXPECT_EQ(result.BidStatus, BidStatus::BiddingOver);
        EXPECT_EQ(int(result.WinnerColorCode), winner);
        EXPECT_EQ(result.Paid, paid);
        EXPECT_EQ(coins(player), coinsBefore - BetCoins + paid);
    }
    runUntil(Result + 5 * Span::Minute);
    EXPECT_EQ(coins(me), coinsBefore - BetCoins + betOf(me).Paid) << "not paid again";
}

TEST_F(HotWheelServerTest, InvalidBetsAreRejectedAndCostNothing) {
    auto coinsBefore = coins(me);
    for (int noColor : {0, 4}) EXPECT_EQ(bet(me, noColor), Code::UNKOWN_STATE);
    for (auto* noBet : {"3", "-1", "", "1e3", "99999999999999999999"})
        EXPECT_EQ(bet(me, Purple, noBet), Code::UNKOWN_STATE) << noBet;
    EXPECT_EQ(bet(me, Purple, Bet50000), Code::IN_SUFFICIENT_AMOUNT) << "new players have 25,000 coins";
    EXPECT_EQ(bet(me, Purple, Bet500, {{"lobbyId", LobbyBefore}}), Code::BETS_CLOSED)
        << "the bet has arrived too late for its lobby";
    EXPECT_EQ(coins(me), coinsBefore);
    EXPECT_EQ(betOf(me).TotalBidAmount, 0);

    // After a valid bet, the player can't change the colour.
    EXPECT_EQ(bet(me, Purple, Bet500, {{"multiplier", 100}, {"lobbyId", Lobby}}), Code::OK)
        << "the server ignores the multiplier";
    EXPECT_EQ(bet(me, Golden), Code::OTHER_COLOR);
    EXPECT_FALSE(dismissBet(me, Lobby)) << "otherwise the player could bet on another colour";
    runUntil(BetsClose);
    EXPECT_EQ(bet(me, Purple), Code::BETS_CLOSED);
    runUntil(Result + 1000);
    int winner = winningColorOf(Lobby);
    EXPECT_EQ(bet(me, winner), Code::BETS_CLOSED) << "the colour is already known";
    EXPECT_EQ(coins(me), coinsBefore - 500 + (winner == Purple ? payoutFor(Purple, 500) : 0));

    runUntil(Begin + Span::Minute + 1000); // the next lobby
    EXPECT_EQ(bet(me, Purple), Code::BETS_CLOSED) << "the player must get the last result first";
    dismissBet(me, LobbyBefore);
    EXPECT_EQ(betOf(me).TotalBidAmount, 500) << "the request named another lobby";
    EXPECT_TRUE(dismissBet(me, Lobby));
    EXPECT_EQ(betOf(me).TotalBidAmount, 0);
}

// A lobby is one turn of the hot wheel: players bet on a colour, the wheel turns, and the colour is shown.
TEST_F(HotWheelServerTest, WinningColourIsSecretUntilTheLobbyIsOver) {
    Game::In in(*me.game);
    std::vector<std::string> notifications; // in words
    auto wheel = cloud().database("hotwheel");
    auto addLobbyState = [&](const Snapshot& value) {
        auto lobby = value.as<HotWheelBid>().value();
        const char* states[] = {"", "bets are open", "the wheel turns", "the lobby is over"};
        bool isColorKnown = lobby.WinnerColorCode != ColorCodeEnum::NONE;
        notifications.push_back(states[int(lobby.BidStatus)] +
                                std::string(isColorKnown ? ", with its colour" : ""));
    };
    auto lastColors = wheel.operator/("R").listen(&cloud(), [&](const Snapshot& value) {
        auto colors = value.text(); // such as "1,3,2"
        EXPECT_EQ(colors.size(), 99u) << "fifty colours";
        notifications.push_back("last colour " + colors.substr(98));
    });
    auto lobby = (wheel / "L" / Lobby / "W").listen(&cloud(), addLobbyState);
    auto currentLobby = (wheel / "CL").listen(&cloud(), [&](const Snapshot& value) {
        notifications.push_back("lobby " + value.as<CurrentLobby>()->LobbyId);
    });
    auto colorOf = [&](const char* lobby) { return "last colour " + std::to_string(winningColorOf(lobby)); };
    wait(0.5);
    EXPECT_THAT(notifications,
                testing::ElementsAre(colorOf(LobbyBefore), "bets are open", "lobby 1767225600"));

    notifications.clear();
    runUntil(Begin + Span::Minute + 1000);
    EXPECT_THAT(notifications,
                testing::UnorderedElementsAre("the wheel turns", colorOf(Lobby),
                                              "the lobby is over, with its colour", "lobby 1767225660"));

    // If the server doesn't run at the end of a lobby, it must report the result when the next lobby begins.
    auto lobbyAfter = (wheel / "L" / LobbyAfter / "W").listen(&cloud(), addLobbyState);
    runUntil(Begin + 105 * Span::Second);
    notifications.clear();
    utc = Begin + 2 * Span::Minute + 1000;
    wait(0.2);
    EXPECT_THAT(notifications, testing::Contains("the lobby is over, with its colour"));
}

// The wheel turns once a minute while a player watches it. Without bets, this must not write to the disk.
TEST_F(HotWheelServerTest, WithoutBetsNothingIsStored) {
    Game::In in(*me.game);
    auto listener = (cloud().database("hotwheel") / "CL").listen(&cloud(), [](auto&) {}); // starts the wheel
    wait(1);
    auto recordVersions = [&] {
        std::map<std::string, int64_t> all;
        for (auto& [key, row] : database->rows)
            if (!key.starts_with("system/devices/")) all[key] = row.version; // devices renew their leases
        return all;
    };
    auto before = recordVersions();
    runUntil(Begin + 20 * Span::Minute);
    EXPECT_EQ(recordVersions(), before);
}

// The server is killed after a bet, and starts again before or after the end of this turn of the wheel.
TEST_F(HotWheelServerTest, BetSurvivesAServerRestart) {
    for (int64_t downtime : {5 * Span::Second, Span::Hour}) {
        dismissBet(me, betOf(me).LobbyId);
        runUntil((utc / Span::Minute + 1) * Span::Minute + 1000); // a new lobby
        auto coinsBefore = coins(me);
        auto lobby = currentLobby();
        ASSERT_EQ(bet(me, Purple), Code::OK);
        auto end = betOf(me).end();

        server.reset();
        utc += downtime;
        server = makeServer(std::make_unique<MemoryStorage>(database));
        runUntil(std::max(utc, end) + 3000);
        EXPECT_EQ(betOf(me).BidStatus, BidStatus::BiddingOver);
        EXPECT_EQ(coins(me),
                  coinsBefore - 500 + (winningColorOf(lobby) == Purple ? payoutFor(Purple, 500) : 0));
    }
}

// A lobby is one turn of the hot wheel. It isn't cut short when the wheel closes.
TEST_F(HotWheelServerTest, WheelClosesAfterItsHoursAndEndsTheLastLobby) {
    // The wheel is open on Thursday (day 4) from 0:00 to 0:01, and on Friday from 9:31. Each lobby takes 90
    // seconds instead of 60, so both times are in the middle of a lobby.
    data->hotWheel->hours = {{"4", {{"0", "0", "0", "1"}}}, {"5", {{"9", "31", "24", "0"}}}};
    data->hotWheel->resultSeconds += 30;
    constexpr int64_t Thursday = Begin, Closes = Thursday + Span::Minute,
                      Opens = Thursday + Span::Day + 9 * Span::Hour + 31 * Span::Minute;

    auto askForHours = [&](int knownVersion = 0) {
        return call(me, "HotWheelFunc-isHotWheelActive", {{"fv", knownVersion}});
    };
    auto nextSwitch = [&](const Json& reply) { // when the wheel opens or closes
        return server->now() + reply["timeTimeStampToStartOrEnd"].get<int64_t>();
    };
    auto reply = askForHours();
    EXPECT_EQ(reply["isMatchStarted"], true);
    EXPECT_NEAR(nextSwitch(reply), Closes, 200);
    EXPECT_EQ(readRecord<HotWheelHours>(reply["startConfigData"])->size(), 2u);
    EXPECT_FALSE(askForHours(reply["fv"]).contains("startConfigData")) << "this device already has the hours";

    Game::In in(*me.game);
    CurrentLobby current;
    auto listener = (cloud().database("hotwheel") / "CL").listen(&cloud(), [&](const Snapshot& value) {
        current = value.as<CurrentLobby>().value();
    });
    wait(1);
    auto lastLobby = current.LobbyId;
    EXPECT_NE(lastLobby, "");

    runUntil(Closes + 1000);
    reply = askForHours();
    EXPECT_EQ(reply["isMatchStarted"], false);
    EXPECT_NEAR(nextSwitch(reply), Opens, 200);
    EXPECT_EQ(current.LobbyId, lastLobby) << "the last lobby runs to its end";
    runUntil(Closes + 2 * Span::Minute);
    EXPECT_EQ(current.LobbyId, "") << "the wheel is closed";
    EXPECT_EQ(current.Timestamp, Opens);
    EXPECT_EQ(call(me, "HotWheelFunc-joinWheel", {{"cardId", Purple}, {"betId", Bet500}})["c"],
              int(Code::BETS_CLOSED));

    utc = Opens - 1000;
    wait(32);
    EXPECT_EQ(current.Timestamp, Opens + 30 * Span::Second) << "with the next lobby";
    EXPECT_NE(current.LobbyId, "");
}

// Bets must return less than they cost on average. Otherwise, players could win any number of coins. Of the
// 20 segments, 8 are purple, 4 golden, and 8 pink. Golden pays 4 times the bet, and the others 2 times.
TEST_F(HotWheelServerTest, DataWithLossesOrInvalidHoursIsRejected) {
    for (int color : {Purple, Golden, Pink})
        EXPECT_DOUBLE_EQ(data->hotWheel->averagePayout(ColorCodeEnum(color)), 0.8);

    auto openOn = [](const char* weekday, const char* fromHour, const char* toHour,
                     const char* fromMinute = "0") {
        return recordJson(HotWheelHours{{weekday, {{fromHour, fromMinute, toHour, "0"}}}});
    };
    const struct {
        const char* path; ///< in hotwheel.json. "/bets/c" has the payout for each colour
        Json value;
        const char* problem;
    } cases[] = {{"/bets/c", {2, 5, 2}, "colour 2 returns 100 %"},
                 {"/bets/c", {3, 4, 2}, "colour 1 returns 120 %"},
                 {"/bets/c", {2, 4}, "each of the three colours needs a payout"},
                 {"/hours", openOn("7", "8", "9"), "weekday \"7\""},  // the last day is Saturday, 6
                 {"/hours", openOn("1", "22", "2"), "weekday \"1\""}, // closes before it opens
                 {"/hours", openOn("1", "8:00", "9"), "weekday \"1\""},
                 {"/hours", openOn("1", "18", "20", "half"), "weekday \"1\""}};
    for (auto& [path, value, problem] : cases) {
        auto changed = readDataFile("hotwheel.json");
        changed[Json::json_pointer(path)] = value;
        EXPECT_THAT([&] { readDataWith("hotwheel.json", changed.dump()); },
                    testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(problem)));
    }
}

// The server computes the winning colour from a secret. Whatever the secret is, the probability of each
// colour must match its part of the wheel.
TEST_F(HotWheelServerTest, EachSegmentIsEquallyLikely) {
    constexpr int Lobbies = 20'000;
    std::map<ColorCodeEnum, int> wins;
    server->change([&](Change& change) {
        for (int lobby = 0; lobby < Lobbies; ++lobby) ++wins[HotWheelLobbies::colorOf(change, lobby * 60)];
    });
    // 8 of the 20 segments are purple, 4 golden, and 8 pink.
    EXPECT_NEAR(wins[ColorCodeEnum::PURPLE], Lobbies * 0.4, 300);
    EXPECT_NEAR(wins[ColorCodeEnum::GOLDEN], Lobbies * 0.2, 300);
    EXPECT_NEAR(wins[ColorCodeEnum::PINK], Lobbies * 0.4, 300);
}

} // namespace
