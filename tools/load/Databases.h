#pragma once

#include <QProcess>
#include <QTemporaryDir>

#include <array>
#include <optional>

/// Three simulated machines on loopback addresses. `tools/database` runs a replicated database on them. They
/// are killed when this object is destroyed or this program ends.
class Databases {
public:
    /// Waits until all three databases are running.
    Databases();
    ~Databases();

    static constexpr size_t Count = 3;
    /// Returns the address with which servers connect to the databases.
    std::string address() const;
    /// Returns the index of the leading database, or nothing if there is none.
    std::optional<size_t> leader() const;
    /// True if a database leads, and the other two have all of its data.
    bool areInSync() const;

    void start(size_t machine);
    /// Kills all processes of a machine at once, like a power cut.
    void kill(size_t machine);
    void killAll();
    void freeze(size_t machine, bool on);

private:
    QTemporaryDir folder;
    std::array<QProcess, Count> machines;
};
