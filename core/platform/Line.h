#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

/// One end of a connection that carries frames of bytes. Destroying it closes the connection, after what was
/// sent. Nothing calls back: its owner looks at it when it is stepped.
class Line {
public:
    virtual ~Line() = default;
    /// Also while it is still being connected.
    virtual void send(std::string frame) = 0;
    /// The next frame that has arrived, also after the line has closed.
    virtual std::optional<std::string> receive() = 0;
    /// False from the moment it is known that nothing more will come.
    virtual bool isOpen() const = 0;
    /// Bytes that were sent and have not left yet.
    virtual size_t backlog() const = 0;
    /// The address of the machine, or the household, at the other end; empty where that is this machine.
    virtual std::string origin() const { return {}; }
};

/// Whoever has one address there may have all: the first three numbers of an origin, of either kind.
std::string networkOf(const std::string& origin);

/// The two ends of a line within this process.
std::array<std::unique_ptr<Line>, 2> linePair();

/// The role of whoever connects the game with its server.
class Lines {
public:
    virtual ~Lines() = default;
    /// Names the server: secrets and cached records are kept under it.
    virtual std::string address() const = 0;
    /// A new line to it. One that can't be made closes.
    virtual std::unique_ptr<Line> dial() = 0;
    /// Which of several servers with the same records the next line leads to, by its number; 0: any of them.
    int shard = 0;

    /// Whether the device has a way there. It doesn't say that the server answers.
    bool isReachable() const { return !isCut && hasNetwork(); }

    /// Tools and tests pull the plug here.
    bool isCut = false;

private:
    virtual bool hasNetwork() const { return true; }
};
