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
constexpr int Levels = 16, CounterCount = 2 * Levels;
constexpr auto LongestWait = 120s;

class Counter {
public:
    explicit Counter(const QUrl& server) : connector(game.make<WebSocketConnector>(sockets, server)) {
        cloud.session.onWelcome.connect(&cloud, [this](auto&) { ++welcomes; });
        std::optional<SignInResult> result;
        cloud.auth.signInAnonymously({&cloud, [&](SignInResult given) { result = given; }});
        runUntil([&] { return result.has_value(); });
        if (!result->user) throw std::runtime_error("no sign-in: " + result->error);
    }

    /// Sends a request that increases this counter on the server.
    void sendRequest(int counter) {
        int level = counter / 2, isWon = counter % 2; // a level has a counter for starts and one for wins
        ++unanswered;
        cloud.call("UpdateLevelStats", {{"level", level}, {"status", isWon}},
                   {&cloud, [this, counter](Snapshot answer) { onReply(counter, answer); }});
    }
    /// Breaks the connection to the server.
    void cut() {
        connector.isOffline = true;
        frame(); // the app notices that it is offline, and closes the connection
        connector.isOffline = false;
    }
    void awaitConnection() {
        runUntil([this] { return cloud.session.isConnected(); });
    }
    void awaitReconnection() {
        runUntil([this, before = welcomes] { return welcomes > before; });
    }
    /// Waits until at most `mostOpen` requests are unanswered. Sends failed requests again.
    void awaitAnswers(size_t mostOpen = 0) {
        runUntil([&] {
            if (cloud.session.isConnected())
                for (int counter : std::exchange(failed, {})) sendRequest(counter);
            return unanswered + failed.size() <= mostOpen;
        });
    }
    /// Compares the server's counters with the number of answered requests.
    void compare() {
        std::optional<Snapshot> counters;
        (cloud.database("levels") / "LV").get({&cloud, [&](Snapshot given) { counters = given; }});
        runUntil([&] { return counters.has_value(); });
        if (!counters->ok()) throw std::runtime_error("the counts can't be read: " + counters->error());
        for (int counter = 0; counter < CounterCount; ++counter) {
            const char* key = counter % 2 ? "/w" : "/p"; // wins, or starts
            // For example, "/l3/w" is the number of wins of level 3.
            Json::json_pointer pointer("/l" + std::to_string(counter / 2) + key);
            auto counted = counters->exists() ? std::stoll(counters->value().value(pointer, "0")) : 0;
            auto difference = counted - answered[counter];
            if (difference > 0)
                outcome.doubled += difference; // the server has counted more requests than it has answered
            else
                outcome.lost -= difference;
            outcome.answered += answered[counter];
        }
    }

    void wait(std::chrono::milliseconds time) {
        runUntil([end = QDeadlineTimer(time)] { return end.hasExpired(); });
    }

    Ordeal::Outcome outcome;

private:
    void onReply(int counter, const Snapshot& answer) {
        --unanswered;
        if (answer.ok())
            ++answered[counter];
        else if (answer.error() == Session::Offline) {
            failed.push_back(counter);
            ++outcome.repeated;
        } else
            failure = answer.error();
    }
    void frame() {
        auto now = std::chrono::steady_clock::now();
        game.tick(std::chrono::duration<double>(now - std::exchange(lastTick, now)).count(),
                  QDateTime::currentMSecsSinceEpoch());
    }
    void runUntil(const std::function<bool()>& isDone) {
        for (QDeadlineTimer end(LongestWait);; Sockets::processEvents(5ms)) {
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
    Cloud& cloud = game.make<Cloud>();
    ServerConnector& connector;
    std::chrono::steady_clock::time_point lastTick = std::chrono::steady_clock::now();

    std::array<int64_t, CounterCount> answered{};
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
    // Spread the requests and each kind of fault evenly over all rounds.
    int64_t faults = cuts + kills + crashes, sent = 0;
    for (int64_t fault = 1; fault <= faults; ++fault) {
        counter.awaitConnection();
        // In half of the rounds, wait for all answers. In the others, some requests stay unanswered during
        // several faults.
        bool awaitsAll = random.range(0, 2);
        counter.awaitAnswers(awaitsAll ? 0 : Protocol::MostUnanswered);
        for (; sent < requests * fault / faults; ++sent) counter.sendRequest(int(sent % CounterCount));

        // Let the fault happen at a random moment, for example while the server stores the requests.
        if (random.range(0, 8)) Sockets::processEvents();
        std::this_thread::sleep_for(std::chrono::microseconds(1 << random.range(0, 13)));
        if (outcome.kills < kills * fault / faults) {
            servers[size_t(random.range(0, int(servers.size())))]->restart();
            // Wait until the app is connected to the restarted server. Behind a balancer, the app may use
            // another server, so don't wait.
            if (!balancer) counter.awaitReconnection();
            ++outcome.kills;
        } else if (outcome.crashes < crashes * fault / faults) {
            crashDatabase();
            ++outcome.crashes;
        } else {
            counter.cut();
            ++outcome.cuts;
        }
    }
    for (; sent < requests; ++sent) {
        counter.awaitAnswers(Protocol::MostUnanswered);
        counter.sendRequest(int(sent % CounterCount));
    }
    counter.awaitAnswers();
    // Restart the servers, so that `compare` reads the counters from the disk and not from memory.
    for (auto& server : servers) server->restart();
    if (areShared) counter.wait(70s); // servers with shared records add up their counters once a minute
    counter.compare();
    return outcome;
}
