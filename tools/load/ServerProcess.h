#pragma once

#include <QProcess>
#include <QUrl>

/// A server process that this program has started. It is killed when this object is destroyed or this program
/// ends.
class ServerProcess {
public:
    struct Options {
        QStringList arguments;
        int core = -1;                     ///< the only core that the server may use; -1 for any core
        QString program = "carrom-server"; ///< in the same folder as this program
    };

    /// Starts the server on a free port. Waits until it accepts connections, or has ended.
    explicit ServerProcess(Options options);
    ~ServerProcess() { kill(); }

    /// Returns the server's address, or an empty URL if it didn't start.
    const QUrl& url() const { return address; }
    /// Kills the server without warning.
    void kill();
    /// Pauses the process if `on` is true, to simulate a server that hangs. Otherwise lets it continue.
    void freeze(bool on);
    /// Kills the server and starts it again on the same port. Throws a `std::runtime_error` with its error
    /// messages if it doesn't start.
    void restart();
    /// Asks the server to end if it is still running. Returns its exit code, or -1 after a crash.
    int end();

    /// Returns everything that the server has written to standard error.
    std::string log();
    double residentMb() const;
    double processorSeconds() const;

private:
    void start(int port);
    QByteArray readProcFile(const char* name) const;

    const Options options;
    QProcess process;
    QUrl address;
    std::string errorOutput;
};
