#pragma once

#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/OwnPresence.h"
#include "records/PlayerStatus.h"
#include "server/World.h"
#include "server/account/Accounts.h"
#include "server/match/Match.h"
#include "server/numbers/ConfiguredData.h"

/// Bets: 1,000 coins, six tokens; 5,000 coins, nine tokens; and the one of the city India, 2,500 coins.
constexpr int SmallBet = 3, ClassicBet = 6, India = 5;

/// The match that a player searches for.
struct WantedMatch {
    int seats = 2, bet = SmallBet;
    GameModeEnum variant = GameModeEnum::BW;
    bool isGold = false;
};

/// Fixture with players who send single requests to the server, instead of using the game's screens.
struct Players : World {
    /// What a new player has.
    static constexpr int64_t StartCoins = 25'000, StartGems = 50;
    /// Time zones that players send with their requests.
    static constexpr const char *UtcZone = "Africa/Abidjan", *Kolkata = "Asia/Kolkata";
    /// The states of a match in its record. A match is called off if a player doesn't join it in time.
    enum { MatchIsWaiting = 1, MatchIsRunning = 2, MatchIsOver = 4, MatchIsCalledOff = 5 };

    /// Makes matches with the bets `ClassicBet` and `SmallBet` available in all variants.
    Players() {
        auto& configured = *data->configured;
        for (auto* cities :
             {&configured.bet_city, &configured.bet_carrom2vs2, &configured.bet_freestyle,
              &configured.bet_freestyle2vs2, &configured.bet_discpool, &configured.bet_discpool2vs2})
            for (int bet : {ClassicBet, SmallBet}) (*cities)[std::to_string(bet)] = "nowhere";
    }

    struct Player {
        Game* game;
        std::string uid;
        std::string matchId, seat; ///< set by `takeSeat`. The seats are "i" to "l"
    };

    /// Creates a player with a running game.
    Player newPlayer() {
        auto& game = guest();
        Game::In in(game);
        ownPresence().Current_Presence(InAMatch);
        return {&game, game.uid()};
    }
    /// Creates an account without a game, at this IP address. Returns its user id.
    std::string newAccount(const std::string& address = "") {
        std::string uid;
        server->change([&](Change& change) { uid = Accounts::signInAsGuest(change, {{}, address}).uid; });
        return uid;
    }
    void setPresence(Player& player, int presence) {
        {
            Game::In in(*player.game);
            ownPresence().Current_Presence(presence);
        }
        wait(0.2);
    }
    void advanceClock(int64_t milliseconds) {
        utc += milliseconds;
        wait(0.2);
    }

    // --- Requests

    /// Runs frames until the answer has arrived, and returns it.
    template <class T> T waitForReply(const Replies<T>& replies) {
        for (int frames = 0; !replies.count() && frames < 100; ++frames) frame();
        return replies.last();
    }
    /// Calls a function of the server. Returns its answer, or a text with the error.
    Json call(Player& player, const char* function, const Json& arguments) {
        Game::In in(*player.game);
        Replies<Snapshot> replies;
        cloud().call(function, arguments, replies);
        auto reply = waitForReply(replies);
        return reply.ok() ? reply.value() : Json(reply.error());
    }
    /// Sends an HTTP request. Its `url` is only the path on the server.
    HttpResponse sendHttp(Player& player, HttpRequest request) {
        Game::In in(*player.game);
        Replies<HttpResponse> replies;
        request.url = "server:/" + request.url;
        cloud().send(request, replies);
        return waitForReply(replies);
    }

    // --- The server's records

    template <class R> R read(const std::string& path) {
        auto value = serverValue(path);
        return value.is_null() ? R() : readRecord<R>(value).value();
    }
    MultiplayerStats_Node stats(const Player& player) {
        return read<MultiplayerStats_Node>("default/Y/" + player.uid + "/m");
    }
    int64_t coins(const Player& player) { return coinsOnServer(player.uid); }
    int64_t gems(const Player& player) { return gemsOnServer(player.uid); }
    void setCoins(const Player& player, int64_t amount) { setCoinsOnServer(player.uid, amount); }
    void setGems(const Player& player, int64_t amount) { setGemsOnServer(player.uid, amount); }

    // --- Matches

    /// Searches for opponents. The request has a false name and level, which the server must ignore.
    Json search(Player& player, const WantedMatch& wanted = {}) {
        return call(player, "MatchRequestFunctions-commandFunc4p",
                    {{"child", wanted.seats},
                     {"betKey", wanted.bet},
                     {"gm", int(wanted.variant)},
                     {"goldMode", int(wanted.isGold)},
                     {"name", "somebody else"},
                     {"level", 99},
                     {"v", 749},
                     {"chat", 1},
                     {"voice", 3}});
    }
    /// Returns the server's record of the match that the player is in.
    PlayerStatus status(const Player& player) { return read<PlayerStatus>("lobby/S/" + player.uid); }
    /// Stores which match and seat the server has found for the player.
    void takeSeat(Player& player) {
        auto found = status(player);
        player.matchId = found.matchId;
        player.seat = found.ownSeat;
    }
    bool join(Player& player) {
        Game::In in(*player.game);
        Replies<bool> isAccepted;
        (matchNode(player) / "J")
            .transaction(
                &cloud(),
                [&](Json& joined) {
                    joined[player.seat == "l" ? "m" : player.seat] = player.uid; // "l" would decline
                    return true;
                },
                [&](bool done, auto&) { isAccepted.all->push_back(done); });
        return waitForReply(isAccepted);
    }
    /// The player gives up. Returns whether the server accepts it.
    bool leaveMatch(Player& player) { return writeInMatch(player, "P/T/" + player.seat, 1); }

    /// Returns new players who have seats in the same match, sorted by seat: "i" is first.
    std::vector<Player> playersInNewMatch(const WantedMatch& wanted = {}) {
        std::vector<Player> players;
        for (int i = 0; i < wanted.seats; ++i) players.push_back(newPlayer());
        for (auto& player : players) EXPECT_EQ(search(player, wanted)["s"], true);
        for (auto& player : players) takeSeat(player);
        std::ranges::sort(players, {}, &Player::seat);
        return players;
    }
    std::vector<Player> playersInStartedMatch(const WantedMatch& wanted = {}) {
        auto players = playersInNewMatch(wanted);
        for (auto& player : players) EXPECT_TRUE(join(player));
        EXPECT_EQ(matchState(players[0]), MatchIsRunning);
        return players;
    }

    static DatabaseReference matchNode(const Player& player) {
        return cloud().database("default") / "A" / player.matchId;
    }
    std::string matchPath(const Player& player, const std::string& under) {
        return "default/A/" + player.matchId + "/" + under;
    }
    /// Returns the state of the player's match, such as `MatchIsOver`.
    int matchState(const Player& player) { return serverValue(matchPath(player, "s")).get<int>(); }
    /// Writes a value of the player's match. Returns whether the server accepts it.
    bool writeInMatch(Player& player, const std::string& under, const Json& value) {
        Game::In in(*player.game);
        Replies<bool> isAccepted;
        auto node = matchNode(player);
        for (auto piece : std::views::split(under, '/'))
            node = node / std::string_view(piece.begin(), piece.end());
        node.set(value, isAccepted);
        return waitForReply(isAccepted);
    }
    /// Records three shots for each player. After too few shots, a match brings only coins, and no chests.
    void recordEnoughShots(const Player& player) {
        server->change([&](Change& change) {
            Match match(change, Match::nodeOf(player.matchId));
            for (auto& one : match.data.players) one.shots = 3;
            match.save();
        });
    }
};
