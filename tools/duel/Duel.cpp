#include "duel/Duel.h"

#include "match/GameManager.h"
#include "online/link/RealTimeMultiplayer.h"
#include "platform/Json.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/ServerData.h"
#include "shared/CommonUtill.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"

namespace {

constexpr double LongestMatch = 3 * 3600;

struct DuelConnector : Object, ServerConnector {
    explicit DuelConnector(std::function<std::unique_ptr<Connection>(int shard)> dialServer)
        : dialServer(std::move(dialServer)) {
        provide<ServerConnector>(*this);
    }
    std::string address() const override { return "duel"; }
    std::unique_ptr<Connection> openConnection() override { return dialServer(shard); }
    const std::function<std::unique_ptr<Connection>(int shard)> dialServer;
};

/// Returns the positions of all tokens and the scores as text. It must be equal on all devices.
std::string boardText(GameManager& match) {
    std::string text;
    for (auto& coin : match.board.coins) {
        if (coin.isCoinActive())
            text += std::to_string(coin.position().x) + "," + std::to_string(coin.position().z);
        text += ";";
    }
    for (int seat = 0; seat < 4; ++seat) text += std::to_string(match.scores.getPlayerScore(seat)) + " ";
    return text;
}

} // namespace

Duel::Duel(Options chosen, std::shared_ptr<ServerData> numbers)
    : servers(numbers, chosen.servers, chosen.seed), options(std::move(chosen)), data(std::move(numbers)) {
    servers.killEvery(options.killSeconds);
    faults.random = Random(options.seed);
    faults.delayRate = options.delayRate;
    faults.duplicateRate = options.duplicateRate;
    for (int i = 0; i < options.wantedMatch.seats; ++i) {
        constexpr uint64_t MostPlayers = 8; // so that all players of all matches have different seeds
        auto secret = std::string(40, char('a' + i)), name = "Player" + std::to_string(i);
        auto avatar = std::to_string(i + 1);
        players.emplace_back(
            App::Options{.assets = "assets",
                         .seed = options.seed * MostPlayers + uint64_t(i),
                         .utc = utc,
                         .log = [](auto) {}},
            AutomaticPlayer::Character{secret, name, "IN", avatar, options.tier}, options.wantedMatch,
            [this](App& app) { app.make<DuelConnector>([this](int shard) { return dial(shard); }); });
    }
}

Duel::~Duel() = default;

std::unique_ptr<Connection> Duel::dial(int shard) {
    auto connection = servers.dial(shard);
    bool hasFaults = options.delayRate || options.duplicateRate || options.cutSeconds;
    if (!hasFaults) return connection;
    return std::make_unique<BadConnection>(std::move(connection), faults);
}

void Duel::runFrame() {
    utc += int64_t(options.frameSeconds * 1000);
    if (options.cutSeconds && faults.random.uniform() < options.frameSeconds / options.cutSeconds)
        ++faults.cuts; // cuts all open connections
    for (auto& player : players) player.tick(options.frameSeconds, utc);
    servers.step(utc);
}

// Plays the match until it is over on the devices of all players.
Duel::Outcome Duel::play() {
    Outcome outcome;
    bool isOver = false;
    while (!isOver && outcome.seconds < LongestMatch) {
        runFrame();
        outcome.seconds += options.frameSeconds;
        isOver = true;
        for (auto& player : players) {
            App::Enter in(player.app); // `find` and `localStorage` now use this player's app
            auto* match = find<GameManager>();
            if (auto& turn = localStorage().tokensFinalPosition)
                outcome.turns = std::max(outcome.turns, turn->turnNumber + 1);
            // `isAtBoard` is false before the match begins. It stays true if the player leaves the match
            // early.
            isOver &= match ? match->isGameOver : player.isAtBoard();
            if (player.isDone() && !player.isAtBoard()) {
                outcome.fault = "a player found no match";
                return outcome;
            }
        }
    }
    outcome.cuts = faults.cuts;
    outcome.kills = servers.kills;
    servers.restartAll(); // some servers may still be down
    outcome.fault = isOver ? checkResult(outcome) : "it never ends";
    return outcome;
}

int64_t Duel::coinsOf(AutomaticPlayer& player) {
    return server->read({"default", "Y", player.uid(), "m", "c"}).get<int64_t>();
}

// Checks that all devices and the server have the same result, and that no coins were lost or created.
// Returns what is wrong, or an empty string.
std::string Duel::checkResult(Outcome& outcome) {
    constexpr double LastMessages = 2; // seconds until everything that was sent has arrived
    for (double seconds = 0; seconds < LastMessages; seconds += options.frameSeconds) runFrame();
    int64_t coins = 0;
    for (auto& player : players) {
        App::Enter in(player.app); // `find` and `onlineStats` now use this player's app
        auto* match = find<GameManager>();
        coins += coinsOf(player);
        if (!match) continue; // the player was out, and has left the match
        auto board = boardText(*match);
        if (!outcome.result.empty() && outcome.result != board)
            return "the boards differ:\n" + outcome.result + "\n" + board;
        outcome.result = board;
        if (onlineStats().totalCoins != coinsOf(player))
            return "a game shows another balance than the server";
        if (player.app.failures()) return "a game has failed";
    }
    auto bet = std::ranges::find(data->bets, options.wantedMatch.bet, &BetRoom::id);
    int seats = options.wantedMatch.seats, winners = seats / 2;
    // Each winner gets the fees of two players, except for the share that the server keeps.
    int64_t pot = 2 * bet->fee, prize = pot - pot * bet->rakePercent / 100;
    int64_t fees = seats * bet->fee, prizes = winners * prize;
    if (coins != seats * data->account->coins - fees + prizes)
        return "wrong sum of all coins: " + std::to_string(coins);
    // The server logs rejected requests and other problems. There must be none if no connection was cut and
    // no server killed.
    if (!options.cutSeconds && !servers.kills && !servers.log.empty()) return servers.log.front();
    outcome.result += " " + std::to_string(coins);
    return {};
}
