#include "load/Standstill.h"

#include "AutomaticPlayer.h"
#include "app/GameFiles.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "backend/cloud/Cloud.h"
#include "load/Balancer.h"
#include "platform/Crypto.h"

#include <QDateTime>

#include <algorithm>
#include <list>

namespace {

constexpr double LongestPhase = 60, PlayTime = 6; ///< seconds

class Games {
public:
    explicit Games(const QUrl& url) {
        for (auto* name : {"Asha", "Ben"})
            players.emplace_back(
                App::Options{.assets = gameFiles("assets").toStdString(), .utc = lastUtc, .log = [](auto) {}},
                AutomaticPlayer::Character{newSecret(), name, "IN", "1", AITier::EASY},
                AutomaticPlayer::WantedMatch{},
                [&](App& app) { app.make<WebSocketConnector>(sockets, url); });
    }

    /// Lets the apps of both players run until `isDone` returns true. Returns how many seconds that took.
    /// Throws an error with the text `error` after `timeout` seconds.
    template <class F> double playUntil(double timeout, const char* error, F isDone) {
        auto startedAt = lastUtc;
        while (!isDone()) {
            Sockets::processEvents(std::chrono::milliseconds(5));
            auto now = QDateTime::currentMSecsSinceEpoch();
            for (auto& player : players) player.tick(double(now - lastUtc) / 1000, now);
            lastUtc = now;
            if (double(now - startedAt) / 1000 > timeout) throw std::runtime_error(error);
        }
        return double(lastUtc - startedAt) / 1000;
    }
    void play(double seconds) {
        auto end = lastUtc + int64_t(seconds * 1000);
        constexpr const char* NoError = ""; // the timeout is longer than `seconds`
        playUntil(seconds + 1, NoError, [end, this] { return lastUtc >= end; });
    }
    bool areAtBoard() {
        return std::ranges::all_of(players, [](auto& player) { return player.isAtBoard(); });
    }
    bool areConnected() {
        return std::ranges::all_of(players, [](auto& player) {
            App::Enter in(player.app);
            return cloud().session.isConnected();
        });
    }
    /// Returns the number of the server where the match is.
    int matchServer() {
        App::Enter in(players.front().app);
        return find<ServerConnector>()->shard;
    }

private:
    Sockets sockets;
    int64_t lastUtc = QDateTime::currentMSecsSinceEpoch();
    std::list<AutomaticPlayer> players;
};

} // namespace

Standstill::Outcome Standstill::run(std::vector<std::unique_ptr<ServerProcess>>& servers) const {
    Balancer balancer(servers);
    Games games(balancer.url());
    Outcome longest;
    // Waits until a connection breaks, and then until both players are connected again. Returns the seconds
    // without a connection.
    auto awaitReconnection = [&] {
        games.playUntil(LongestPhase, "no connection was lost", [&] { return !games.areConnected(); });
        return games.playUntil(LongestPhase, "the players aren't connected again",
                               [&] { return games.areConnected(); });
    };
    for (int kill = 0; kill < kills; ++kill) {
        games.playUntil(LongestPhase, "no match begins",
                        [&] { return games.areAtBoard() && games.areConnected(); });
        games.play(PlayTime);
        auto& server = *servers.at(size_t(games.matchServer() - 1));
        server.kill();
        longest.afterKill = std::max(longest.afterKill, awaitReconnection());
        games.play(PlayTime);
        // When the server runs again, the balancer closes the players' connections to its substitute. So they
        // return to this server.
        server.restart();
        longest.afterReturn = std::max(longest.afterReturn, awaitReconnection());
    }
    return longest;
}
