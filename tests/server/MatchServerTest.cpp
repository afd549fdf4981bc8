#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/OwnPresence.h"
#include "board/BoardSheet.h"
#include "duel/BadConnection.h"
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

using testing::ElementsAre;

namespace {

/// Plays matches by sending the requests that the players' apps would send.
struct MatchServerTest : Players {
    TokensFinalPosition turn(const Player& who) { return read<TokensFinalPosition>(at(who, "T")); }
    Player& shooter(std::vector<Player>& all) {
        auto u = turn(all[0]).shooter;
        return *std::ranges::find(all, u, &Player::key);
    }

    // --- Turns

    /// Tries up to 60 random shots, and returns the first that wins another turn or the match. If none does,
    /// returns any valid shot.
    Referee::Shot choose(const MatchState& rules, const TokensFinalPosition& board, int seat) {
        using namespace BoardSheet;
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
                Vec2 way = (PocketPositions[size_t(random.range(0, 4))] - place->position).unit();
                Vec2 aim =
                    place->position - way * (TokenRadius + StrikerRadius) - strikerPosition(seat, slider);
                if (dot(aim.unit(), way) > 0.5f) yaw = yawOf(aim.unit());
            }
            Referee::Shot shot{seat, slider, yaw, float(random.between(1500, 2600))};
            auto verdict = Referee::judge(rules, board, shot);
            if (verdict) chosen = shot;
            if (verdict && (verdict->nextSeat == seat || verdict->winnerSeat == seat)) break;
        }
        return *chosen;
    }
    /// Sends a shot, once the shot before is over. Returns whether the server accepts it.
    bool fire(Player& who, int counter, const Referee::Shot& shot) {
        utc = std::max<int64_t>(utc, turn(who).startTime);
        Json aim = {{"c", counter}, {"p", shot.slider}, {"r", shot.yaw}, {"t", shot.thrust}, {"s", 0.7}};
        if (data->matches->protocol == 0)
            return write(who, "sp", aim) &&
                   write(who, "M", {{"c", counter + 1}, {"u", who.key}, {"mi", "0"}});
        aim.update({{"u", who.key}, {"mi", "0"}, {"iF", true}});
        return write(who, "Z", aim);
    }
    /// Sends the board after a shot, as the shooter's device does. `nextSeat` is the player whose turn
    /// follows; empty if the match is over.
    bool send(Player& who, int counter, const TokensFinalPosition& board, const std::string& next) {
        auto record = recordJson(board);
        record["t"] = DatabaseReference::serverTime();
        record.erase("u");
        if (data->matches->protocol == 0) {
            record["c"] = counter + 1;
            if (!next.empty()) record["u"] = next;
            return write(who, "T", record);
        }
        record.update({{"ac", 0}, {"c", counter}, {"u", who.key}});
        if (!next.empty()) record["nu"] = next;
        return write(who, "R", record);
    }
    /// Plays one whole turn. Returns whether another turn follows.
    bool play(std::vector<Player>& all, const MatchState& rules) {
        auto before = turn(all[0]);
        auto& who = shooter(all);
        auto shot = choose(rules, before, Seats::getPlayerId(who.key, rules.fourSeats));
        auto verdict = Referee::judge(rules, before, shot);
        EXPECT_TRUE(verdict && fire(who, before.turnNumber, shot));
        auto next = Seats::getPlayerId_ToString(verdict->nextSeat, rules.fourSeats);
        EXPECT_TRUE(send(who, before.turnNumber, verdict->board, next));
        auto after = turn(all[0]);
        EXPECT_EQ(after.turnNumber, before.turnNumber + 1);
        EXPECT_EQ(after.shooter, next);
        EXPECT_EQ(after.tokens, verdict->board.tokens);
        EXPECT_GT(after.startTime, utc) << "the next turn must not begin before the shot is over";
        return after.hasShooter();
    }

    Random random{5};
    BadConnection::Faults weather;
};

/// Returns the rules of a match for 1,000 coins with two seats, or for 5,000 coins with four seats.
MatchState rulesOf(int seats, int variant) {
    return {.GameMode = GameModeEnum(variant),
            .fourSeats = seats == 4,
            .totalTokenForAPlayerInMultiplayer = seats == 4 ? 9 : 6};
}

TEST_F(MatchServerTest, CarriesAWholeMatchInEachVariantAndProtocol) {
    struct Case {
        int variant, seats, protocol = 1;
    };
    for (auto [variant, seats, protocol] :
         {Case{0, 2}, {1, 2}, {2, 2}, {0, 4}, {1, 4}, {2, 4}, {0, 2, 0}, {0, 4, 0}}) {
        SCOPED_TRACE(testing::Message() << variant << " with " << seats << ", protocol " << protocol);
        data->matches->protocol = protocol;
        auto all = playersInStartedMatch(seats, seats == 4 ? Classic : Small, variant);
        EXPECT_EQ(turn(all[0]).shooter, "j");
        while (play(all, rulesOf(seats, variant)))
            ;

        EXPECT_EQ(serverValue(at(all[0], "s")), 4);
        auto result = read<WinnerNode>(at(all[0], "O/W"));
        int64_t fee = seats == 4 ? 5000 : 1000;
        for (int i = 0; i < seats; ++i) {
            auto& one = all[size_t(i)];
            bool won = (one.key[0] - result.winner_id[0]) % 2 == 0;
            auto stats = read<MultiplayerStats_Node>("default/Y/" + one.uid + "/m");
            EXPECT_EQ(stats.totalCoins, 25000 - fee + (won ? fee * 18 / 10 : 0));
            EXPECT_EQ(stats.totalWon, won);
            EXPECT_EQ(stats.totalPlayed, 1);
            if (seats == 4 || won) {
                EXPECT_EQ(stats.xp, result.currentXP[seats == 4 ? size_t(i) : 0]);
            }
            EXPECT_EQ(status(one).matchState, 4) << "until the player's game has shown the result";
        }
    }
}

TEST_F(MatchServerTest, InvalidWritesAreRejected) {
    auto all = playersInStartedMatch();
    auto &i = all[0], &j = all[1], stranger = player();
    stranger.match = i.match;
    auto before = turn(i);
    auto shot = choose(rulesOf(2, 0), before, 2);
    auto aim = [&](const char* key, const Json& value) {
        Json move = {{"c", 0},        {"u", "j"},         {"p", shot.slider},
                     {"r", shot.yaw}, {"t", shot.thrust}, {"iF", true}};
        move[key] = value;
        return move;
    };
    auto won = recordJson(before);
    for (int token = 9; token < 18; ++token) won["f" + std::to_string(token)] = "-10,-10,-10";
    won.update({{"c", 0}, {"ac", 0}});
    Json skip = {{"u", "j"}, {"c", 0}, {"ac", 1}};

    struct Case {
        Player& who;
        const char* place;
        Json value;
        bool isAllowed = false;
    };
    const Case cases[] = {
        {i, "Z", aim("u", "i")}, // not this player's turn
        {stranger, "Z", aim("u", "j")},
        {j, "Z", aim("c", 1)},
        {j, "Z", aim("p", 1.5)},
        {j, "Z", aim("t", 100)},
        {j, "Z", aim("r", "nan")},
        {j, "Z", aim("r", 3.4e38)},
        {j, "Z/iF", true},
        {j, "M", {{"c", 1}, {"u", "j"}}},
        {j, "R", won},  // there was no shot
        {i, "R", skip}, // the time for the turn isn't over
        {stranger, "R", skip},
        {j, "T", {{"c", -2}, {"tc", 0}, {"u", "-"}, {"sk", "j"}}},
        {j, "P/T/i", 1},
        {j, "P/T/j", 0},
        {j, "P/i/c", 3},
        {j, "J", {{"i", j.uid}}},
        {j, "s", 4},
        {j, "u1", j.uid},
        {j, "O/W", {{"w1", "j"}, {"c1", 1000000}}},
        {j, "own/prize", 1000000},
        {j, "C/i", "14-1-i"},
        {j, "C/j", "hello"},
        {j, "C/j", "14-1-j", true},
        {j, "Gi/p1", "p2#0#c3"},
        {j, "Gi/p2", "p1#0#c3~", true}, // the player has paid for one gift
        {j, "PC/1i", {{"s", "j"}, {"m", "hello"}}},
        {j, "PC/1j", {{"s", "i"}, {"m", "hello"}}},
        {j, "PC/1j", {{"s", "j"}, {"m", std::string(5000, 'x')}}},
        {j, "PC/1j", {{"s", "j"}, {"m", "hello"}}, true},
        {i, "PC/1j", nullptr},
        {j, "Re/p1", 1},
        {j, "Re/p2", 1, true},
        {j, "DT/T/i", 3},
        {j, "DT/T/j", 3, true},
        {j, "DT/C/j/c31", {{"i", 1}}, true},
        {j, "DT/G/j/c3", {{"i", "much"}}},
    };
    call(j, "giftCoinsDeduction", {{"giftId", "c3"}, {"no", 1}});
    for (auto& [who, place, value, isAllowed] : cases) {
        SCOPED_TRACE(who.key + " writes " + place + ": " + value.dump());
        auto match = serverValue("default/A/" + i.match);
        EXPECT_EQ(write(who, place, value), isAllowed);
        if (!isAllowed) {
            EXPECT_EQ(serverValue("default/A/" + i.match), match);
        }
    }
    for (auto* closed : {"own", "own/players", ""}) {
        Game::In in(*j.game);
        Replies<Snapshot> seen;
        cloud().session.request({{"op", "get"}, {"at", at(j, closed)}}, Session::Kind::Read,
                                Reply<Snapshot>(seen));
        EXPECT_FALSE(waitForReply(seen).ok()) << closed;
    }

    {
        Game::In in(*j.game);
        Replies<bool> kept;
        node(j).update({{"Z", aim("u", "j")}, {"R", {{"c", 0}, {"ac", 0}}}, {"sp", {{"p", 0}, {"c", 1}}}},
                       kept);
        EXPECT_FALSE(waitForReply(kept)) << "otherwise players could take back a bad shot";
        EXPECT_EQ(turn(i).turnNumber, 0);
    }

    // The turn begins in 2 seconds.
    setServerValue(at(i, "T/t"), utc + 2000);
    EXPECT_FALSE(write(j, "Z", aim("u", "j"))) << "before the player's turn has begun";
    EXPECT_TRUE(fire(j, 0, shot));
    EXPECT_FALSE(fire(j, 0, choose(rulesOf(2, 0), before, 2))); // only the first shot counts
    auto verdict = *Referee::judge(rulesOf(2, 0), before, shot);
    EXPECT_TRUE(send(i, 0, verdict.board, "i"));
    EXPECT_EQ(turn(i).turnNumber, 0) << "only the shooter's device can send the board";
    // The server computes the board itself, and ignores the false board `won`.
    EXPECT_TRUE(write(j, "R", won));
    EXPECT_EQ(turn(i).turnNumber, 1);
    EXPECT_EQ(turn(i).tokens, verdict.board.tokens);
    EXPECT_EQ(serverValue(at(i, "s")), 2);
}

// If a player leaves before the match begins, the server searches for another opponent.
TEST_F(MatchServerTest, PlayerWhoNeverJoinsDoesNotKeepOthersWaiting) {
    auto forget = [&](Player& who) {
        Game::In in(*who.game);
        deletePsNode();
        wait(0.5);
    };
    for (bool wantsAnother : {false, true}) {
        auto waiting = match();
        join(waiting[0]);
        wantsAnother ? void(search(waiting[1], 2, Classic)) : forget(waiting[1]);
        EXPECT_FALSE(status(waiting[1]).hasMatch());
        EXPECT_EQ(serverValue(at(waiting[0], "s")), 5);
        auto next = player();
        search(next);
        EXPECT_EQ(status(waiting[0]).matchId, status(next).matchId)
            << "the search goes on without another request";
    }

    // A search during a match returns the player to this match, unless they have given it up.
    auto all = playersInStartedMatch();
    forget(all[1]);
    EXPECT_TRUE(search(all[1], 4, Classic).is_string());
    EXPECT_EQ(status(all[1]).matchId, all[1].match);
    EXPECT_EQ(serverValue(at(all[0], "s")), 2);
    EXPECT_TRUE(write(all[1], "P/T/j", 1));
    EXPECT_FALSE(status(all[1]).hasMatch());
    EXPECT_EQ(search(all[1], 4, Classic)["s"], true);
}

TEST_F(MatchServerTest, TooStrongShotIsReducedToTheMaximum) {
    auto all = playersInStartedMatch();
    auto shot = choose(rulesOf(2, 0), turn(all[0]), 2);
    shot.thrust = Referee::mostThrust({});
    auto board = Referee::judge(rulesOf(2, 0), turn(all[0]), shot)->board;
    auto stronger = shot;
    stronger.thrust *= 1.2f;
    EXPECT_TRUE(fire(all[1], 0, stronger));
    EXPECT_EQ(serverValue(at(all[1], "Z/t")).get<float>(), shot.thrust) << "so the others see the same shot";
    wait(10);
    EXPECT_EQ(turn(all[0]).tokens, board.tokens);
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
    std::vector<Player> all{player(), player()};
    for (auto& one : all)
        server->change([&](Change& change) {
            OwnedAssets::grant(change, one.uid, heavy.id);
            OwnedAssets::equip(change, one.uid, heavy.id);
        });
    for (auto& one : all) search(one);
    for (auto& one : all) takeSeat(one);
    for (auto& one : all) join(one);
    data->configured->strikers = {usual};
    std::ranges::sort(all, {}, &Player::key);
    auto users = read<Users_Node>(at(all[0], "O/U"));
    EXPECT_EQ(recordText(users.striker2), recordText(std::optional(heavy)));

    auto before = turn(all[0]);
    auto shot = choose(rulesOf(2, 0), before, 2);
    auto asUsual = Referee::judge(rulesOf(2, 0), before, shot)->board;
    shot.striker = heavy;
    auto board = Referee::judge(rulesOf(2, 0), before, shot)->board;
    ASSERT_NE(board.tokens, asUsual.tokens);
    EXPECT_TRUE(fire(all[1], 0, shot));
    wait(10);
    EXPECT_EQ(turn(all[0]).tokens, board.tokens);
    wait(double(turn(all[0]).startTime - utc) / 1000 + heavy.turnSeconds - 1);
    EXPECT_EQ(turn(all[0]).turnNumber, 1);
    wait(8);
    EXPECT_EQ(turn(all[0]).turnNumber, 2) << "the time for the turn is over";
}

TEST_F(MatchServerTest, SilentPlayersDoNotStopAMatch) {
    auto absent = match();
    join(absent[0]);
    wait(19);
    EXPECT_EQ(serverValue(at(absent[0], "s")), 1);
    wait(2);
    EXPECT_EQ(serverValue(at(absent[0], "s")), 5);
    EXPECT_TRUE(serverValue("lobby/S/" + absent[1].uid).is_null());
    absent[0].game->app.reset(); // otherwise this player would be found for the next match
    wait(41);

    auto all = playersInStartedMatch();
    wait(34);
    EXPECT_EQ(turn(all[0]).shooter, "j");
    wait(2);
    EXPECT_EQ(turn(all[0]).shooter, "i");
    EXPECT_EQ(turn(all[0]).streak2, "0:1:0");
    EXPECT_EQ(serverValue(at(all[0], "P/j/c")), 1);

    // The opponent's device can report a missed turn before the server ends the turn. Older games send
    // `olderSkip`.
    Json skip = {{"u", "i"}, {"c", 1}, {"ac", 1}},
         olderSkip = {{"sk", "j"}, {"u", "-"}, {"tc", 2}, {"c", -2}};
    wait(30);
    EXPECT_FALSE(write(all[1], "R", skip)) << "a shot may still arrive";
    wait(2);
    EXPECT_TRUE(write(all[1], "R", skip) && write(all[1], "R", skip));
    EXPECT_EQ(turn(all[0]).turnNumber, 2);
    wait(32);
    EXPECT_TRUE(write(all[0], "T", olderSkip));
    EXPECT_EQ(turn(all[0]).turnNumber, 3);
    EXPECT_EQ(turn(all[0]).shooter, "i");

    // A shot at the last moment counts, even if the time ends while the pieces still move. It must also count
    // if the shooter's device and the server are killed meanwhile.
    auto before = turn(all[0]);
    auto shot = choose(rulesOf(2, 0), before, 0);
    skip["c"] = before.turnNumber;
    wait(double(before.startTime - utc) / 1000 + 29.7);
    EXPECT_TRUE(fire(all[0], before.turnNumber, shot));
    EXPECT_FALSE(write(all[0], "R", skip));
    wait(2);
    EXPECT_FALSE(write(all[1], "R", skip));
    all[0].game->app.reset();
    server.reset();
    wait(5);
    server = makeServer(std::make_unique<MemoryStorage>(shelf));
    wait(2);
    EXPECT_EQ(turn(all[0]).turnNumber, before.turnNumber + 1);
    EXPECT_EQ(turn(all[0]).tokens, Referee::judge(rulesOf(2, 0), before, shot)->board.tokens);
    EXPECT_EQ(serverValue(at(all[0], "P/i/c")), 0) << "only turns missed in a row count";

    wait(400);
    EXPECT_EQ(serverValue(at(all[0], "P/j/c")), 3) << "this many missed turns end the match";
    auto result = read<WinnerNode>(at(all[0], "O/W"));
    EXPECT_EQ(result.opponentLeft, 1);
    EXPECT_EQ(coins(all[0]) + coins(all[1]), 2 * 24000 + 1800);
    auto away = status(all[0]);
    EXPECT_EQ(away.matchState, 4);
    EXPECT_EQ(away.result.value().winner, result.winner_id);
    EXPECT_EQ(status(all[1]).matchState, 4) << "the player's game may have ended at that moment";
    wait(600);
    EXPECT_TRUE(serverValue("default/A/" + all[0].match).is_null());
}

TEST_F(MatchServerTest, OthersContinueWhenAPlayerLeaves) {
    auto all = playersInStartedMatch(4, Classic);
    auto &i = all[0], &j = all[1], &k = all[2], &l = all[3];
    EXPECT_TRUE(write(j, "P/T/j", 1));
    EXPECT_EQ(turn(i).shooter, "k") << "at once, because it was the turn of the player who left";
    EXPECT_TRUE(serverValue("lobby/S/" + j.uid).is_null());

    // The last shot of a player who leaves still counts. If this shot wins another turn, the turn is skipped.
    auto rules = rulesOf(4, 0);
    auto before = turn(i);
    int seat = Seats::getPlayerId("k", true);
    Referee::Shot shot;
    std::optional<Referee::Verdict> verdict;
    do verdict = Referee::judge(rules, before, shot = choose(rules, before, seat));
    while (verdict->nextSeat != seat);
    EXPECT_TRUE(fire(k, before.turnNumber, shot));
    EXPECT_TRUE(write(k, "P/T/k", 1));
    wait(12);
    EXPECT_EQ(turn(i).tokens, Referee::skipTurn(rules, verdict->board)->tokens);
    EXPECT_EQ(turn(i).shooter, "l");
    EXPECT_EQ(turn(i).timeRanOut, "0") << "otherwise the devices would cancel the match";
    for (auto* next : {"i", "l"}) {
        wait(36);
        EXPECT_EQ(turn(i).shooter, next);
    }

    auto another = player();
    search(j);
    search(another);
    EXPECT_FALSE(status(j).matchId.empty());
    auto next = serverValue("lobby/S/" + j.uid);
    EXPECT_TRUE(write(i, "P/T/i", 1));
    EXPECT_EQ(serverValue("lobby/S/" + j.uid), next) << "the old match must not change the player's new one";
    EXPECT_FALSE(turn(l).hasShooter());
    EXPECT_EQ(serverValue(at(l, "O/W/w1")), "l");
    EXPECT_EQ(coins(l), 25000 - 5000 + 9000);
    for (auto* loser : {&i, &j, &k}) EXPECT_EQ(coins(*loser), 25000 - 5000);
}

TEST_F(MatchServerTest, SearchFindsTheLongestWaitForTheSameKindOfMatch) {
    auto first = player(), second = player(), other = player(), last = player();
    search(first);
    search(first);
    search(other, 2, Small, 1);
    EXPECT_TRUE(status(first).matchId.empty()) << "players can't be their own opponents";
    search(second, 4);
    search(second, 2, Classic);
    search(last, 2, Small);
    EXPECT_EQ(status(last).matchId, status(first).matchId);
    EXPECT_EQ(status(last).opponentOrPartner.value().name,
              serverValue("default/E/" + first.uid + "/n").get<std::string>())
        << "the name comes from the account, not from the request";
    EXPECT_EQ(status(last).opponentOrPartner->level, 1);

    takeSeat(first);

    // The search must skip players who have returned to the home screen (`otherColour`), and players who have
    // waited too long (`late`).
    {
        Game::In in(*other.game);
        ownPresence().Current_Presence(1);
    }
    auto late = player();
    search(late, 2, Small, 1);
    wait(41);
    search(last, 2, Small, 1);
    search(second, 2, Classic);
    EXPECT_TRUE(status(second).matchId.empty() && status(late).matchId.empty() &&
                status(last).matchId.empty());
    EXPECT_EQ(serverValue(at(first, "s")), 5) << "the opponent no longer waits";
    search(first, 2, Small, 1);
    EXPECT_EQ(status(first).matchId, status(last).matchId);

    setServerValue("default/Y/" + late.uid + "/m/c", 999);
    EXPECT_EQ(search(late).dump(), R"({"s":false,"e":107})");
    EXPECT_EQ(search(second, 2, Small, 0, true).dump(), R"({"s":false,"e":105})");
    EXPECT_EQ(search(second, 2, 12, 0, true).dump(), R"({"s":false,"e":105})")
        << "the gold room is closed at midnight";
    data->configured->goldCnf.goldStartNew = "00:01:30";
    setServerValue("default/Y/" + late.uid + "/m/c", 100000);
    setServerValue("default/Y/" + second.uid + "/m/c", 100000);
    search(late, 2, 12, 0, true);
    search(second, 2, 12);
    EXPECT_TRUE(status(second).matchId.empty()) << "a search for the gold room finds no ordinary match";
    search(second, 2, 12, 0, true);
    EXPECT_EQ(status(second).gameType, int(GameTypeEnum::GOLD));

    data->configured->freestyleCnf.Live = false;
    EXPECT_EQ(search(first, 2, Small, 1).dump(), R"({"s":false,"e":106})")
        << "freestyle isn't open before half past eleven";
}

// The search skips players who often fail to join their match. Otherwise, a single game that searches and
// never joins could block all other players at a quiet hour.
TEST_F(MatchServerTest, PlayerWhoOftenFailsToJoinIsNotFoundForAWhile) {
    auto another = player(), honest = player(), silent = player(), other = player();
    auto leavesAlone = [&](Player& honest) {
        search(honest);
        search(silent);
        takeSeat(honest);
        EXPECT_EQ(status(silent).matchId, honest.match);
        join(honest);
        wait(21);
        EXPECT_EQ(serverValue(at(honest, "s")), 5);
    };
    leavesAlone(another);
    another.game->app.reset();
    wait(41);
    leavesAlone(honest);
    search(silent);
    search(honest);
    EXPECT_TRUE(status(honest).matchId.empty());
    search(other);
    EXPECT_EQ(status(honest).matchId, status(other).matchId);
    EXPECT_TRUE(status(silent).matchId.empty());
    auto late = player();
    search(late);
    wait(11);
    EXPECT_EQ(status(silent).matchId, status(late).matchId);
    EXPECT_FALSE(status(silent).matchId.empty()) << "the player gets another chance";
}

// If an opponent never joined, the search avoids all players at that opponent's address. It still finds them
// if nobody else is searching.
TEST_F(MatchServerTest, SearchAvoidsAnAddressThatLetThePlayerDown) {
    auto silent = player(), sibling = player(), first = player(), second = player(), other = player();
    auto come = [&](Player& who, const char* address) {
        server->change([&](Change& change) {
            Search::begin(change, {.seats = 2, .betId = Small}, {{.uid = who.uid, .address = address}});
        });
    };
    auto isLetDown = [&](Player& honest) {
        come(silent, "192.0.2.1");
        come(honest, "192.0.2.2");
        takeSeat(honest);
        join(honest);
        come(sibling, "192.0.2.1");
        wait(21);
        EXPECT_EQ(status(honest).matchId, "");
    };
    isLetDown(first);
    come(other, "192.0.2.3");
    EXPECT_EQ(status(first).matchId, status(other).matchId)
        << "the player has kept their place in the search";
    EXPECT_EQ(status(sibling).matchId, "");

    server->change([&](Change& change) { Search::leave(change, sibling.uid); });
    isLetDown(second);
    come(sibling, "192.0.2.1");
    EXPECT_EQ(status(second).matchId, "");
    wait(20);
    EXPECT_EQ(status(second).matchId, status(sibling).matchId) << "there was no other opponent";
    EXPECT_NE(status(second).matchId, "");
}

TEST_F(MatchServerTest, AutomaticPlayersJoinPlayersWhoFindNoOpponent) {
    auto automatic = player(), another = player(), person = player(), friendly = player();
    for (auto* one : {&automatic, &another})
        server->change([&](Change& change) { Accounts::makeAutomatic(change, one->uid); });
    auto lonely = [&] {
        std::vector<Search::IncompleteMatch> all;
        server->change([&](Change& change) { all = Search::incompleteMatches(change); });
        return all;
    };
    search(automatic);
    search(another);
    EXPECT_TRUE(status(another).matchId.empty());
    EXPECT_TRUE(lonely().empty());

    search(person, 4);
    wait(5);
    search(friendly, 4);
    ASSERT_EQ(lonely().size(), 1u);
    EXPECT_NEAR(lonely()[0].waitedSeconds, 5, 1);
    EXPECT_EQ(lonely()[0].missingPlayers, 2);
    EXPECT_EQ(lonely()[0].kind.seats, 4);
    search(automatic, 4);
    EXPECT_EQ(lonely()[0].missingPlayers, 2) << "an automatic player who searches isn't counted";
    search(another, 4);
    takeSeat(another);
    EXPECT_EQ(another.match, status(person).matchId);
    EXPECT_EQ(serverValue(at(another, "P/" + another.key + "/s")), 2);
    EXPECT_EQ(serverValue(at(another, "P/" + status(person).ownSeat + "/s")), 1);
}

TEST_F(MatchServerTest, EmojisGiftsAndPowerAimsAreCharged) {
    data->configured->resultEmoji["c1"] = {3000};
    auto all = playersInStartedMatch();
    auto& buyer = all[0];
    auto gems = [&] { return serverValue("default/Y/" + buyer.uid + "/m/u").get<int>(); };
    auto emoji = [&](const char* id, int go, const std::string& match) {
        return call(buyer, "Emoji_sendFun", {{"t", "c"}, {"i", id}, {"go", go}, {"gameId", "1/" + match}});
    };
    EXPECT_EQ(emoji("c1", 0, buyer.match)["m"], 200);
    EXPECT_EQ(emoji("c1", 1, buyer.match)["m"], 200);
    EXPECT_EQ(emoji("c4", 0, buyer.match)["m"], 200);
    EXPECT_TRUE(emoji("c9", 0, buyer.match).is_string());
    EXPECT_TRUE(emoji("c1", 0, "another").is_string());
    EXPECT_EQ(coins(buyer), 24000 - 300 - 3000);
    EXPECT_EQ(gems(), 47);

    EXPECT_EQ(call(buyer, "giftCoinsDeduction", {{"giftId", "c3"}, {"no", 1}})["m"], 200);
    EXPECT_TRUE(call(buyer, "giftCoinsDeduction", {{"giftId", "c3"}, {"no", -9}}).is_string());
    EXPECT_EQ(coins(buyer), 24000 - 300 - 3000 - 500);

    setServerValue("default/Y/" + buyer.uid + "/m/pa", 1);
    for (int attempt : {0, 1, 2, 4}) EXPECT_EQ(call(buyer, "PowerupUsed", {{"attempt", attempt}})["m"], 200);
    EXPECT_EQ(gems(), 47 - 2 - 5 - 20);
    EXPECT_EQ(call(buyer, "PowerupUsed", {{"attempt", 99}})["m"], 200);
    EXPECT_EQ(gems(), 0) << "the price is 70, but the player pays only what they have";
    EXPECT_EQ(call(buyer, "gameXpGiven", {{"c", true}, {"gameId", buyer.match}})["m"], 200);
}

/// Players act at random, over bad connections to a server that is killed now and then.
TEST_F(MatchServerTest, TheSumOfAllCoinsIsWhatTheRulesSay) {
    weather.delayRate = 0.2;
    weather.duplicateRate = 0.1;
    wrapConnection = [&](auto connection) {
        return std::make_unique<BadConnection>(std::move(connection), weather);
    };
    std::vector<Player> all;
    for (int i = 0; i < 7; ++i) all.push_back(player());
    auto act = [&](Player& who) {
        Game::In in(*who.game);
        takeSeat(who);
        auto match = who.match.empty() ? Json() : serverValue("default/A/" + who.match);
        int seats = match.is_null() ? 2 : int(match["own"]["players"].size()), deed = random.range(0, 20);
        if (match.is_null() || deed == 0) {
            Json kind = {{"child", random.range(0, 3) ? 2 : 4}, {"betKey", Small}, {"gm", 0}};
            for (int times = random.range(1, 3); times > 0; --times)
                cloud().call("MatchRequestFunctions-commandFunc4p", kind, {});
        } else if (deed == 1) {
            (node(who) / "P" / "T" / who.key).set(1);
        } else if (match["s"] == 1) {
            auto map = match["J"];
            map[deed == 2 ? "l" : who.key == "l" ? "m" : who.key] = who.uid;
            (node(who) / "J").set(map);
        } else if (match["s"] == 2 && match["T"]["u"] == who.key) {
            auto board = turn(who);
            auto shot = choose({.fourSeats = seats == 4}, board, Seats::getPlayerId(who.key, seats == 4));
            Json aim = {{"c", board.turnNumber},
                        {"p", shot.slider},
                        {"r", shot.yaw},
                        {"t", shot.thrust},
                        {"iF", true}};
            (node(who) / "Z").set(aim);
            if (deed < 18) (node(who) / "R").set({{"c", board.turnNumber}, {"ac", 0}, {"u", who.key}});
        }
    };
    for (int round = 0; round < 480; ++round) {
        act(all[size_t(random.range(0, int(all.size())))]);
        wait(random.between(0, 1));
        if (random.range(0, 20) == 0) ++weather.cuts;
        if (random.range(0, 40) == 0) {
            server.reset();
            server = makeServer(std::make_unique<MemoryStorage>(shelf));
        }
    }
    wait(300);

    int64_t owned = 0, rules = int64_t(all.size()) * 25000;
    for (auto& one : all) owned += coins(one);
    int ends = 0;
    for (auto& [key, row] : shelf->rows) {
        if (!key.starts_with("default/A/") || row.text.empty()) continue;
        auto match = Json::parse(row.text);
        EXPECT_NE(match["s"], 1);
        EXPECT_NE(match["s"], 2);
        if (match["s"] != 4) continue;
        ++ends;
        int players = int(match["own"]["players"].size());
        rules -= players * 1000;
        for (int player = 0; player < players; ++player) {
            std::string key{"ijkl"[player]}, winner = match["O"]["W"]["w1"];
            bool isOut = match["P"].contains("T") && match["P"]["T"].contains(key);
            if ((key[0] - winner[0]) % 2 == 0 && !isOut) rules += 1800;
        }
    }
    EXPECT_GT(ends, 5);
    EXPECT_EQ(owned, rules);
}

} // namespace
