#pragma once

#include <QProcess>
#include <QTemporaryDir>

#include <array>
#include <optional>

/// Three machines that have all records together, as `tools/database` sets them up, on loopback addresses.
/// They are killed with this object, or with this program.
class Databases {
public:
    /// Waits until all three are there.
    Databases();
    ~Databases();

    static constexpr size_t Count = 3;
    /// For servers.
    std::string address() const;
    /// The one that leads; nothing while none does.
    std::optional<size_t> leader() const;
    /// One leads, and the two others have all that it has.
    bool areWhole() const;

    void start(size_t machine);
    /// All of it at once, as a power cut does.
    void kill(size_t machine);
    void killAll();
    void freeze(size_t machine, bool on);

private:
    QTemporaryDir folder;
    std::array<QProcess, Count> machines;
};
