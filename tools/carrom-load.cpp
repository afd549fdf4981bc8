#include "load/Contest.h"
#include "load/Ordeal.h"
#include "load/ServerProcess.h"
#include "load/Talks.h"
#include "serve/Service.h"
#include "wire/CallProtocol.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTemporaryDir>
#include <QWebSocket>

#include <cstdio>
#include <ctime>
#include <sched.h>
#include <sys/socket.h>

namespace {

constexpr double MostMb = 500, LeastShareOfEcho = 0.5, LongestWayMs = 20;

/// All that the library and the loop can do on a core.
int echo(quint16 port) {
    QWebSocketServer door({}, QWebSocketServer::NonSecureMode);
    if (!door.listen(QHostAddress::LocalHost, port)) return 1;
    ::listen(int(door.socketDescriptor()), SOMAXCONN);
    QObject::connect(&door, &QWebSocketServer::newConnection, [&] {
        while (auto* socket = door.nextPendingConnection())
            QObject::connect(socket, &QWebSocket::binaryMessageReceived, socket,
                             &QWebSocket::sendBinaryMessage);
    });
    std::printf("Listening on ws://127.0.0.1:%d\n", door.serverPort());
    return QCoreApplication::exec();
}

/// Gives up the last core that this program may use, for the servers.
int spareCore() {
    cpu_set_t cores;
    sched_getaffinity(0, sizeof cores, &cores);
    int last = CPU_SETSIZE - 1;
    while (!CPU_ISSET(last, &cores)) --last;
    if (CPU_COUNT(&cores) > 1) CPU_CLR(last, &cores);
    sched_setaffinity(0, sizeof cores, &cores);
    return last;
}

/// How busy a server and this program have been since it was made, in percent of a core.
class Busy {
public:
    explicit Busy(ServerProcess& server) : process(server) { since.start(); }
    double server() const { return share(process.processorSeconds() - serverBefore); }
    double load() const { return share(double(std::clock() - loadBefore) / CLOCKS_PER_SEC); }

private:
    double share(double seconds) const { return seconds * 1e11 / double(since.nsecsElapsed()); }

    ServerProcess& process;
    const double serverBefore = process.processorSeconds();
    const std::clock_t loadBefore = std::clock();
    QElapsedTimer since;
};

class Load {
public:
    void idle(int players, int seconds) {
        auto server = newServer();
        double empty = server->residentMb();
        Crowd crowd(server->url().port(), false);
        QElapsedTimer joining;
        joining.start();
        crowd.join(players);
        std::printf("%d players signed in within %.1f s\n", players, double(joining.elapsed()) / 1000);
        Busy busy(*server);
        crowd.idle(seconds);
        double resident = server->residentMb();
        std::printf("  idle for %d s: %.0f MB resident (%.0f MB without them), %.0f %% of the core; at most "
                    "%.0f MB: %s\n",
                    seconds, resident, empty, busy.server(), MostMb, verdict(resident <= MostMb));
    }

    void rate(int connections, int seconds) {
        auto read = [](auto& uid, int64_t) { return R"("op":"get","at":"default/Y/)" + uid + "/m\""; };
        auto write = [](auto& uid, int64_t turn) {
            return R"("op":"write","values":{"presence/P/)" + uid + (turn % 2 ? "\":1}" : "\":2}");
        };
        std::printf("%d connections, one message in flight each, %d s\n", connections, seconds);
        auto measure = [&](const char* name, ServerProcess& server, bool isEcho,
                           const Crowd::Request& request) {
            if (server.url().isEmpty()) throw std::runtime_error(server.log());
            Crowd crowd(server.url().port(), isEcho);
            crowd.join(connections);
            crowd.press(0.5, request);
            Busy busy(server);
            auto rate = crowd.press(seconds, request);
            std::printf(
                "  %-10s %7.0f a second, half within %5.1f ms, 99 %% within %5.1f ms; busy: server %3.0f %%, "
                "load %3.0f %%",
                name, rate.perSecond, rate.medianMs, rate.ms99, busy.server(), busy.load());
            if (!isEcho && rate.perSecond / connections > 0.9 * Server::Options{}.requestsPerSecond)
                std::printf(" (near the pace that a line is allowed: take more connections)");
            return rate.perSecond;
        };
        ServerProcess bare({{"--echo"}, core, "carrom-load"});
        double echoes = measure("echo", bare, true, read);
        bare.kill();
        std::printf("\n");
        for (auto& [name, request] :
             {std::pair<const char*, Crowd::Request>{"read", read}, {"kept write", write}}) {
            double share = measure(name, *newServer(), false, request) / echoes;
            std::printf("; %.2f of the echo: %s\n", share, verdict(share >= LeastShareOfEcho));
        }
    }

    void matches(int count, int seconds, int calls) {
        auto server = newServer(calls ? AnyCore : core); // calls have a thread of their own
        Crowd crowd(server->url().port(), false);
        Contest contest(crowd);
        QElapsedTimer beginning;
        beginning.start();
        crowd.join(2 * count);
        std::printf("%d players signed in within %.1f s", 2 * count, double(beginning.restart()) / 1000);
        contest.begin();
        std::printf(", and in matches %.1f s later\n", double(beginning.elapsed()) / 1000);
        auto callsAt = server->url();
        callsAt.setPath(CallProtocol::Path);
        std::optional<Talks> talks;
        if (calls) talks.emplace(callsAt, contest.callTickets(size_t(calls)));
        contest.play(10); // until all have begun to aim
        Busy busy(*server);
        auto ways = contest.play(seconds);
        auto voices = talks ? talks->end() : Waits();
        Waits together;
        for (auto* kind : {&ways.aims, &ways.shots, &ways.boards}) together.add(*kind);
        for (auto& [name, all] : {std::pair<const char*, Waits&>{"aims", ways.aims},
                                  {"shots", ways.shots},
                                  {"boards", ways.boards},
                                  {"all", together}}) {
            std::printf("  %-6s %6.0f a second, half within %5.1f ms, 99 %% within %5.1f ms\n", name,
                        double(all.size()) / seconds, all.within(0.5), all.within(0.99));
        }
        if (calls)
            std::printf("  voices of %d calls: half within %5.1f ms, 99 %% within %5.1f ms\n", calls,
                        voices.within(0.5), voices.within(0.99));
        std::printf(
            "  busy: server %.0f %%, load %.0f %%; %.0f MB resident; 99 %% of all within %.0f ms: %s\n",
            busy.server(), busy.load(), server->residentMb(), LongestWayMs,
            verdict(together.within(0.99) <= LongestWayMs));
    }

    void count(Ordeal ordeal) {
        QElapsedTimer since;
        since.start();
        auto outcome = ordeal.run(*newServer());
        std::printf(
            "%ld requests answered through %d cuts and %d kills in %.0f s (%ld asked again as offline)\n"
            "  %ld done twice, %ld lost: %s\n",
            outcome.answered, outcome.cuts, outcome.kills, double(since.elapsed()) / 1000, outcome.askedAgain,
            outcome.twice, outcome.lost,
            verdict(outcome.answered == ordeal.requests && !outcome.twice && !outcome.lost));
    }

    bool hasMissed = false;

private:
    static constexpr int AnyCore = -1;
    std::unique_ptr<ServerProcess> newServer() { return newServer(core); }
    std::unique_ptr<ServerProcess> newServer(int core) {
        if (!folder.isValid()) throw std::runtime_error(folder.errorString().toStdString());
        auto server = std::make_unique<ServerProcess>(
            ServerProcess::Options{{"--data", folder.filePath(QString::number(++servers))}, core});
        if (server->url().isEmpty())
            throw std::runtime_error("carrom-server doesn't start: " + server->log());
        return server;
    }
    const char* verdict(bool isReached) {
        hasMissed |= !isReached;
        return isReached ? "reached" : "MISSED";
    }

    const int core = spareCore();
    QTemporaryDir folder;
    int servers = 0;
};

} // namespace

// Measures carrom-server on one core. It starts its own servers, on the loopback address, and talks to no
// other.
int main(int argc, char** argv) try {
    qputenv("QT_NO_GLIB", "1");
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    QCoreApplication program(argc, argv);
    raiseFileLimit();

    QCommandLineParser line;
    line.addHelpOption();
    line.addPositionalArgument("figures", "Any of idle, rate, matches and count; all when none is named.");
    line.addOptions({{"players", "idle: how many.", "N", "5000"},
                     {"idle", "idle: for how long.", "seconds", "35"},
                     {"connections", "rate: how many.", "N", "1000"},
                     {"seconds", "rate: for how long, each kind of message.", "seconds", "5"},
                     {"matches", "matches: how many.", "N", "2000"},
                     {"playing", "matches: for how long.", "seconds", "30"},
                     {"calls", "matches: in how many they talk.", "N", "0"},
                     {"requests", "count: how many.", "N", "100000"},
                     {"cuts", "count: how often the line is cut.", "N", "10000"},
                     {"kills", "count: how often the server is killed.", "N", "100"}});
    for (QCommandLineOption own : {QCommandLineOption("echo"), {"port", "", "N"}}) {
        own.setFlags(QCommandLineOption::HiddenFromHelp);
        line.addOption(own);
    }
    line.process(program);
    if (line.isSet("echo")) return echo(line.value("port").toUShort());

    auto number = [&](const char* name, int least, int most) {
        bool isNumber = false;
        int value = line.value(name).toInt(&isNumber);
        if (isNumber && value >= least && value <= most) return value;
        throw std::runtime_error(QString("--%1 is %2 to %3").arg(name).arg(least).arg(most).toStdString());
    };
    const QStringList all{"idle", "rate", "matches", "count"};
    auto figures = line.positionalArguments().empty() ? all : line.positionalArguments();
    for (auto& figure : figures)
        if (!all.contains(figure)) throw std::runtime_error("the figures are idle, rate, matches and count");

    Load load;
    if (figures.contains("idle")) load.idle(number("players", 1, 20000), number("idle", 1, 600));
    if (figures.contains("rate")) load.rate(number("connections", 1, 20000), number("seconds", 1, 60));
    if (figures.contains("matches"))
        load.matches(number("matches", 1, 10000), number("playing", 1, 60), number("calls", 0, 10000));
    if (figures.contains("count"))
        load.count({number("requests", 1, 1000000), number("cuts", 0, 100000), number("kills", 0, 1000)});
    return load.hasMissed;
} catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 2;
}
