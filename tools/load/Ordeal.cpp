#include "load/Ordeal.h"

#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "backend/cloud/Cloud.h"
#include "load/Balancer.h"
#include "platform/Json.h"

#include <QDateTime>

#include <array>
#include <thread>

using namespace std::chrono_literals;

namespace {

/// The requests increase this many counters on the server: the starts and the wins of each game level. With a
/// single counter, a request that was processed twice could hide a lost one.
constexpr int Levels = 16, Counts = 2 * Levels;
constexpr auto LongestStandstill = 120s;

class Counter {
public:
    explicit Counter(const QUrl& server) : connector(game.make<WebSocketConnector>(sockets, server)) {
        way.session.onWelcome.connect(&way, [this](auto&) { ++welcomes; });
        std::optional<SignInResult> result;
        way.auth.signInAnonymously({&way, [&](SignInResult given) { result = given; }});
        until([&] { return result.has_value(); });
        if (!result->user) throw std::runtime_error("no sign-in: " + result->error);
    }

    void ask(int count) {
        ++unanswered;
        way.call("UpdateLevelStats", {{"level", count / 2}, {"status", count % 2}},
                 {&way, [this, count](Snapshot answer) { take(count, answer); }});
    }
    void cut() {
        connector.isCut = true;
        frame();
        connector.isCut = false;
    }
    void awaitLine() {
        until([this] { return way.session.isConnected(); });
    }
    void awaitNextLine() {
        until([this, before = welcomes] { return welcomes > before; });
    }
    void awaitAnswers(size_t but = 0) {
        until([&] {
            if (way.session.isConnected())
                for (int count : std::exchange(failed, {})) ask(count);
            return unanswered + failed.size() <= but;
        });
    }
    void compare() {
        std::optional<Snapshot> held;
        (way.database("levels") / "LV").get({&way, [&](Snapshot given) { held = given; }});
        until([&] { return held.has_value(); });
        if (!held->ok()) throw std::runtime_error("the counts can't be read: " + held->error());
        for (int count = 0; count < Counts; ++count) {
            Json::json_pointer place("/l" + std::to_string(count / 2) + (count % 2 ? "/w" : "/p"));
            auto more = (held->exists() ? std::stoll(held->value().value(place, "0")) : 0) - answered[count];
            (more > 0 ? outcome.twice : outcome.lost) += std::abs(more);
            outcome.answered += answered[count];
        }
    }

    void wait(std::chrono::milliseconds time) {
        until([end = QDeadlineTimer(time)] { return end.hasExpired(); });
    }

    Ordeal::Outcome outcome;

private:
    void take(int count, const Snapshot& answer) {
        --unanswered;
        if (answer.ok())
            ++answered[count];
        else if (answer.error() == Session::Offline) {
            failed.push_back(count);
            ++outcome.askedAgain;
        } else
            failure = answer.error();
    }
    void frame() {
        auto now = std::chrono::steady_clock::now();
        game.tick(std::chrono::duration<double>(now - std::exchange(ticked, now)).count(),
                  QDateTime::currentMSecsSinceEpoch());
    }
    void until(const std::function<bool()>& isDone) {
        for (QDeadlineTimer end(LongestStandstill);; Sockets::work(5ms)) {
            frame();
            frame(); // processes what the first frame has received
            if (!failure.empty()) throw std::runtime_error("a request has failed: " + failure);
            if (isDone()) return;
            if (end.hasExpired()) throw std::runtime_error("the server doesn't answer the game any more");
        }
    }

    Sockets sockets;
    App game{{.utc = QDateTime::currentMSecsSinceEpoch(), .log = [](auto) {}}};
    App::Enter in{game};
    Cloud& way = game.make<Cloud>();
    ServerConnector& connector;
    std::chrono::steady_clock::time_point ticked = std::chrono::steady_clock::now();

    std::array<int64_t, Counts> answered{};
    size_t unanswered = 0, welcomes = 0;
    std::vector<int> failed;
    std::string failure;
};

} // namespace

Ordeal::Outcome Ordeal::run(std::vector<std::unique_ptr<ServerProcess>>& servers) const {
    std::optional<Balancer> balancer;
    if (servers.size() > 1) balancer.emplace(servers);
    Counter counter(balancer ? balancer->url() : servers.front()->url());
    Random random(1);
    auto& outcome = counter.outcome;
    int64_t blows = cuts + kills + crashes, asked = 0;
    for (int64_t blow = 1; blow <= blows; ++blow) {
        counter.awaitLine();
        // In half of the rounds, wait for all answers. In the others, some requests stay unanswered during
        // several faults.
        counter.awaitAnswers(random.range(0, 2) ? 0 : Protocol::MostUnanswered);
        for (; asked < requests * blow / blows; ++asked) counter.ask(int(asked % Counts));

        // Let the fault happen at a random moment, for example while the server stores the requests.
        if (random.range(0, 8)) Sockets::work();
        std::this_thread::sleep_for(std::chrono::microseconds(1 << random.range(0, 13)));
        if (outcome.kills < kills * blow / blows) {
            servers[size_t(random.range(0, int(servers.size())))]->restart();
            // Wait until the app is connected to the restarted server. Behind a balancer, the app may use
            // another server, so don't wait.
            if (!balancer) counter.awaitNextLine();
            ++outcome.kills;
        } else if (outcome.crashes < crashes * blow / blows) {
            crash();
            ++outcome.crashes;
        } else {
            counter.cut();
            ++outcome.cuts;
        }
    }
    for (; asked < requests; ++asked) {
        counter.awaitAnswers(Protocol::MostUnanswered);
        counter.ask(int(asked % Counts));
    }
    counter.awaitAnswers();
    // Restart the servers, so that `compare` reads the counters from the disk and not from memory.
    for (auto& server : servers) server->restart();
    if (areShared) counter.wait(70s); // servers with shared records add up their counters once a minute
    counter.compare();
    return outcome;
}
