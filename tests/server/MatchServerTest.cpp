#include "match/board/BoardSheet.h"
#include "duel/BadLine.h"
#include "server/World.h"
#include "server/match/Referee.h"
#include "server/match/Search.h"
#include "server/records/Change.h"
#include "shared/Seats.h"
#include "shared/records/PlayerStatus.h"
#include "shared/records/WinnerNode.h"

using testing::ElementsAre;

namespace {

constexpr int Classic = 6, Small = 3; ///< bets: 5,000 coins and nine tokens, 1,000 and six

/// Matches played by requests, as games send them.
struct MatchServerTest : World {
    struct Player {
        Game* game;
        std::string uid, match, key;
    };

    Player player() {
        auto& game = guest();
        Game::In in(game);
        hub().Current_Presence(2);
        return {&game, game.uid()};
    }

    /// What an answer brings, once it is there.
    template <class T> T answered(const Heard<T>& heard) {
        for (int frames = 0; !heard.count() && frames < 100; ++frames) frame();
        return heard.last();
    }

    Json call(Player& who, const char* name, const Json& arguments) {
        Game::In in(*who.game);
        Heard<Snapshot> answer;
        cloud().call(name, arguments, answer);
        auto reply = answered(answer);
        return reply.ok() ? reply.value() : Json(reply.error());
    }
    Json search(Player& who, int seats = 2, int bet = Small, int variant = 0, bool gold = false) {
        return call(who, "MatchRequestFunctions-commandFunc4p",
                    {{"child", seats}, {"betKey", bet}, {"gm", variant}, {"goldMode", int(gold)},
                     {"name", "somebody else"}, {"level", 99}, {"v", 749}, {"chat", 1}, {"voice", 3}});
    }
    PlayerStatus status(const Player& who) { return read<PlayerStatus>("lobby/S/" + who.uid); }
    template <class R> R read(const std::string& place) {
        auto value = held(place);
        return value.is_null() ? R() : readRecord<R>(value).value();
    }

    static DatabaseReference node(const Player& who) { return cloud().database("default") / "A" / who.match; }
    std::string at(const Player& who, const std::string& under) {
        return "default/A/" + who.match + "/" + under;
    }
    /// Whether it was let.
    bool write(Player& who, const std::string& under, const Json& value) {
        Game::In in(*who.game);
        Heard<bool> kept;
        auto place = node(who);
        for (auto piece : std::views::split(under, '/')) place = place / std::string_view(piece.begin(), piece.end());
        place.set(value, kept);
        return answered(kept);
    }
    bool join(Player& who, const char* as = nullptr) {
        Game::In in(*who.game);
        Heard<bool> written;
        (node(who) / "J")
            .transaction(
                &cloud(),
                [&](Json& map) {
                    map[as ? as : who.key == "l" ? "m" : who.key] = who.uid;
                    return true;
                },
                [&](bool done, auto&) { written.all->push_back(done); });
        return answered(written);
    }

    /// Players at their seats, "i" first.
    std::vector<Player> match(int seats = 2, int bet = Small, int variant = 0) {
        std::vector<Player> all;
        for (int i = 0; i < seats; ++i) all.push_back(player());
        for (auto& one : all) EXPECT_EQ(search(one, seats, bet, variant)["s"], true);
        for (auto& one : all) takeSeat(one);
        std::ranges::sort(all, {}, &Player::key);
        return all;
    }
    void takeSeat(Player& who) {
        auto told = status(who);
        who.match = told.id;
        who.key = told.w;
    }
    std::vector<Player> running(int seats = 2, int bet = Small, int variant = 0) {
        auto all = match(seats, bet, variant);
        for (auto& one : all) EXPECT_TRUE(join(one));
        EXPECT_EQ(held(at(all[0], "s")), 2);
        return all;
    }
    TokensFinalPosition turn(const Player& who) { return read<TokensFinalPosition>(at(who, "T")); }
    Player& shooter(std::vector<Player>& all) {
        auto u = turn(all[0]).u;
        return *std::ranges::find(all, u, &Player::key);
    }

    // --- Turns

    /// Of a few shots at his tokens the first that does something; else any that can be shot.
    Referee::Shot choose(const MatchState& rules, const TokensFinalPosition& board, int seat) {
        using namespace BoardSheet;
        auto turn = TurnRecord::read(board, rules.fourSeats);
        std::optional<Referee::Shot> chosen;
        for (int tries = 0; tries < 60 || !chosen; ++tries) {
            float slider = float(chance.between(-SliderRange, SliderRange));
            float yaw = seatYaw(seat) + float(chance.between(-40, 40));
            int token = chance.range(0, Tokens::Count);
            auto& place = turn->tokens[size_t(token)];
            bool isWanted = rules.isFreeStyle() || Tokens::kindOf(token) != Tokens::other(rules.colourOf(seat));
            if (place->kind == TokenPlace::OnBoard && isWanted) {
                Vec2 way = (PocketSpots[size_t(chance.range(0, 4))] - place->spot).unit();
                Vec2 aim = place->spot - way * (TokenRadius + StrikerRadius) - strikerSpot(seat, slider);
                if (dot(aim.unit(), way) > 0.5f) yaw = yawOf(aim.unit());
            }
            Referee::Shot shot{seat, slider, yaw, float(chance.between(1500, 2600))};
            auto verdict = Referee::judge(rules, board, shot);
            if (verdict) chosen = shot;
            if (verdict && (verdict->next == seat || verdict->winner == seat)) break;
        }
        return *chosen;
    }
    bool fire(Player& who, int counter, const Referee::Shot& shot) {
        return write(who, "Z",
                     {{"c", counter}, {"u", who.key}, {"mi", "0"}, {"p", shot.slider}, {"r", shot.yaw},
                      {"t", shot.thrust}, {"s", 0.7}, {"iF", true}});
    }
    /// As the shooter's device sends it when all rests.
    bool send(Player& who, int counter, const Referee::Verdict& verdict, const std::string& next) {
        auto command = recordJson(verdict.board);
        command["ac"] = 0;
        command["c"] = counter;
        command["u"] = who.key;
        if (!next.empty()) command["nu"] = next;
        return write(who, "R", command);
    }
    /// The whole turn of whoever shoots. Says whether another one follows.
    bool play(std::vector<Player>& all, const MatchState& rules) {
        auto before = turn(all[0]);
        auto& who = shooter(all);
        auto shot = choose(rules, before, Seats::getPlayerId(who.key, rules.fourSeats));
        auto verdict = Referee::judge(rules, before, shot);
        EXPECT_TRUE(verdict && fire(who, before.c, shot));
        auto next = Seats::getPlayerId_ToString(verdict->next, rules.fourSeats);
        EXPECT_TRUE(send(who, before.c, *verdict, next));
        auto after = turn(all[0]);
        EXPECT_EQ(after.c, before.c + 1);
        EXPECT_EQ(after.u, next);
        EXPECT_EQ(after.f, verdict->board.f);
        EXPECT_GE(after.t, before.t);
        return after.hasShooter();
    }

    int64_t coins(const Player& who) { return held("default/Y/" + who.uid + "/m/c").get<int64_t>(); }
    Random chance{5};
};

TEST_F(MatchServerTest, CarriesAWholeMatchInEachVariant) {
    for (int variant : {0, 1, 2})
        for (int seats : {2, 4}) {
            SCOPED_TRACE(testing::Message() << "variant " << variant << ", seats " << seats);
            int bet = seats == 2 ? Small : Classic;
            auto all = running(seats, bet, variant);
            MatchState rules{.GameMode = GameModeEnum(variant),
                             .fourSeats = seats == 4,
                             .totalTokenForAPlayerInMultiplayer = bet == Small ? 6 : 9};
            int64_t fee = bet == Small ? 1000 : 5000, prize = fee * 18 / 10;
            for (auto& one : all) EXPECT_EQ(coins(one), 25000 - fee);
            EXPECT_EQ(turn(all[0]).u, "j");

            int turns = 0;
            while (play(all, rules) && ++turns < 200);
            EXPECT_EQ(held(at(all[0], "s")), 4);
            auto winner = read<WinnerNode>(at(all[0], "O/W"));
            EXPECT_EQ(winner.winAmount[0], prize);
            for (int i = 0; i < seats; ++i) {
                bool won = (all[size_t(i)].key[0] - winner.winner_id[0]) % 2 == 0;
                EXPECT_EQ(coins(all[size_t(i)]), 25000 - fee + (won ? prize : 0));
                EXPECT_TRUE(held("lobby/S/" + all[size_t(i)].uid).is_null());
            }
        }
}

} // namespace
