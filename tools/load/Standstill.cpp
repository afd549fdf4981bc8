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

constexpr double Longest = 60, Between = 6; ///< seconds

class Games {
public:
    explicit Games(const QUrl& url) {
        for (auto* name : {"Asha", "Ben"})
            players.emplace_back(
                App::Options{.assets = gameFiles("assets").toStdString(), .utc = last, .log = [](auto) {}},
                AutomaticPlayer::Character{newSecret(), name, "IN", "1", AITier::EASY},
                AutomaticPlayer::Wish{}, [&](App& app) { app.make<WebSocketConnector>(sockets, url); });
    }

    /// Lets the apps of both players run until `isSo` returns true. Returns how many seconds that took.
    /// Throws an error with the text `what` after `longest` seconds.
    template <class F> double playUntil(double longest, const char* what, F isSo) {
        auto begun = last;
        while (!isSo()) {
            Sockets::work(std::chrono::milliseconds(5));
            auto now = QDateTime::currentMSecsSinceEpoch();
            for (auto& player : players) player.tick(double(now - last) / 1000, now);
            last = now;
            if (double(now - begun) / 1000 > longest) throw std::runtime_error(what);
        }
        return double(last - begun) / 1000;
    }
    void play(double seconds) {
        playUntil(seconds + 1, "", [end = last + int64_t(seconds * 1000), this] { return last >= end; });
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
    int home() {
        App::Enter in(players.front().app);
        return find<ServerConnector>()->shard;
    }

private:
    Sockets sockets;
    int64_t last = QDateTime::currentMSecsSinceEpoch();
    std::list<AutomaticPlayer> players;
};

} // namespace

Standstill::Outcome Standstill::run(std::vector<std::unique_ptr<ServerProcess>>& servers) const {
    Balancer balancer(servers);
    Games games(balancer.url());
    Outcome longest;
    // Waits until a connection breaks, and then until both players are connected again. Returns the seconds
    // without a connection.
    auto stand = [&] {
        games.playUntil(Longest, "no connection was lost", [&] { return !games.areConnected(); });
        return games.playUntil(Longest, "the players aren't connected again",
                               [&] { return games.areConnected(); });
    };
    for (int kill = 0; kill < kills; ++kill) {
        games.playUntil(Longest, "no match begins",
                        [&] { return games.areAtBoard() && games.areConnected(); });
        games.play(Between);
        auto& server = *servers.at(size_t(games.home() - 1));
        server.kill();
        longest.killed = std::max(longest.killed, stand());
        games.play(Between);
        server.restart();
        longest.back = std::max(longest.back, stand());
    }
    return longest;
}
