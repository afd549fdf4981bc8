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

constexpr double Longest = 3 * 3600;

struct ToDuel : Object, ServerConnector {
    explicit ToDuel(std::function<std::unique_ptr<Connection>(int shard)> dialled)
        : dialled(std::move(dialled)) {
        provide<ServerConnector>(*this);
    }
    std::string address() const override { return "duel"; }
    std::unique_ptr<Connection> dial() override { return dialled(shard); }
    const std::function<std::unique_ptr<Connection>(int shard)> dialled;
};

std::string boardOf(GameManager& match) {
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
    weather.random = Random(options.seed);
    weather.delays = options.delays;
    weather.doubles = options.doubles;
    for (int i = 0; i < options.wish.seats; ++i) {
        auto name = "Player" + std::to_string(i);
        players.emplace_back(
            App::Options{
                .assets = "assets", .seed = options.seed * 8 + uint64_t(i), .utc = utc, .log = [](auto) {}},
            AutomaticPlayer::Character{std::string(40, char('a' + i)), name, "IN", std::to_string(i + 1),
                                       options.tier},
            options.wish, [this](App& app) { app.make<ToDuel>([this](int shard) { return dial(shard); }); });
    }
}

Duel::~Duel() = default;

std::unique_ptr<Connection> Duel::dial(int shard) {
    auto connection = servers.dial(shard);
    if (!options.delays && !options.doubles && !options.cutSeconds) return connection;
    return std::make_unique<BadConnection>(std::move(connection), weather);
}

void Duel::frame() {
    utc += int64_t(options.frame * 1000);
    if (options.cutSeconds && weather.random.uniform() < options.frame / options.cutSeconds) ++weather.cuts;
    for (auto& player : players) player.tick(options.frame, utc);
    servers.step(utc);
}

Duel::Outcome Duel::play() {
    Outcome outcome;
    bool isDecided = false;
    while (!isDecided && outcome.seconds < Longest) {
        frame();
        outcome.seconds += options.frame;
        isDecided = true;
        for (auto& player : players) {
            App::Enter in(player.app);
            auto* match = find<GameManager>();
            if (auto& turn = localStorage().tokensFinalPosition)
                outcome.turns = std::max(outcome.turns, turn->turnNumber + 1);
            // `isAtBoard` is false before the match begins. It stays true if the player leaves the match
            // early.
            isDecided &= match ? match->isGameOver : player.isAtBoard();
            if (player.isDone() && !player.isAtBoard())
                return outcome.fault = "a player found no match", outcome;
        }
    }
    outcome.cuts = weather.cuts;
    outcome.kills = servers.kills;
    servers.mend();
    outcome.fault = isDecided ? compare(outcome) : "it never ends";
    return outcome;
}

int64_t Duel::coinsOf(AutomaticPlayer& player) {
    return server->read({"default", "Y", player.uid(), "m", "c"}).get<int64_t>();
}

std::string Duel::compare(Outcome& outcome) {
    for (double seconds = 0; seconds < 2; seconds += options.frame) frame();
    int64_t coins = 0;
    for (auto& player : players) {
        App::Enter in(player.app);
        auto* match = find<GameManager>();
        coins += coinsOf(player);
        if (!match) continue; // the player was out, and has left the match
        auto board = boardOf(*match);
        if (!outcome.result.empty() && outcome.result != board)
            return "the boards differ:\n" + outcome.result + "\n" + board;
        outcome.result = board;
        if (onlineStats().totalCoins != coinsOf(player))
            return "a game shows another balance than the server";
        if (player.app.failures()) return "a game has failed";
    }
    auto bet = std::ranges::find(data->bets, options.wish.bet, &BetRoom::id);
    int64_t pot = bet->fee * 2, taken = options.wish.seats * bet->fee;
    int64_t paid = (pot - pot * bet->rakePercent / 100) * options.wish.seats / 2;
    if (coins != options.wish.seats * data->account->coins - taken + paid)
        return "wrong sum of all coins: " + std::to_string(coins);
    // The server logs rejected requests and other problems. There must be none if no connection was cut and
    // no server killed.
    if (!options.cutSeconds && !servers.kills && !servers.log.empty()) return servers.log.front();
    outcome.result += " " + std::to_string(coins);
    return {};
}
