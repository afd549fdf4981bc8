#include "app/Options.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "load/Balancer.h"
#include "load/Contest.h"
#include "load/Databases.h"
#include "load/Ordeal.h"
#include "load/Purchases.h"
#include "load/ServerProcess.h"
#include "load/Standstill.h"
#include "load/Talks.h"
#include "platform/App.h"
#include "serve/Service.h"
#include "server/storage/PostgresConnection.h"
#include "wire/CallProtocol.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTemporaryDir>
#include <QWebSocket>

#include <csignal>
#include <cstdio>
#include <ctime>
#include <future>
#include <list>
#include <sched.h>
#include <sys/socket.h>

namespace {

/// With fewer connections than this, the measurement `storage` compares waiting times. Otherwise, it compares
/// the number of answers per second.
constexpr int ManyConnections = 200;
constexpr double WarmUpSeconds = 0.5; ///< before each measurement of a rate
constexpr double LeastShareOfFile = 0.8, LongestShareOfFile = 3;
constexpr double MostMb = 500, LeastShareOfEcho = 0.5, MaxDeliveryMs = 20, LeastGain = 1.7,
                 LongestStandstill = 3, LongestAbsence = 5, LongestHealing = 30;

/// Runs a server that only echoes messages. The number of messages that it answers in a second is the most
/// that Qt's WebSocket library can reach on one core.
int echo(quint16 port) {
    QWebSocketServer server({}, QWebSocketServer::NonSecureMode);
    if (!server.listen(QHostAddress::LocalHost, port)) return 1;
    ::listen(int(server.socketDescriptor()), SOMAXCONN); // Qt allows only 50 waiting connections
    QObject::connect(&server, &QWebSocketServer::newConnection, [&] {
        while (auto* socket = server.nextPendingConnection())
            QObject::connect(socket, &QWebSocket::binaryMessageReceived, socket,
                             &QWebSocket::sendBinaryMessage);
    });
    std::printf("Listening on ws://127.0.0.1:%d\n", server.serverPort());
    return QCoreApplication::exec();
}

/// Reserves the last available core for a server, and returns its number.
int spareCore() {
    cpu_set_t cores;
    sched_getaffinity(0, sizeof cores, &cores);
    int last = CPU_SETSIZE - 1;
    while (!CPU_ISSET(last, &cores)) --last;
    if (CPU_COUNT(&cores) > 1) CPU_CLR(last, &cores); // this process keeps the other cores
    sched_setaffinity(0, sizeof cores, &cores);
    return last;
}

/// Measures how busy a server and this program are, in percent of a core. Starts when the object is created.
class CpuUsage {
public:
    explicit CpuUsage(ServerProcess& server) : process(server) { since.start(); }
    double serverPercent() const { return percent(process.processorSeconds() - serverBefore); }
    double loadPercent() const { return percent(double(std::clock() - loadBefore) / CLOCKS_PER_SEC); }

private:
    double percent(double seconds) const { return seconds * (100 * 1e9) / double(since.nsecsElapsed()); }

    ServerProcess& process;
    const double serverBefore = process.processorSeconds();
    const std::clock_t loadBefore = std::clock();
    QElapsedTimer since;
};

class Load {
public:
    /// Measures the memory and the processor time of a server while its players only send heartbeats.
    void idle(int players, int seconds) {
        auto servers = newServers(1, hasDatabase());
        auto& server = servers.front();
        double mbWithoutPlayers = server->residentMb();
        Crowd crowd(addressesOf(servers));
        QElapsedTimer timer;
        timer.start();
        crowd.join(players);
        std::printf("%d players signed in within %.1f s\n", players, double(timer.elapsed()) / 1000);
        CpuUsage usage(*server);
        crowd.idle(seconds);
        double resident = server->residentMb();
        std::printf("  idle for %d s: %.0f MB resident (%.0f MB without them), %.0f %% of the core; at most "
                    "%.0f MB: %s\n",
                    seconds, resident, mbWithoutPlayers, usage.serverPercent(), MostMb,
                    verdict(resident <= MostMb));
    }

    /// Measures how many requests a server answers per second, compared with a server that only echoes them.
    void rate(int connections, int seconds) {
        // Reads the balances of the player's account, such as the coins.
        auto readRequest = [](auto& uid, int64_t) { return R"("op":"get","at":"default/Y/)" + uid + "/m\""; };
        std::printf("%d connections, one message in flight each, %d s\n", connections, seconds);
        auto measure = [&](const char* name, ServerProcess& server, bool isEcho,
                           const Crowd::Request& request) {
            bool hasStarted = !server.url().isEmpty();
            if (!hasStarted) throw std::runtime_error(server.log());
            Crowd crowd(server.url().port(), isEcho);
            crowd.join(connections);
            crowd.measureRate(WarmUpSeconds, request);
            CpuUsage usage(server);
            auto rate = crowd.measureRate(seconds, request);
            std::printf(
                "  %-10s %7.0f a second, half within %5.1f ms, 99 %% within %5.1f ms; busy: server %3.0f %%, "
                "load %3.0f %%",
                name, rate.perSecond, rate.medianMs, rate.ms99, usage.serverPercent(), usage.loadPercent());
            double rateLimit = Server::Options{}.requestsPerSecond;
            if (!isEcho && rate.perSecond / connections > 0.9 * rateLimit)
                std::printf(" (close to the rate limit of a connection: use more connections)");
            return rate.perSecond;
        };
        constexpr bool IsEcho = true;
        ServerProcess echoServer({{"--echo"}, cores.front(), "carrom-load"});
        double echoRate = measure("echo", echoServer, IsEcho, readRequest);
        echoServer.kill();
        std::printf("\n");
        for (auto& [name, request] :
             {std::pair<const char*, Crowd::Request>{"read", readRequest}, {"write", writeOwnRecord}}) {
            double share = measure(name, *newServer(), !IsEcho, request) / echoRate;
            std::printf("; %.2f of the echo: %s\n", share, verdict(share >= LeastShareOfEcho));
        }
    }

    /// Compares the committed writes per second of a server that stores its records in a file with those of a
    /// server that uses a database.
    void storage(int connections, int seconds) {
        auto [rate, wait] = compare(
            "file", [this] { return newServers(1, WithoutDatabase); }, "database",
            [this] { return newServers(1); }, writeOwnRecord, connections, seconds);
        bool isFastEnough =
            connections < ManyConnections ? wait <= LongestShareOfFile : rate >= LeastShareOfFile;
        std::printf("  a database keeps %.2f times what a file does, and half of the answers take %.1f times "
                    "as long: "
                    "%s\n",
                    rate, wait, verdict(isFastEnough));
    }

    /// Compares the committed writes per second of a single server with those of a group of `groupSize`
    /// servers. The servers of the group share one database.
    void shares(int groupSize, int connections, int seconds) {
        // Changes counters that all players share.
        auto common = [](auto&, int64_t turn) {
            return R"("op":"call","name":"UpdateLevelStats","arguments":{"status":0,"level":)" +
                   std::to_string(turn % 16) + "}";
        };
        for (auto& [name, request] :
             {std::pair<const char*, Crowd::Request>{"their own", writeOwnRecord}, {"common", common}}) {
            auto [rate, wait] = compare(
                "one", [this] { return newServers(1); }, "all", [&] { return newServers(groupSize); },
                request, connections, seconds);
            std::printf("  of %s records %d servers keep %.2f times what one does: %s\n", name, groupSize,
                        rate, verdict(rate >= LeastGain));
        }
    }

    /// Measures how long aims, shots and boards take from one player to the other, while many matches run.
    /// `groupSize` servers share a database. `calls` matches also have a voice call.
    void matches(int groupSize, int matchCount, int seconds, int calls) {
        if (calls) cores.front() = AnyCore; // the server handles calls in a thread of its own
        auto servers = newServers(groupSize, groupSize > 1 || hasDatabase());
        auto& server = servers.front();
        Crowd crowd(addressesOf(servers));
        Contest contest(crowd);
        QElapsedTimer timer;
        timer.start();
        crowd.join(2 * matchCount);
        std::printf("%d players signed in within %.1f s", 2 * matchCount, double(timer.restart()) / 1000);
        contest.joinMatches();
        std::printf(", and in matches %.1f s later; %zu went to another server for it\n",
                    double(timer.elapsed()) / 1000, crowd.moveCount());
        std::optional<Talks> talks;
        if (calls) {
            if (groupSize > 1 && !balancer) balancer.emplace(servers);
            Sockets sockets;
            App game(App::Options{}); // the connector below needs an app. It only computes addresses here
            auto& connector =
                game.make<WebSocketConnector>(sockets, balancer ? balancer->url() : server->url());
            std::vector<Talks::Seat> seats;
            for (auto& ticket : contest.callTickets(size_t(calls))) {
                connector.shard = ticket.server; // `serverUrl` returns the address of this server
                seats.push_back({connector.serverUrl(CallProtocol::Path), ticket.text});
            }
            talks.emplace(std::move(seats));
        }
        contest.playFor(10); // by then, all players have begun to aim
        CpuUsage usage(*server);
        auto deliveries = contest.playFor(seconds);
        auto voices = talks ? talks->end() : Waits();
        Waits allDeliveries;
        for (auto* kind : {&deliveries.aims, &deliveries.shots, &deliveries.boards}) allDeliveries.add(*kind);
        for (auto& [name, all] : {std::pair<const char*, Waits&>{"aims", deliveries.aims},
                                  {"shots", deliveries.shots},
                                  {"boards", deliveries.boards},
                                  {"all", allDeliveries}}) {
            std::printf("  %-6s %6.0f a second, half within %5.1f ms, 99 %% within %5.1f ms\n", name,
                        double(all.size()) / seconds, all.quantile(0.5), all.quantile(0.99));
        }
        if (calls)
            std::printf("  voices of %d calls: half within %5.1f ms, 99 %% within %5.1f ms\n", calls,
                        voices.quantile(0.5), voices.quantile(0.99));
        std::printf(
            "  busy: server %.0f %%, load %.0f %%; %.0f MB resident; 99 %% of all within %.0f ms: %s\n",
            usage.serverPercent(), usage.loadPercent(), server->residentMb(), MaxDeliveryMs,
            verdict(allDeliveries.quantile(0.99) <= MaxDeliveryMs));
    }

    /// Measures how long a match is interrupted when its server is killed.
    void standstill(int count, Standstill trial) {
        auto servers = newServers(count);
        auto longest = trial.run(servers); // the longest interruptions
        std::printf(
            "a match stood still for %.1f s at most when its server was killed, and for %.1f s when that was "
            "back; %d kills: %s\n",
            longest.afterKill, longest.afterReturn, trial.kills,
            verdict(longest.afterKill <= LongestStandstill));
    }

    /// Measures how long players are without a connection after their server is killed or freezes.
    void returns(int count, int players, int kills) {
        isEncrypted = true;
        auto servers = newServers(count);
        constexpr bool BehindOneAddress = true; // the load balancer must choose another server after a fault
        Crowd crowd(addressesOf(servers, BehindOneAddress));
        crowd.join(players);
        crowd.mayReconnect = true;
        std::printf("%d players on %d servers\n", players, count);
        for (int fault = 0; fault <= kills; ++fault) {
            auto& server = *servers[size_t(fault % count)];
            bool isFrozen = fault == kills; // after all kills, one server freezes
            if (isFrozen)
                server.freeze(true);
            else
                server.kill();
            QElapsedTimer since;
            since.start();
            size_t mostAbsent = 0;
            double lastAbsence = 0;
            crowd.runUntil([&] {
                mostAbsent = std::max(mostAbsent, crowd.disconnectedCount());
                if (crowd.disconnectedCount()) lastAbsence = double(since.elapsed()) / 1000;
                // Wait for three more seconds after the last reconnection, because further connections may
                // break.
                constexpr int LongestWait = 40000, QuietTime = 3000;
                bool haveAllReturned = mostAbsent && !crowd.disconnectedCount();
                bool isQuiet = since.elapsed() > 1000 * lastAbsence + QuietTime;
                return since.elapsed() > LongestWait || (haveAllReturned && isQuiet);
            });
            std::printf("  a server %s: %zu lost their line, and all had one again after %.1f s",
                        isFrozen ? "stands still" : "is killed", mostAbsent, lastAbsence);
            if (isFrozen) {
                std::printf("\n");
                server.freeze(false);
                continue;
            }
            std::printf(": %s\n", verdict(lastAbsence <= LongestAbsence));
            server.restart();
            crowd.idle(3);
        }
    }

    /// Lets players buy while the leading database is killed or frozen, and while all three databases are
    /// killed at once. Checks all purchases at the end.
    void heals(int count, int players, int rounds) {
        constexpr const char* StoreKey = "of the load's store";
        qputenv("CARROM_STORE_KEY", StoreKey); // the servers use this key to verify receipts
        Databases databases;
        qputenv("CARROM_TEST_POSTGRES", databases.address().c_str());
        auto servers = newServers(count);
        Crowd crowd(addressesOf(servers));
        crowd.join(players);
        crowd.mayReconnect = true;
        Purchases purchases(crowd, StoreKey);
        std::printf("%d players buy on %d servers with three databases\n", players, count);
        auto testFault = [&](const char* what, auto causeFault, auto repair) {
            QElapsedTimer lastCheck;
            lastCheck.start();
            auto areInSync = [&] {
                if (!lastCheck.hasExpired(1000)) return false; // ask the databases only once a second
                lastCheck.restart();
                return databases.areInSync();
            };
            purchases.buyUntil(areInSync);
            crowd.idle(4); // no other database can replace a leader that has led for a shorter time
            auto leader = databases.leader().value();
            causeFault(leader);
            // Ignore purchases that are confirmed in the first second after the fault. The server may have
            // processed them before the fault.
            auto countedFrom = Waits::Clock::now() + std::chrono::seconds(1);
            auto longest = purchases.buyUntil([&] { return purchases.haveAllBoughtSince(countedFrom); });
            std::printf("  %s: a purchase took %.1f s at most: %s\n", what, longest,
                        verdict(longest <= LongestHealing));
            repair(leader);
        };
        for (int round = 0; round < rounds; ++round) {
            testFault(
                "the leading database is killed", [&](size_t leader) { databases.kill(leader); },
                [&](size_t leader) { databases.start(leader); });
            auto freezeOthers = [&](size_t leader, bool on) {
                for (size_t i = 0; i < Databases::Count; ++i)
                    if (i != leader) databases.freeze(i, on);
            };
            testFault(
                "it is killed when the others lag behind it",
                [&](size_t leader) {
                    freezeOthers(leader, true);
                    crowd.idle(2); // players continue to buy meanwhile
                    databases.kill(leader);
                    freezeOthers(leader, false);
                },
                [&](size_t leader) { databases.start(leader); });
            testFault(
                "it freezes", [&](size_t leader) { databases.freeze(leader, true); },
                [&](size_t leader) { databases.freeze(leader, false); });
            testFault(
                "all three are killed and start again",
                [&](size_t) {
                    databases.killAll();
                    for (size_t i = 0; i < Databases::Count; ++i) databases.start(i);
                },
                [](size_t) {});
        }
        purchases.end();
        // Restart the servers before the check, so that they load all records from the database.
        for (auto& server : servers) server->restart();
        crowd.idle(3);
        crowd.runUntil([&] { return crowd.disconnectedCount() == 0; });
        auto outcome = purchases.compare();
        std::printf("%ld purchases answered: %ld lost, %ld doubled: %s\n", outcome.answered, outcome.lost,
                    outcome.doubled, verdict(!outcome.lost && !outcome.doubled));
    }

    /// Checks that no request is lost or processed twice when connections, servers and the database fail.
    void count(int groupSize, Ordeal ordeal) {
        QElapsedTimer since;
        since.start();
        ordeal.areShared = groupSize > 1 || hasDatabase();
        if (!ordeal.areShared) ordeal.crashes = 0; // there is no database that could crash
        auto servers = newServers(groupSize, ordeal.areShared);
        // Crashes the database. If one of its processes is killed, PostgreSQL ends all others and recovers.
        ordeal.crashDatabase = [] {
            auto address = qgetenv("CARROM_TEST_POSTGRES").toStdString();
            ::kill(PostgresConnection(address, "a victim").process(), SIGKILL);
        };
        auto outcome = ordeal.run(servers);
        std::printf("%ld requests answered through %d cuts, %d kills and %d crashes of the database in %.0f "
                    "s (%ld asked again as "
                    "offline)\n"
                    "  %ld done twice, %ld lost: %s\n",
                    outcome.answered, outcome.cuts, outcome.kills, outcome.crashes,
                    double(since.elapsed()) / 1000, outcome.repeated, outcome.doubled, outcome.lost,
                    verdict(outcome.answered == ordeal.requests && !outcome.doubled && !outcome.lost));
    }

    bool hasMissed = false;
    bool isEncrypted = false; ///< servers are behind an HAProxy that encrypts, as on separate machines

private:
    static constexpr int AnyCore = -1;
    static constexpr bool WithoutDatabase = false; ///< argument `areShared` of `newServers`
    using Servers = std::vector<std::unique_ptr<ServerProcess>>;
    using MakeServers = std::function<Servers()>;

    /// Returns a request that writes the player's online presence. The value alternates between 1 and 2, so
    /// that each request changes the record.
    static std::string writeOwnRecord(const std::string& uid, int64_t turn) {
        return R"("op":"write","values":{"presence/P/)" + uid + (turn % 2 ? "\":1}" : "\":2}");
    }
    /// Sends requests as fast as the servers answer them. Returns the rate, and how busy the servers' cores
    /// were on average. Uses several threads, because a single one would limit the rate.
    std::pair<Crowd::Rate, double> measureRate(const Servers& servers, const Crowd::Request& request,
                                               int connections, int seconds) {
        int threads = connections < ManyConnections ? 1 : 3;
        std::list<Crowd> crowds;
        for (int i = 0; i < threads; ++i)
            crowds.emplace_back(addressesOf(servers)).join(connections / threads);
        std::list<CpuUsage> usages;
        for (auto& server : servers) usages.emplace_back(*server);
        std::vector<std::future<Crowd::Rate>> rates;
        for (auto& crowd : crowds)
            rates.push_back(std::async(std::launch::async, [&] {
                crowd.measureRate(WarmUpSeconds, request);
                return crowd.measureRate(seconds, request);
            }));
        Crowd::Rate total{};
        for (auto& one : rates) {
            auto rate = one.get();
            total.perSecond += rate.perSecond;
            total.medianMs += rate.medianMs / threads;
            total.ms99 = std::max(total.ms99, rate.ms99);
        }
        double busy = 0;
        for (auto& core : usages) busy += core.serverPercent() / double(usages.size());
        return {total, busy};
    }
    /// Compares two groups of servers. Returns two ratios of the second group to the first: requests per
    /// second, and median waiting time. Measures the groups in turns, because other programs may slow the
    /// machine down at times.
    std::pair<double, double> compare(const char* first, const MakeServers& makeFirst, const char* second,
                                      const MakeServers& makeSecond, const Crowd::Request& request,
                                      int connections, int seconds) {
        constexpr int Turns = 3;
        double rates[2]{}, waits[2]{};
        for (int turn = 0; turn < 2 * Turns; ++turn) {
            int group = turn % 2; // 0 is the first group, 1 the second
            auto servers = (group ? makeSecond : makeFirst)();
            auto [rate, busy] = measureRate(servers, request, connections, seconds);
            rates[group] += rate.perSecond;
            waits[group] += rate.medianMs;
            std::printf(
                "  %-8s %7.0f a second, half within %5.2f ms, 99 %% within %5.1f ms; busy: %3.0f %%\n",
                group ? second : first, rate.perSecond, rate.medianMs, rate.ms99, busy);
        }
        return {rates[1] / rates[0], waits[1] / waits[0]};
    }

    std::unique_ptr<ServerProcess> newServer(QStringList options = {}, int number = 1) {
        if (!folder.isValid()) throw std::runtime_error(folder.errorString().toStdString());
        while (int(cores.size()) < number) cores.push_back(spareCore());
        options << "--data" << folder.filePath(QString::number(++serverCount)) << "--balancer"
                << "127.0.0.1";
        if (isEncrypted) options << "--certificate" << certificate();
        auto server =
            std::make_unique<ServerProcess>(ServerProcess::Options{options, cores[size_t(number - 1)]});
        if (server->url().isEmpty())
            throw std::runtime_error("carrom-server doesn't start: " + server->log());
        return server;
    }
    /// Starts servers, each on a core of its own. If `areShared` is false, starts only one server, which
    /// stores its records in a file. Otherwise, the servers share a database.
    Servers newServers(int count, bool areShared = true) {
        Servers servers;
        balancer.reset();
        if (!areShared) {
            servers.push_back(newServer());
            return servers;
        }
        auto database = qEnvironmentVariable("CARROM_TEST_POSTGRES");
        if (database.isEmpty())
            throw std::runtime_error("Several servers need a database: begin with tools/with-postgres");
        for (int number = 1; number <= count; ++number)
            servers.push_back(
                newServer({"--postgres", database, "--number", QString::number(number)}, number));
        return servers;
    }
    static bool hasDatabase() { return qEnvironmentVariableIsSet("CARROM_TEST_POSTGRES"); }
    /// Returns the address of each server. With `isAny`, returns only the address of the load balancer, which
    /// then chooses a server for each player.
    std::vector<Crowd::Address> addressesOf(const Servers& servers, bool isAny = false) {
        std::vector<Crowd::Address> addresses;
        if (isEncrypted) balancer.emplace(servers, certificate());
        if (isEncrypted && isAny) return {{balancer->url().port()}};
        for (auto& server : servers)
            addresses.push_back(isEncrypted ? Crowd::Address{balancer->url().port(),
                                                             "/" + std::to_string(addresses.size() + 1)}
                                            : Crowd::Address{server->url().port()});
        return addresses;
    }
    /// Returns the path of a self-signed certificate. The first call creates the file.
    QString certificate() {
        auto file = folder.filePath("server.pem");
        if (QFile::exists(file)) return file;
        QProcess openssl;
        openssl.start("openssl", QStringList{"req", "-x509", "-newkey", "ec", "-pkeyopt",
                                             "ec_paramgen_curve:P-256", "-nodes", "-days", "2", "-subj",
                                             "/CN=load", "-keyout", file, "-out", file});
        if (!openssl.waitForFinished() || openssl.exitCode())
            throw std::runtime_error("no certificate can be made");
        return file;
    }
    const char* verdict(bool isReached) {
        hasMissed |= !isReached;
        return isReached ? "reached" : "MISSED";
    }

    std::vector<int> cores{spareCore()}; ///< the core of each server
    QTemporaryDir folder;
    int serverCount = 0;
    std::optional<Balancer> balancer;
};

} // namespace

// carrom-load: measures `carrom-server` on one core. It starts its own servers on the loopback address, and
// never connects to any others.
int main(int argc, char** argv) try {
    qputenv("QT_NO_GLIB", "1");
    std::setvbuf(stdout, nullptr, _IOLBF, 0); // prints each line at once, even into a file
    QCoreApplication program(argc, argv);
    raiseFileLimit();

    const QStringList defaultFigures{"idle", "rate", "matches", "count"},
        allFigures = defaultFigures + QStringList{"storage", "shares", "standstill", "returns", "heals"};
    QCommandLineParser arguments;
    arguments.addHelpOption();
    arguments.addPositionalArgument("figures", "Any of " + allFigures.join(", ") +
                                                   "; the first four when none is named.");
    arguments.addOptions(
        {{"players", "idle, returns, heals: number of players (default of returns: 2100, of heals: 50).", "N",
          "5000"},
         {"encrypted", "idle, matches: the players come through an HAProxy, which encrypts."},
         {"idle", "idle: for how long.", "seconds", "35"},
         {"connections", "rate, storage, shares: number of connections.", "N", "1000"},
         {"seconds", "rate, storage, shares: duration for each kind of message.", "seconds", "5"},
         {"matches", "matches: how many.", "N", "2000"},
         {"playing", "matches: for how long.", "seconds", "30"},
         {"calls", "matches: number of matches with a voice call.", "N", "0"},
         {"servers",
          "shares, standstill, returns, heals, matches, count: number of servers, with one database.", "N",
          "1"},
         {"crashes", "count: how often the database of several servers crashes.", "N", "10"},
         {"requests", "count: how many.", "N", "100000"},
         {"cuts", "count: how often the line is cut.", "N", "10000"},
         {"kills",
          "count, standstill, returns: how often a server is killed (5 and 3 times in the latter); "
          "heals: how often the databases are lost, in each way (once).",
          "N", "100"}});
    // This program starts itself with these options to measure a server that only echoes messages.
    for (QCommandLineOption hiddenOption : {QCommandLineOption("echo"), {"port", "", "N"}}) {
        hiddenOption.setFlags(QCommandLineOption::HiddenFromHelp);
        arguments.addOption(hiddenOption);
    }
    arguments.process(program);
    if (arguments.isSet("echo")) return echo(arguments.value("port").toUShort());

    auto number = [&](const char* name, int least, int most) {
        return numberBetween(least, most, arguments, name);
    };
    auto figures = arguments.positionalArguments().empty() ? defaultFigures : arguments.positionalArguments();
    for (auto& figure : figures)
        if (!allFigures.contains(figure)) refuseOption("the measurements are " + allFigures.join(", "));

    int servers = number("servers", 1, 8);
    Load load;
    load.isEncrypted = arguments.isSet("encrypted");
    if (figures.contains("idle")) load.idle(number("players", 1, 20000), number("idle", 1, 600));
    if (figures.contains("rate")) load.rate(number("connections", 1, 20000), number("seconds", 1, 60));
    if (figures.contains("storage")) load.storage(number("connections", 1, 20000), number("seconds", 1, 60));
    if (figures.contains("shares"))
        load.shares(std::max(2, servers), number("connections", 1, 20000), number("seconds", 1, 60));
    if (figures.contains("standstill"))
        load.standstill(std::max(2, servers),
                        {.kills = arguments.isSet("kills") ? number("kills", 1, 1000) : 5});
    if (figures.contains("returns"))
        load.returns(std::max(3, servers), arguments.isSet("players") ? number("players", 1, 20000) : 2100,
                     arguments.isSet("kills") ? number("kills", 1, 100) : 3);
    if (figures.contains("heals"))
        load.heals(std::max(2, servers), arguments.isSet("players") ? number("players", 1, 20000) : 50,
                   arguments.isSet("kills") ? number("kills", 1, 100) : 1);
    if (figures.contains("matches"))
        load.matches(servers, number("matches", 1, 10000), number("playing", 1, 60),
                     number("calls", 0, 10000));
    if (figures.contains("count"))
        load.count(servers, {.requests = number("requests", 1, 1000000),
                             .cuts = number("cuts", 0, 100000),
                             .kills = number("kills", 0, 1000),
                             .crashes = number("crashes", 0, 1000)});
    return load.hasMissed;
} catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 2;
}
