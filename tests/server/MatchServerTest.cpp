#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/MatchRecord.h"
#include "board/BoardSheet.h"
#include "drive/BadConnection.h"
#include "records/PlayerStatus.h"
#include "records/Users_Node.h"
#include "records/WinnerNode.h"
#include "rules/Seats.h"
#include "server/Players.h"
#include "server/account/Accounts.h"
#include "server/account/OwnedAssets.h"
#include "server/match/Referee.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/MatchesData.h"
#include "server/records/Change.h"
#include "time/Spans.h"

namespace {

/// Plays matches by sending the requests that the players' apps would send.
///
/// The first player of a match of two plays black, and the second white. White begins.
struct MatchServerTest : Players {
    using Node = Match::Node;

    // --- Money

    /// What each player pays for a match with the bet `SmallBet` or `ClassicBet`.
    static constexpr int64_t SmallFee = 1'000, ClassicFee = 5'000;
    /// What each winner gets: 90 % of two fees.
    static constexpr int64_t prizeFor(int64_t fee) { return 2 * fee * 9 / 10; }

    // --- Requests

    /// A request has failed if `call` returns a text, which is the error.
    static bool hasFailed(const Json& reply) { return reply.is_string(); }
    static bool hasSucceeded(const Json& reply) { return reply.is_object() && reply["m"] == 200; }

    /// A player is out of a search after this time: 38 seconds that the game counts down, and 2 more.
    static constexpr double SearchSeconds = 40;

    /// The answers to a search: it has begun, or the reason why it hasn't.
    const Json SearchHasBegun = {{"s", true}}, GoldIsClosed = {{"s", false}, {"e", 105}},
               VariantIsClosed = {{"s", false}, {"e", 106}}, TooFewCoins = {{"s", false}, {"e", 107}};

    // --- The match

    /// Players must join their match within this time.
    static constexpr double JoinSeconds = 20;

    WinnerNode resultOf(const Player& player) { return read<WinnerNode>(matchPath(player, "O/W")); }
    /// Returns the record that names the player's match, a `PlayerStatus`. Null if the player has no match.
    Json announcedMatch(const Player& player) { return serverValue("lobby/S/" + player.uid); }
    /// Returns whether the player's match is over, and the server keeps its result for the player's game.
    bool hasResultToSee(const Player& player) { return status(player).matchState == MatchIsOver; }
    /// Returns how many turns in a row the player has missed.
    int missedTurns(const Player& player) {
        return serverValue(matchPath(player, "P/" + player.seat + "/c")).get<int>();
    }
    bool isMarkedAsAutomatic(const Player& player) {
        constexpr int Person = 1, Automatic = 2;
        int mark = serverValue(matchPath(player, "P/" + player.seat + "/s")).get<int>();
        EXPECT_TRUE(mark == Person || mark == Automatic);
        return mark == Automatic;
    }

    // --- Turns

    /// The time for a shot. The server ends the turn 5 seconds after it, because the shot may arrive late.
    static constexpr double TurnSeconds = 30;

    /// Returns the board on which the current turn has begun, with the turn's number and shooter.
    TokensFinalPosition currentTurn(const Player& player) {
        return read<TokensFinalPosition>(matchPath(player, "T"));
    }
    /// Waits until `seconds` after the start of the current turn.
    void waitInTurn(const Player& player, double seconds) {
        wait(double(currentTurn(player).startTime - utc) / 1000 + seconds);
    }
    /// Returns the rules of a match for 1,000 coins with two seats, or for 5,000 coins with four seats.
    static MatchState rulesOf(int seats, GameModeEnum variant = GameModeEnum::BW) {
        return {.GameMode = variant,
                .fourSeats = seats == 4,
                .totalTokenForAPlayerInMultiplayer = seats == 4 ? 9 : 6};
    }

    /// Tries up to 60 random shots, and returns the first that wins another turn or the match. If none does,
    /// returns any valid shot.
    Referee::Shot findShot(const MatchState& rules, const TokensFinalPosition& board, const Player& shooter) {
        using namespace BoardSheet;
        int seat = Seats::getPlayerId(shooter.seat, rules.fourSeats);
        auto turn = TurnRecord::decode(board, rules.fourSeats);
        std::optional<Referee::Shot> chosen;
        for (int tries = 0; tries < 60 || !chosen; ++tries) {
            float slider = float(random.between(-SliderRange, SliderRange));
            float yaw = seatYaw(seat) + float(random.between(-40, 40));
            int token = random.range(0, Tokens::Count);
            auto& place = turn->tokens[size_t(token)];
            bool isWanted =
                rules.isFreeStyle() || Tokens::kindOf(token) != Tokens::otherColour(rules.colourOf(seat));
            if (place->kind == TokenState::OnBoard && isWanted) {
                Vec2 toPocket = (PocketPositions[size_t(random.range(0, 4))] - place->position).unit();
                Vec2 aim = place->position - toPocket * (TokenRadius + StrikerRadius) -
                           strikerPosition(seat, slider);
                if (dot(aim.unit(), toPocket) > 0.5f) yaw = yawOf(aim.unit());
            }
            Referee::Shot shot{seat, slider, yaw, float(random.between(1500, 2600))};
            auto verdict = Referee::judge(rules, board, shot);
            if (verdict) chosen = shot;
            if (verdict && (verdict->nextSeat == seat || verdict->winnerSeat == seat)) break;
        }
        return *chosen;
    }
    /// Sends a shot, once the shot before is over. Returns whether the server accepts it.
    bool sendShot(Player& shooter, int turnNumber, const Referee::Shot& shot) {
        utc = std::max<int64_t>(utc, currentTurn(shooter).startTime);
        Json aim = {{"c", turnNumber}, {"p", shot.slider}, {"r", shot.yaw}, {"t", shot.thrust}, {"s", 0.7}};
        if (data->matches->protocol == 0)
            return writeInMatch(shooter, "sp", aim) &&
                   writeInMatch(shooter, "M", {{"c", turnNumber + 1}, {"u", shooter.seat}, {"mi", "0"}});
        aim.update({{"u", shooter.seat}, {"mi", "0"}, {"iF", true}});
        return writeInMatch(shooter, "Z", aim);
    }
    /// Sends the board after a shot, as the shooter's device does. `next` is the seat of the player whose
    /// turn follows; empty if the match is over.
    bool sendBoard(Player& sender, int turnNumber, const TokensFinalPosition& board,
                   const std::string& next) {
        auto record = recordJson(board);
        record["t"] = DatabaseReference::serverTime();
        record.erase("u");
        if (data->matches->protocol == 0) {
            record["c"] = turnNumber + 1;
            if (!next.empty()) record["u"] = next;
            return writeInMatch(sender, "T", record);
        }
        record.update({{"ac", 0}, {"c", turnNumber}, {"u", sender.seat}});
        if (!next.empty()) record["nu"] = next;
        return writeInMatch(sender, "R", record);
    }
    /// Reports that the shooter's time for this turn is up. Returns whether the server accepts it.
    bool reportTimeIsUp(Player& sender, const Player& shooter, int turnNumber) {
        return writeInMatch(sender, "R", timeIsUp(shooter, turnNumber));
    }
    /// The two reports that end a turn.
    static Json shotIsOver(int turnNumber) { return {{"c", turnNumber}, {"ac", 0}}; }
    static Json timeIsUp(const Player& shooter, int turnNumber) {
        return {{"u", shooter.seat}, {"c", turnNumber}, {"ac", 1}};
    }
    /// The same report from an older game, which writes it to the record of the turn.
    static Json olderTimeIsUp(const Player& shooter, int turnNumber) {
        return {{"sk", shooter.seat}, {"u", "-"}, {"tc", turnNumber}, {"c", -2}};
    }
    /// Plays one whole turn. Returns whether another turn follows.
    bool playTurn(std::vector<Player>& all, const MatchState& rules) {
        auto before = currentTurn(all[0]);
        auto& shooter = *std::ranges::find(all, before.shooter, &Player::seat);
        auto shot = findShot(rules, before, shooter);
        auto verdict = Referee::judge(rules, before, shot);
        EXPECT_TRUE(verdict && sendShot(shooter, before.turnNumber, shot));
        auto next = Seats::getPlayerId_ToString(verdict->nextSeat, rules.fourSeats);
        EXPECT_TRUE(sendBoard(shooter, before.turnNumber, verdict->board, next));
        auto after = currentTurn(all[0]);
        EXPECT_EQ(after.turnNumber, before.turnNumber + 1);
        EXPECT_EQ(after.shooter, next);
        EXPECT_EQ(after.tokens, verdict->board.tokens);
        EXPECT_GT(after.startTime, utc) << "the next turn must not begin before the shot is over";
        return after.hasShooter();
    }

    Random random{5};
    BadConnection::Faults networkFaults;
};

TEST_F(MatchServerTest, MatchRunsToItsEndInEachVariantAndProtocol) {
    struct Case {
        GameModeEnum variant;
        int seats;
        int protocol = 1; ///< 1: the server computes each board; 0: the shooter's device sends it, as before
    };
    using enum GameModeEnum;
    for (auto [variant, seats, protocol] : {Case{.variant = BW, .seats = 2},
                                            {.variant = FREESTYLE, .seats = 2},
                                            {.variant = DISCPOOL, .seats = 2},
                                            {.variant = BW, .seats = 4},
                                            {.variant = FREESTYLE, .seats = 4},
                                            {.variant = DISCPOOL, .seats = 4},
                                            {.variant = BW, .seats = 2, .protocol = 0},
                                            {.variant = BW, .seats = 4, .protocol = 0}}) {
        SCOPED_TRACE(testing::Message()
                     << nameOf(variant) << " with " << seats << " seats, protocol " << protocol);
        data->matches->protocol = protocol;
        bool isMatchOfFour = seats == 4;
        auto all = playersInStartedMatch(
            {.seats = seats, .bet = isMatchOfFour ? ClassicBet : SmallBet, .variant = variant});
        EXPECT_EQ(currentTurn(all[0]).shooter, all[1].seat) << "white begins";
        while (playTurn(all, rulesOf(seats, variant)))
            ;

        EXPECT_EQ(matchState(all[0]), MatchIsOver);
        auto result = resultOf(all[0]);
        int64_t fee = isMatchOfFour ? ClassicFee : SmallFee;
        for (size_t i = 0; i < all.size(); ++i) {
            auto& one = all[i];
            bool hasWon = (one.seat[0] - result.winner_id[0]) % 2 == 0; // partners sit across from each other
            auto now = stats(one);
            EXPECT_EQ(now.totalCoins, StartCoins - fee + (hasWon ? prizeFor(fee) : 0));
            EXPECT_EQ(now.totalWon, hasWon) << "the player's first match";
            EXPECT_EQ(now.totalPlayed, 1);
            if (isMatchOfFour || hasWon) { // the result of a match of two has only the winner's experience
                EXPECT_EQ(now.xp, result.currentXP[isMatchOfFour ? i : 0]);
            }
            EXPECT_TRUE(hasResultToSee(one));
        }
    }
}

TEST_F(MatchServerTest, InvalidWritesAreRejected) {
    auto players = playersInStartedMatch();
    auto &black = players[0], &white = players[1], stranger = newPlayer();
    stranger.matchId = black.matchId;
    auto rules = rulesOf(2);
    auto start = currentTurn(black);
    auto shot = findShot(rules, start, white);

    const char *Shooter = "u", *Turn = "c", *Slider = "p", *Yaw = "r", *Thrust = "t"; // keys of a shot
    auto shotWith = [&](const char* key, const Json& value) {
        Json changed = {{Turn, 0},       {Shooter, "j"},        {Slider, shot.slider},
                        {Yaw, shot.yaw}, {Thrust, shot.thrust}, {"iF", true}};
        changed[key] = value;
        return changed;
    };
    auto validShot = shotWith(Shooter, "j");
    // A report that white's shot has pocketed all white tokens.
    auto falseBoard = recordJson(start);
    for (int token = 0; token < Tokens::Count; ++token)
        if (Tokens::kindOf(token) == Tokens::White)
            falseBoard["f" + std::to_string(token)] = TokenState{TokenState::Pocketed}.encode();
    falseBoard.update(shotIsOver(0));

    struct Case {
        const char* what;
        Player& writer;
        std::string path; ///< in the match's record
        Json value;
        bool isAllowed = false;
    };
    using std::string;
    const string Shot = "Z", Report = "R", OlderShot = "M", OlderReport = "T", Seat = "P", Left = "P/T",
                 Emoji = "C", Gift = "Gi", Message = "PC", Rematch = "Re", TaskCounter = "DT";
    // Each case is a value that a player writes to the match's record. There, black is "i" or "p1", and white
    // is "j" or "p2". White has the first turn.
    const Case cases[] = {
        {"a shot in the other's turn", black, Shot, shotWith(Shooter, "i")},
        {"a shot in a match of others", stranger, Shot, validShot},
        {"a shot of the next turn", white, Shot, shotWith(Turn, 1)},
        {"a shot from beside the base line", white, Shot, shotWith(Slider, 1.5)},
        {"a shot that is too weak", white, Shot, shotWith(Thrust, 100)},
        {"a direction that is no number", white, Shot, shotWith(Yaw, "nan")},
        {"a direction far beyond 360 degrees", white, Shot, shotWith(Yaw, 3.4e38)},
        {"a part of a shot", white, Shot + "/iF", true},
        {"an older game's shot without an aim", white, OlderShot, {{"c", 1}, {"u", "j"}}},
        {"the end of a shot that wasn't made", white, Report, falseBoard},
        {"the end of a turn whose time isn't up", black, Report, timeIsUp(white, 0)},
        {"the same from a player of another match", stranger, Report, timeIsUp(white, 0)},
        {"the same from an older game", white, OlderReport, olderTimeIsUp(white, 0)},
        {"that the opponent leaves", white, Left + "/i", 1},
        {"that the player hasn't left", white, Left + "/j", 0},
        {"the opponent's missed turns", white, Seat + "/i/c", 3},
        {"that the player has the opponent's seat", white, "J", {{"i", white.uid}}},
        {"that the match is over", white, "s", 4},
        {"another player for the opponent's seat", white, "u1", white.uid},
        {"the result", white, "O/W", {{"w1", "j"}, {"c1", 1000000}}},
        {"the prize", white, "own/prize", 1000000},
        {"a quick message in the opponent's name", white, Emoji + "/i", "14-1-i"},
        {"a quick message that doesn't exist", white, Emoji + "/j", "hello"},
        {"a quick message", white, Emoji + "/j", "14-1-j", true},
        {"a gift in the opponent's name", white, Gift + "/p1", "p2#0#c3"},
        {"a gift that the player has paid", white, Gift + "/p2", "p1#0#c3~", true},
        {"a chat message under the opponent's letter", white, Message + "/1i", {{"s", "j"}, {"m", "hello"}}},
        {"a chat message in the opponent's name", white, Message + "/1j", {{"s", "i"}, {"m", "hello"}}},
        {"an endless chat message", white, Message + "/1j", {{"s", "j"}, {"m", string(5000, 'x')}}},
        {"a chat message", white, Message + "/1j", {{"s", "j"}, {"m", "hello"}}, true},
        {"the removal of the opponent's message", black, Message + "/1j", nullptr},
        {"the opponent's wish for a rematch", white, Rematch + "/p1", 1},
        {"a wish for a rematch", white, Rematch + "/p2", 1, true},
        {"the opponent's pocketed tokens", white, TaskCounter + "/T/i", 3},
        {"the player's pocketed tokens", white, TaskCounter + "/T/j", 3, true},
        {"who got the player's emoji", white, TaskCounter + "/C/j/c31", {{"i", 1}}, true},
        {"gifts without a number", white, TaskCounter + "/G/j/c3", {{"i", "much"}}},
    };
    call(white, "giftCoinsDeduction", {{"giftId", "c3"}, {"no", 1}}); // pays one gift
    auto record = [&] { return serverValue("default/A/" + black.matchId); };
    for (auto& [what, writer, path, value, isAllowed] : cases) {
        SCOPED_TRACE(string(what) + ", at " + path + ": " + value.dump());
        auto before = record();
        EXPECT_EQ(writeInMatch(writer, path, value), isAllowed);
        if (!isAllowed) {
            EXPECT_EQ(record(), before);
        }
    }

    // The server's own data is in "own", so players can't read this or the whole record.
    for (auto* secret : {"own", "own/players", ""}) {
        Game::In in(*white.game);
        Replies<Snapshot> answer;
        cloud().session.request({{"op", "get"}, {"at", matchPath(white, secret)}}, Session::Kind::Read,
                                Reply<Snapshot>(answer));
        EXPECT_FALSE(waitForReply(answer).ok()) << secret;
    }

    // If one value is invalid, the whole request fails. So a player could undo a bad shot by adding an
    // invalid value to its request. A shot must be the only value there.
    {
        Game::In in(*white.game);
        Replies<bool> isAccepted;
        matchNode(white).update(
            {{Shot, validShot}, {Report, shotIsOver(0)}, {"sp" /* an aim */, {{"p", 0}, {"c", 1}}}},
            isAccepted);
        EXPECT_FALSE(waitForReply(isAccepted));
        EXPECT_EQ(currentTurn(black).turnNumber, 0);
    }

    setServerValue(matchPath(black, "T/t"), utc + 2000);
    EXPECT_FALSE(writeInMatch(white, Shot, validShot)) << "the turn begins in 2 seconds";
    EXPECT_TRUE(sendShot(white, 0, shot));
    EXPECT_FALSE(sendShot(white, 0, findShot(rules, start, white))) << "only the first shot counts";

    auto verdict = *Referee::judge(rules, start, shot);
    EXPECT_TRUE(sendBoard(black, 0, verdict.board, black.seat));
    EXPECT_EQ(currentTurn(black).turnNumber, 0) << "only the shooter's report ends the turn";
    EXPECT_TRUE(writeInMatch(white, Report, falseBoard));
    EXPECT_EQ(currentTurn(black).turnNumber, 1);
    EXPECT_EQ(currentTurn(black).tokens, verdict.board.tokens) << "the server computes the board itself";
    EXPECT_EQ(matchState(black), MatchIsRunning);
}

// If a player leaves before the match begins, the server searches for another opponent.
TEST_F(MatchServerTest, PlayerWhoNeverJoinsDoesNotKeepOthersWaiting) {
    auto decline = [&](Player& player) {
        Game::In in(*player.game);
        deletePsNode(); // the record that names the player's match
        wait(0.5);
    };
    for (bool wantsAnotherMatch : {false, true}) {
        auto players = playersInNewMatch();
        auto &willing = players[0], &unwilling = players[1];
        join(willing);
        wantsAnotherMatch ? void(search(unwilling, {.bet = ClassicBet})) : decline(unwilling);
        EXPECT_FALSE(status(unwilling).hasMatch());
        EXPECT_EQ(matchState(willing), MatchIsCalledOff);
        auto next = newPlayer();
        search(next);
        EXPECT_EQ(status(willing).matchId, status(next).matchId)
            << "the search goes on without another request";
    }

    // During a match, a player can't search for another one. They must leave the match first.
    auto players = playersInStartedMatch();
    auto &black = players[0], &white = players[1];
    decline(white);
    EXPECT_TRUE(hasFailed(search(white, {.seats = 4, .bet = ClassicBet})));
    EXPECT_EQ(status(white).matchId, white.matchId) << "a running match can't be declined, only left";
    EXPECT_EQ(matchState(black), MatchIsRunning);
    EXPECT_TRUE(leaveMatch(white));
    EXPECT_FALSE(status(white).hasMatch());
    EXPECT_EQ(search(white, {.seats = 4, .bet = ClassicBet}), SearchHasBegun);
}

TEST_F(MatchServerTest, TooStrongShotIsReducedToTheMaximum) {
    auto players = playersInStartedMatch();
    auto &black = players[0], &white = players[1];
    auto rules = rulesOf(2);
    auto strongest = findShot(rules, currentTurn(black), white);
    strongest.thrust = Referee::mostThrust({});
    auto board = Referee::judge(rules, currentTurn(black), strongest)->board;

    auto tooStrong = strongest;
    tooStrong.thrust *= 1.2f;
    EXPECT_TRUE(sendShot(white, 0, tooStrong));
    EXPECT_EQ(serverValue(matchPath(white, "Z/t")).get<float>(), strongest.thrust)
        << "so the others see the same shot";
    wait(10); // until the tokens are at rest
    EXPECT_EQ(currentTurn(black).tokens, board.tokens);
}

// Both devices read the properties of the strikers from the match record, so that they compute the same shot.
TEST_F(MatchServerTest, AMatchKeepsTheStrikersThatItBeganWith) {
    const StrikerAttributes usual{.id = 73,
                                  .mass = 3.5f,
                                  .forceFactor = 275,
                                  .friction = 0.02f,
                                  .bounciness = 0.97f,
                                  .turnSeconds = 30},
        heavy{
            .id = 10, .mass = 6, .forceFactor = 300, .friction = 0.1f, .bounciness = 0.5f, .turnSeconds = 20};
    data->configured->strikers = {usual, heavy};
    std::vector<Player> players{newPlayer(), newPlayer()};
    for (auto& one : players)
        server->change([&](Change& change) {
            OwnedAssets::grant(change, one.uid, heavy.id);
            OwnedAssets::equip(change, one.uid, heavy.id);
        });
    for (auto& one : players) search(one);
    for (auto& one : players) takeSeat(one);
    for (auto& one : players) join(one);
    std::ranges::sort(players, {}, &Player::seat);
    auto &black = players[0], &white = players[1];

    // The heavy striker disappears from the catalogue, but not from the match.
    data->configured->strikers = {usual};
    auto users = read<Users_Node>(matchPath(black, "O/U"));
    EXPECT_EQ(recordText(users.striker2), recordText(std::optional(heavy)));

    auto rules = rulesOf(2);
    auto start = currentTurn(black);
    auto shot = findShot(rules, start, white);
    auto boardAfterUsual = Referee::judge(rules, start, shot)->board;
    shot.striker = heavy;
    auto boardAfterHeavy = Referee::judge(rules, start, shot)->board;
    ASSERT_NE(boardAfterHeavy.tokens, boardAfterUsual.tokens);
    EXPECT_TRUE(sendShot(white, 0, shot));
    wait(10); // until the tokens are at rest
    EXPECT_EQ(currentTurn(black).tokens, boardAfterHeavy.tokens);

    // Black, too, has only the 20 seconds of the heavy striker. The server waits 5 more for a late shot.
    waitInTurn(black, heavy.turnSeconds - 1);
    EXPECT_EQ(currentTurn(black).turnNumber, 1);
    wait(8);
    EXPECT_EQ(currentTurn(black).turnNumber, 2) << "the time for the turn is over";
}

TEST_F(MatchServerTest, SilentPlayersDoNotStopAMatch) {
    auto invited = playersInNewMatch();
    auto &willing = invited[0], &silent = invited[1];
    join(willing);
    wait(JoinSeconds - 1);
    EXPECT_EQ(matchState(willing), MatchIsWaiting);
    wait(2);
    EXPECT_EQ(matchState(willing), MatchIsCalledOff);
    EXPECT_TRUE(announcedMatch(silent).is_null());
    willing.game->app.reset(); // otherwise this player would be found for the next match
    wait(SearchSeconds + 1);

    // Nobody shoots, so the server ends white's turn 5 seconds after its time is up.
    auto players = playersInStartedMatch();
    auto &black = players[0], &white = players[1];
    wait(TurnSeconds + 4);
    EXPECT_EQ(currentTurn(black).shooter, white.seat);
    wait(2);
    EXPECT_EQ(currentTurn(black).shooter, black.seat);
    EXPECT_EQ(currentTurn(black).streak2, "0:1:0") << "white's streak: length 0, a lost turn, no queen";
    EXPECT_EQ(missedTurns(white), 1);

    // The opponent's device can report a missed turn before the server ends the turn.
    wait(TurnSeconds);
    EXPECT_FALSE(reportTimeIsUp(white, black, 1)) << "a shot may still arrive";
    wait(2);
    EXPECT_TRUE(reportTimeIsUp(white, black, 1));
    EXPECT_TRUE(reportTimeIsUp(white, black, 1)) << "a second report is ignored";
    EXPECT_EQ(currentTurn(black).turnNumber, 2);
    wait(TurnSeconds + 2);
    EXPECT_TRUE(writeInMatch(black, "T", olderTimeIsUp(white, 2))) << "the report of an older game";
    EXPECT_EQ(currentTurn(black).turnNumber, 3);
    EXPECT_EQ(currentTurn(black).shooter, black.seat);

    // A shot at the last moment counts, even if the time ends while the pieces still move. It must also count
    // if the shooter's device and the server are killed meanwhile.
    auto before = currentTurn(black);
    auto shot = findShot(rulesOf(2), before, black);
    waitInTurn(black, TurnSeconds - 0.3);
    EXPECT_TRUE(sendShot(black, before.turnNumber, shot));
    EXPECT_FALSE(reportTimeIsUp(black, black, before.turnNumber)) << "the player has shot in time";
    wait(2);
    EXPECT_FALSE(reportTimeIsUp(white, black, before.turnNumber));
    black.game->app.reset();
    server.reset();
    wait(5);
    server = makeServer(std::make_unique<MemoryStorage>(database));
    wait(2);
    EXPECT_EQ(currentTurn(black).turnNumber, before.turnNumber + 1);
    EXPECT_EQ(currentTurn(black).tokens, Referee::judge(rulesOf(2), before, shot)->board.tokens);
    EXPECT_EQ(missedTurns(black), 0) << "only turns missed in a row count";

    // White misses a third turn in a row, and loses the match. This takes less than 400 seconds.
    wait(400);
    EXPECT_EQ(missedTurns(white), 3);
    auto result = resultOf(black);
    EXPECT_EQ(result.opponentLeft, 1) << "missing too many turns counts as leaving";
    EXPECT_EQ(coins(black) + coins(white), 2 * (StartCoins - SmallFee) + prizeFor(SmallFee));
    EXPECT_TRUE(hasResultToSee(black));
    EXPECT_EQ(status(black).result.value().winner, result.winner_id);
    EXPECT_TRUE(hasResultToSee(white)) << "the player's game may have ended at that moment";
    wait(600);
    EXPECT_TRUE(serverValue("default/A/" + black.matchId).is_null()) << "deleted ten minutes after the end";
}

// The server's clock was an hour ahead. The operator has reset the server's time, and made the deadlines of
// all matches due, as in docs/server.md.
TEST_F(MatchServerTest, ShotFromBeforeAClockResetDoesNotDelayTheNextTurn) {
    auto players = playersInStartedMatch();
    auto& white = players[1];
    auto before = currentTurn(white);
    EXPECT_TRUE(sendShot(white, before.turnNumber, findShot(rulesOf(2), before, white)));
    server->change([&](Change& change) {
        Match match(change, Match::nodeOf(white.matchId));
        match.data.shot->restsAt += Span::Hour;
        match.save();
        change.setDeadline(match.node, 1);
    });
    wait(1);
    EXPECT_EQ(currentTurn(white).turnNumber, before.turnNumber + 1);
    EXPECT_LE(currentTurn(white).startTime, utc);
}

// A damaged record must not keep its players in a match that never ends.
TEST_F(MatchServerTest, UnreadableMatchIsLoggedAndDeleted) {
    auto players = playersInStartedMatch();
    auto path = "default/A/" + players[0].matchId;
    setServerValue(path + "/own", "damaged");
    constexpr int UntilTurnIsSkipped = 40;
    wait(UntilTurnIsSkipped);
    EXPECT_EQ(serverValue(path), nullptr);
    EXPECT_THAT(serverLog, testing::Contains(testing::HasSubstr(path)));
    for (auto& player : players) EXPECT_EQ(search(player)["s"], true) << "the player can search again";
}

// The players "i" and "k" are partners, and so are "j" and "l". They shoot in the order j, k, l, i.
TEST_F(MatchServerTest, OthersContinueWhenAPlayerLeaves) {
    auto all = playersInStartedMatch({.seats = 4, .bet = ClassicBet});
    auto &i = all[0], &j = all[1], &k = all[2], &l = all[3];
    EXPECT_TRUE(leaveMatch(j));
    EXPECT_EQ(currentTurn(i).shooter, k.seat) << "at once, because it was the turn of the player who left";
    EXPECT_TRUE(announcedMatch(j).is_null());

    // The last shot of a player who leaves still counts. If this shot wins another turn, the turn is skipped.
    auto rules = rulesOf(4);
    auto before = currentTurn(i);
    Referee::Shot shot;
    std::optional<Referee::Verdict> verdict;
    do verdict = Referee::judge(rules, before, shot = findShot(rules, before, k));
    while (verdict->nextSeat != shot.seat);
    EXPECT_TRUE(sendShot(k, before.turnNumber, shot));
    EXPECT_TRUE(leaveMatch(k));
    wait(12); // until the tokens are at rest
    EXPECT_EQ(currentTurn(i).tokens, Referee::skipTurn(rules, verdict->board)->tokens);
    EXPECT_EQ(currentTurn(i).shooter, l.seat);
    EXPECT_EQ(currentTurn(i).timeRanOut, "0") << "otherwise the devices wouldn't wait for the shot's end";

    // Only the players who are left get turns.
    for (auto* next : {&i, &l}) {
        wait(TurnSeconds + 6);
        EXPECT_EQ(currentTurn(i).shooter, next->seat);
    }

    // Player j already has another match when i leaves, too. So l wins the old match.
    auto another = newPlayer();
    search(j);
    search(another);
    EXPECT_FALSE(status(j).matchId.empty());
    auto newMatch = announcedMatch(j);
    EXPECT_TRUE(leaveMatch(i));
    EXPECT_EQ(announcedMatch(j), newMatch) << "the old match must not change the player's new one";
    EXPECT_FALSE(currentTurn(l).hasShooter());
    EXPECT_EQ(serverValue(matchPath(l, "O/W/w1")), l.seat) << "the winner";
    EXPECT_EQ(coins(l), StartCoins - ClassicFee + prizeFor(ClassicFee));
    for (auto* loser : {&i, &j, &k}) EXPECT_EQ(coins(*loser), StartCoins - ClassicFee);
}

TEST_F(MatchServerTest, SearchFindsTheLongestWaitForTheSameKindOfMatch) {
    using enum GameModeEnum;
    auto first = newPlayer(), second = newPlayer(), other = newPlayer(), last = newPlayer();
    search(first);
    search(first);
    search(other, {.variant = FREESTYLE});
    EXPECT_TRUE(status(first).matchId.empty()) << "players can't be their own opponents";
    search(second, {.seats = 4});
    search(second, {.bet = ClassicBet});
    search(last);
    EXPECT_EQ(status(last).matchId, status(first).matchId) << "both want a classic match for the small bet";
    EXPECT_EQ(status(last).opponentOrPartner.value().name,
              serverValue("default/E/" + first.uid + "/n").get<std::string>())
        << "the name comes from the account, not from the request";
    EXPECT_EQ(status(last).opponentOrPartner->level, 1) << "the request says 99";
    takeSeat(first);

    // The search must skip players who have returned to the home screen (`other`), and players who have
    // waited too long (`late`).
    setPresence(other, AtHome);
    auto late = newPlayer();
    search(late, {.variant = FREESTYLE});
    wait(SearchSeconds + 1);
    search(last, {.variant = FREESTYLE});
    search(second, {.bet = ClassicBet});
    for (auto* one : {&second, &late, &last})
        EXPECT_EQ(status(*one).matchId, "") << "nobody who still waits wants the same match";
    EXPECT_EQ(matchState(first), MatchIsCalledOff) << "neither `first` nor `last` has joined it";
    search(first, {.variant = FREESTYLE});
    EXPECT_EQ(status(first).matchId, status(last).matchId) << "both want freestyle now";

    // Players who can't pay the fee, and a room that is closed.
    setCoins(late, SmallFee - 1);
    EXPECT_EQ(search(late), TooFewCoins);
    constexpr int GoldBet = 12;
    EXPECT_EQ(search(second, {.bet = SmallBet, .isGold = true}), GoldIsClosed)
        << "the gold room has another bet";
    EXPECT_EQ(search(second, {.bet = GoldBet, .isGold = true}), GoldIsClosed) << "the test runs at midnight";

    data->configured->goldCnf.goldStartNew = "00:01:30"; // so the room is open now
    for (auto* one : {&late, &second}) setCoins(*one, 100'000);
    search(late, {.bet = GoldBet, .isGold = true});
    search(second, {.bet = GoldBet});
    EXPECT_TRUE(status(second).matchId.empty()) << "a search for the gold room finds no ordinary match";
    search(second, {.bet = GoldBet, .isGold = true});
    EXPECT_EQ(status(second).gameType, int(GameTypeEnum::GOLD));

    data->configured->freestyleCnf.Live = false; // no longer open all day
    EXPECT_EQ(search(first, {.variant = FREESTYLE}), VariantIsClosed)
        << "freestyle isn't open before half past eleven";
}

// A player who has waited in vain for an opponent isn't matched with this opponent again for a while.
// Otherwise, a single game that searches and never joins could block all other players at a quiet hour.
TEST_F(MatchServerTest, PlayerWhoOftenFailsToJoinIsNotFoundForAWhile) {
    auto another = newPlayer(), honest = newPlayer(), silent = newPlayer(), other = newPlayer();
    auto waitInVainForSilent = [&](Player& victim) {
        search(victim);
        search(silent);
        takeSeat(victim);
        EXPECT_EQ(status(silent).matchId, victim.matchId);
        join(victim);
        wait(JoinSeconds + 1);
        EXPECT_EQ(matchState(victim), MatchIsCalledOff);
    };
    waitInVainForSilent(another);
    another.game->app.reset(); // otherwise this player would be found next, instead of `silent`
    wait(SearchSeconds + 1);
    waitInVainForSilent(honest);

    search(silent);
    search(honest);
    EXPECT_TRUE(status(honest).matchId.empty()) << "only `silent` is searching, too";
    search(other);
    EXPECT_EQ(status(honest).matchId, status(other).matchId);
    EXPECT_TRUE(status(silent).matchId.empty());

    auto late = newPlayer();
    search(late);
    EXPECT_EQ(status(silent).matchId, status(late).matchId);
    EXPECT_FALSE(status(silent).matchId.empty()) << "`late` hasn't waited in vain for `silent`";
}

// If an opponent never joined, the search avoids all players at that opponent's address. It still finds them
// if nobody else is searching.
TEST_F(MatchServerTest, SearchAvoidsAnAddressThatLetThePlayerDown) {
    auto silent = newPlayer(), sibling = newPlayer(), first = newPlayer(), second = newPlayer(),
         other = newPlayer();
    const char *home = "192.0.2.1", *elsewhere = "192.0.2.2"; // `silent` and `sibling` live at `home`
    auto searchFrom = [&](const char* address, Player& player) {
        server->change([&](Change& change) {
            Search::begin(change, {.seats = 2, .betId = SmallBet}, {{.uid = player.uid, .address = address}});
        });
    };
    auto waitInVainForSilent = [&](Player& victim) {
        searchFrom(home, silent);
        searchFrom(elsewhere, victim);
        takeSeat(victim);
        join(victim);
        searchFrom(home, sibling);
        wait(JoinSeconds + 1);
        EXPECT_EQ(status(victim).matchId, "") << "the sibling is at the same address";
    };
    waitInVainForSilent(first);
    searchFrom("192.0.2.3", other);
    EXPECT_EQ(status(first).matchId, status(other).matchId)
        << "the player has kept their place in the search";
    EXPECT_EQ(status(sibling).matchId, "");

    server->change([&](Change& change) { Search::leave(change, sibling.uid); });
    waitInVainForSilent(second);
    searchFrom(home, sibling);
    EXPECT_EQ(status(second).matchId, "");
    constexpr double AvoidSeconds = 20;
    wait(AvoidSeconds);
    EXPECT_EQ(status(second).matchId, status(sibling).matchId) << "there was no other opponent";
    EXPECT_NE(status(second).matchId, "");
}

TEST_F(MatchServerTest, AutomaticPlayersJoinPlayersWhoFindNoOpponent) {
    auto automatic = newPlayer(), another = newPlayer(), person = newPlayer(), friendly = newPlayer();
    for (auto* one : {&automatic, &another})
        server->change([&](Change& change) { Accounts::makeAutomatic(change, one->uid); });
    auto incompleteMatches = [&] {
        std::vector<Search::IncompleteMatch> all;
        server->change([&](Change& change) { all = Search::incompleteMatches(change); });
        return all;
    };
    search(automatic);
    search(another);
    EXPECT_TRUE(status(another).matchId.empty()) << "automatic players don't play among themselves";
    EXPECT_TRUE(incompleteMatches().empty());

    search(person, {.seats = 4});
    wait(5);
    search(friendly, {.seats = 4});
    ASSERT_EQ(incompleteMatches().size(), 1u);
    EXPECT_NEAR(incompleteMatches()[0].waitedSeconds, 5, 1);
    EXPECT_EQ(incompleteMatches()[0].missingPlayers, 2);
    EXPECT_EQ(incompleteMatches()[0].kind.seats, 4);

    search(automatic, {.seats = 4});
    EXPECT_EQ(incompleteMatches()[0].missingPlayers, 2) << "an automatic player who searches isn't counted";
    search(another, {.seats = 4});
    for (auto* one : {&another, &person}) takeSeat(*one);
    EXPECT_EQ(another.matchId, person.matchId);
    EXPECT_TRUE(isMarkedAsAutomatic(another));
    EXPECT_FALSE(isMarkedAsAutomatic(person));
}

TEST_F(MatchServerTest, EmojisGiftsAndPowerAimsAreCharged) {
    constexpr int EmojiPrice = 300, ResultEmojiPrice = 3000, GiftPrice = 500; // in coins
    constexpr int GemEmojiPrice = 3;
    data->configured->resultEmoji["c2"] = {ResultEmojiPrice};
    auto players = playersInStartedMatch();
    auto& buyer = players[0];

    constexpr int InMatch = 0, OnResultScreen = 1;
    auto buyEmoji = [&](const char* id, int where, const std::string& match) {
        return call(buyer, "Emoji_sendFun", {{"t", "c"}, {"i", id}, {"go", where}, {"gameId", "1/" + match}});
    };
    EXPECT_TRUE(hasSucceeded(buyEmoji("c1", InMatch, buyer.matchId)));
    EXPECT_TRUE(hasSucceeded(buyEmoji("c2", OnResultScreen, buyer.matchId)));
    EXPECT_TRUE(hasSucceeded(buyEmoji("c4", InMatch, buyer.matchId))) << "the only emoji that costs gems";
    EXPECT_TRUE(hasFailed(buyEmoji("c9", InMatch, buyer.matchId))) << "there is no such emoji";
    EXPECT_TRUE(hasFailed(buyEmoji("c1", InMatch, "another"))) << "the player isn't in this match";
    int64_t coinsLeft = StartCoins - SmallFee - EmojiPrice - ResultEmojiPrice;
    int64_t gemsLeft = StartGems - GemEmojiPrice;
    EXPECT_EQ(coins(buyer), coinsLeft);
    EXPECT_EQ(gems(buyer), gemsLeft);

    auto buyGift = [&](int receivers) {
        return call(buyer, "giftCoinsDeduction", {{"giftId", "c3"}, {"no", receivers}});
    };
    EXPECT_TRUE(hasSucceeded(buyGift(1)));
    EXPECT_TRUE(hasFailed(buyGift(-9))) << "the player would get coins for it";
    EXPECT_EQ(coins(buyer), coinsLeft - GiftPrice);
    // The player hasn't sent the emoji and the gift. Perhaps the answers were lost, so they pay again.
    EXPECT_TRUE(hasSucceeded(buyEmoji("c1", InMatch, buyer.matchId)));
    EXPECT_TRUE(hasSucceeded(buyGift(1)));
    EXPECT_EQ(coins(buyer), coinsLeft - GiftPrice) << "the first payments are used";
    EXPECT_TRUE(hasSucceeded(buyGift(3)));
    EXPECT_EQ(coins(buyer), coinsLeft - 3 * GiftPrice) << "one of the three is already paid";

    // The player has one free power aim, which attempt 0 uses. In attempts 1 to 4, a power aim costs 2, 5, 10
    // and 20 gems, and later 70.
    setServerValue("default/Y/" + buyer.uid + "/m/pa", 1);
    auto usePowerAim = [&](int attempt) { return call(buyer, "PowerupUsed", {{"attempt", attempt}}); };
    for (int attempt : {0, 1, 2, 4}) EXPECT_TRUE(hasSucceeded(usePowerAim(attempt)));
    EXPECT_EQ(gems(buyer), gemsLeft - 2 - 5 - 20);
    EXPECT_TRUE(hasSucceeded(usePowerAim(99)));
    EXPECT_EQ(gems(buyer), 0) << "the price is 70, but the player pays only what they have";

    EXPECT_TRUE(hasSucceeded(call(buyer, "gameXpGiven", {{"c", true}, {"gameId", buyer.matchId}})))
        << "games still send this report, which the server ignores";
}

/// Players act at random, over bad connections to a server that is killed now and then.
TEST_F(MatchServerTest, TheSumOfAllCoinsIsWhatTheRulesSay) {
    networkFaults.delayRate = 0.2;
    networkFaults.duplicateRate = 0.1;
    wrapConnection = [&](auto connection) {
        return std::make_unique<BadConnection>(std::move(connection), networkFaults);
    };
    std::vector<Player> all;
    for (int i = 0; i < 7; ++i) all.push_back(newPlayer());
    auto seatsOf = [](const Json& match) { return int(match["own"]["players"].size()); };

    // Lets a player do what they can do now. Sometimes, they do something else.
    auto act = [&](Player& player) {
        Game::In in(*player.game);
        takeSeat(player);
        auto match = player.matchId.empty() ? Json() : serverValue("default/A/" + player.matchId);
        bool isMatchOfFour = !match.is_null() && seatsOf(match) == 4;
        int whim = random.range(0, 20);
        if (match.is_null() || whim == 0) { // searches, perhaps twice
            Json kind = {{"child", random.range(0, 3) ? 2 : 4}, {"betKey", SmallBet}, {"gm", 0}};
            for (int times = random.range(1, 3); times > 0; --times)
                cloud().call("MatchRequestFunctions-commandFunc4p", kind, {});
        } else if (whim == 1) { // leaves
            (matchNode(player) / Node::PLAYERS / Node::LEFT / player.seat).set(1);
        } else if (match[Node::STATE] == MatchIsWaiting) { // joins, or declines with the key "l"
            auto joined = match[Node::JOIN];
            joined[whim == 2 ? "l" : player.seat == "l" ? "m" : player.seat] = player.uid;
            (matchNode(player) / Node::JOIN).set(joined);
        } else if (match[Node::STATE] == MatchIsRunning &&
                   match[Node::TOKENS]["u"] == player.seat) { // shoots
            auto board = currentTurn(player);
            auto shot = findShot({.fourSeats = isMatchOfFour}, board, player);
            Json aim = {{"c", board.turnNumber},
                        {"p", shot.slider},
                        {"r", shot.yaw},
                        {"t", shot.thrust},
                        {"iF", true}};
            (matchNode(player) / Node::NEW_MOVE).set(aim);
            bool reportsTheEnd = whim < 18;
            if (reportsTheEnd)
                (matchNode(player) / Node::COMMAND_NODE)
                    .set({{"c", board.turnNumber}, {"ac", 0}, {"u", player.seat}});
        }
    };
    for (int round = 0; round < 480; ++round) {
        act(all[size_t(random.range(0, int(all.size())))]);
        wait(random.between(0, 1));
        if (random.range(0, 20) == 0) ++networkFaults.cuts;
        if (random.range(0, 40) == 0) {
            server.reset();
            server = makeServer(std::make_unique<MemoryStorage>(database));
        }
    }
    wait(300); // until all matches are over

    int64_t owned = 0;
    for (auto& one : all) owned += coins(one);
    int64_t expected = int64_t(all.size()) * StartCoins;
    int finishedMatches = 0;
    for (auto& [key, row] : database->rows) {
        if (!key.starts_with("default/A/") || row.text.empty()) continue;
        auto match = Json::parse(row.text);
        EXPECT_NE(match[Node::STATE], MatchIsWaiting);
        EXPECT_NE(match[Node::STATE], MatchIsRunning);
        if (match[Node::STATE] != MatchIsOver) continue;
        ++finishedMatches;
        for (int player = 0; player < seatsOf(match); ++player) {
            expected -= SmallFee;
            std::string seat = Match::keyOf(player), winner = match[Node::OTHERS][Node::WINNERS]["w1"];
            auto& seats = match[Node::PLAYERS];
            bool hasLeft = seats.contains(Node::LEFT) && seats[Node::LEFT].contains(seat);
            bool isOnWinningSide = (seat[0] - winner[0]) % 2 == 0;
            if (isOnWinningSide && !hasLeft) expected += prizeFor(SmallFee);
        }
    }
    EXPECT_GT(finishedMatches, 5);
    EXPECT_EQ(owned, expected);
}

} // namespace
