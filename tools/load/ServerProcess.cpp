/*
 * Runs a server as a child process and controls it with signals and blocking waits, so no event
 * loop is needed. The server chooses its port at the first start and prints its address, which
 * `start` reads from standard output. `restart` takes the port from that address, so clients can
 * keep using the same URL. The measurements come from the process's files in /proc.
 */
#include "load/ServerProcess.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>

#include <csignal>
#include <sched.h>
#include <sys/prctl.h>
#include <unistd.h>

namespace {
constexpr int NoTimeout = -1;
} // namespace

ServerProcess::ServerProcess(Options given) : options(std::move(given)) {
    // Runs in the child before the server is executed, at each start. If the core can't be set,
    // the child exits, and `start` sees a server that ended without an address.
    process.setChildProcessModifier([core = options.core] {
        prctl(PR_SET_PDEATHSIG, SIGKILL); // ends the server if this program ends
        if (core < 0) return;             // the server may use any core
        cpu_set_t cores;
        CPU_ZERO(&cores);
        CPU_SET(core, &cores);
        if (sched_setaffinity(0, sizeof cores, &cores) != 0) _exit(1);
    });
    constexpr int AnyPort = 0;
    start(AnyPort);
}

// Starts the server, and waits until it prints its address. If the server ends before that, `address` stays
// empty.
void ServerProcess::start(int port) {
    address.clear();
    process.start(QDir(QCoreApplication::applicationDirPath()).filePath(options.program),
                  QStringList{"--port", QString::number(port)} + options.arguments);
    // Output may arrive in pieces, so wait until a whole line is there.
    while (!process.canReadLine()) {
        bool hasEnded = !process.waitForReadyRead(NoTimeout);
        if (hasEnded) {
            process.waitForFinished(NoTimeout);
            return;
        }
    }
    // The first line ends with the server's address.
    address = QString(process.readLine().trimmed().split(' ').last());
}

void ServerProcess::kill() {
    process.kill();
    process.waitForFinished(NoTimeout);
}

void ServerProcess::freeze(bool on) { ::kill(pid_t(process.processId()), on ? SIGSTOP : SIGCONT); }

void ServerProcess::restart() {
    kill();
    // The port is read before `start` clears the address.
    start(address.port());
    if (address.isEmpty()) throw std::runtime_error("the server doesn't start again: " + log());
}

int ServerProcess::end() {
    process.terminate();
    process.waitForFinished(NoTimeout);
    constexpr int Crashed = -1;
    return process.exitStatus() == QProcess::NormalExit ? process.exitCode() : Crashed;
}

std::string ServerProcess::log() {
    if (process.state() == QProcess::Running) process.waitForReadyRead(0);
    // Reading empties QProcess's buffer, so `errorOutput` keeps the text for later calls.
    return errorOutput += process.readAllStandardError().toStdString();
}

QByteArray ServerProcess::readProcFile(const char* name) const {
    QFile file(QString("/proc/%1/%2").arg(process.processId()).arg(name));
    if (!file.open(QFile::ReadOnly)) throw std::runtime_error("the server has ended");
    return file.readAll();
}

double ServerProcess::residentMb() const {
    // The second field counts memory pages. For example, 25000 pages of 4096 bytes are 102.4 MB.
    double residentPages = readProcFile("statm").split(' ')[1].toDouble();
    return residentPages * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

double ServerProcess::processorSeconds() const {
    // The program's name is in parentheses and may contain spaces, so count the fields after the
    // last parenthesis. With 100 ticks per second, 250 user and 50 system ticks give 3 seconds.
    auto fields = readProcFile("stat").split(')').last().trimmed().split(' ');
    constexpr int UserTicks = 11, SystemTicks = 12; // indexes among the fields after the program's name
    return (fields[UserTicks].toDouble() + fields[SystemTicks].toDouble()) / double(sysconf(_SC_CLK_TCK));
}
