/*
 * Starts one child process for each simulated machine and asks the databases about their state
 * through PostgreSQL connections. The constructor starts all processes, then polls `areInSync`
 * until replication works, a process ends or the time is up. Afterwards, `kill` and `start` take a
 * machine down and bring it back with the same folder and addresses, while `leader` and
 * `areInSync` open a new connection for each question.
 */
#include "load/Databases.h"

#include "server/storage/PostgresConnection.h"

#include <QCoreApplication>
#include <QDir>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <sys/prctl.h>
#include <thread>

namespace fs = std::filesystem;
using namespace std::chrono_literals;

namespace {

constexpr auto LongestStart = 2min;

/// Returns a machine's loopback address. After the last machine, the first one follows again.
QString addressOf(size_t machine) { return "127.0.0." + QString::number(2 + machine % Databases::Count); }

} // namespace

Databases::Databases() {
    // The databases may run as another user, who must be able to enter the folder.
    fs::permissions(folder.path().toStdString(), fs::perms::others_exec, fs::perm_options::add);
    for (size_t i = 0; i < Count; ++i) {
        // Runs in the child before the program is executed, so it must be set before `start`. It
        // also works when this program is killed and no destructor runs.
        auto dieWithThisProgram = [] { prctl(PR_SET_PDEATHSIG, SIGKILL); };
        machines[i].setChildProcessModifier(dieWithThisProgram);
        start(i);
    }
    auto awaitStart = [&]() -> std::string {
        for (auto end = std::chrono::steady_clock::now() + LongestStart;
             std::chrono::steady_clock::now() < end; std::this_thread::sleep_for(1s)) {
            // No event loop runs here, so `waitForFinished(0)` lets QProcess notice an exit. It
            // returns false if the process had already ended before, hence the second check.
            for (auto& machine : machines)
                if (machine.waitForFinished(0) || machine.state() == QProcess::NotRunning)
                    return machine.readAllStandardError().trimmed().toStdString();
            if (areInSync()) return {};
        }
        return "the three databases don't find together";
    };
    auto error = awaitStart();
    if (error.empty()) return;
    // The destructor doesn't run if the constructor throws.
    killAll();
    throw std::runtime_error(error);
}

Databases::~Databases() { killAll(); }

void Databases::killAll() {
    for (size_t i = 0; i < Count; ++i) kill(i);
}

std::string Databases::address() const {
    QStringList hosts;
    for (size_t i = 0; i < Count; ++i) hosts << addressOf(i);
    return QString("host=%1 user=postgres dbname=postgres sslmode=require sslcert=%2/database.crt "
                   "sslkey=%2/database.key")
        .arg(hosts.join(','), folder.path())
        .toStdString();
}

std::optional<size_t> Databases::leader() const try {
    auto leaderAddress = PostgresConnection(address(), "carrom-load").endpoint();
    // A prefix identifies the machine, because the three addresses differ only in their last
    // digit.
    for (size_t i = 0; i < Count; ++i)
        if (leaderAddress.starts_with(addressOf(i).toStdString())) return i;
    return {};
} catch (const std::runtime_error&) {
    return {};
}

bool Databases::areInSync() const try {
    // Sorting makes the text independent of the order of the rows. A replica that is still
    // catching up isn't streaming, so its row is missing and the comparison fails.
    return PostgresConnection(address(), "carrom-load")
               .run("SELECT string_agg(sync_state, ' ' ORDER BY sync_state) FROM pg_stat_replication "
                    "WHERE state = 'streaming'")
               .text(0, 0) == "async sync"; // one database confirms each commit, and the other one follows
} catch (const std::runtime_error&) {
    return false;
}

void Databases::start(size_t machine) {
    auto& process = machines[machine];
    process.setWorkingDirectory(folder.path());
    // The machine's own address comes first, then the other two. For machine 2, the numbers 3 and
    // 4 wrap around to machines 0 and 1.
    process.start(QDir(QCoreApplication::applicationDirPath()).filePath("../tools/database"),
                  {"--try", folder.filePath(QString::number(machine)), addressOf(machine),
                   addressOf(machine + 1), addressOf(machine + 2)});
    process.waitForStarted();
}

void Databases::kill(size_t machine) {
    machines[machine].kill();
    // QProcess can't start a program again before the old process has ended.
    machines[machine].waitForFinished();
}

// Stops or continues all processes in the machine's process namespace.
void Databases::freeze(size_t machine, bool on) {
    auto namespaceOf = [](const fs::path& process, const char* name) {
        std::error_code isGone;
        return fs::read_symlink(process / "ns" / name, isGone);
    };
    // The machine's first process has created the namespace for its children, but isn't in it.
    auto pidNamespace =
        namespaceOf("/proc/" + std::to_string(machines[machine].processId()), "pid_for_children");
    // Entries that aren't processes, such as "meminfo", give the number 0 and are skipped.
    for (int round = 0; round < 3; ++round) // again, because processes may have started meanwhile
        for (auto& process : fs::directory_iterator("/proc"))
            if (int id = std::atoi(process.path().filename().c_str());
                id && namespaceOf(process, "pid") == pidNamespace)
                ::kill(id, on ? SIGSTOP : SIGCONT);
}
