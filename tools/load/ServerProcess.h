#pragma once

#include <QProcess>
#include <QUrl>

/// A server that this program has started. It is killed with this object, or with this program.
class ServerProcess {
public:
    struct Options {
        QStringList arguments;
        int core = -1;                     ///< the only one that it may use; -1: any
        QString program = "carrom-server"; ///< beside this one
    };

    /// Waits until it listens, on a port of its choice, or has ended.
    explicit ServerProcess(Options options);
    ~ServerProcess() { kill(); }

    /// Empty when it has refused to start.
    const QUrl& url() const { return address; }
    /// Without warning.
    void kill();
    /// Has it stand still, as one that is stuck, and go on.
    void freeze(bool on);
    /// On the same port. Throws what it has said when it refuses.
    void restart();
    /// Asks it to end if it hasn't, and gives its exit code; -1 for a crash.
    int end();

    /// All that it has said on standard error.
    std::string log();
    double residentMb() const;
    double processorSeconds() const;

private:
    void start(int port);
    QByteArray fact(const char* name) const;

    const Options options;
    QProcess process;
    QUrl address;
    std::string said;
};
