#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

/// One end of a connection that carries frames of bytes. There are no callbacks, so call `receive` and
/// `isOpen` regularly. Destroying the object closes the connection, after all frames have been sent.
class Connection {
public:
    virtual ~Connection() = default;
    /// Sends a frame. This is also allowed while the connection is still being established.
    virtual void send(std::string frame) = 0;
    /// Returns the next frame that has arrived, or nothing. Works also after the connection has closed.
    virtual std::optional<std::string> receive() = 0;
    /// False once the connection is known to be closed.
    virtual bool isOpen() const = 0;
    /// Bytes that wait in the send queue.
    virtual size_t backlog() const = 0;
    /// IP address of the other end; empty for the local machine. Of an IPv6 address, returns only the part
    /// that all devices of a household share.
    virtual std::string origin() const { return {}; }
};

/// Returns the first three numbers of an IP address, which identify its network. The server has limits for
/// each network, because one person can use many of its addresses.
std::string networkOf(const std::string& origin);

/// Creates both ends of a connection within this process.
std::array<std::unique_ptr<Connection>, 2> connectionPair();

/// Interface through which the app connects to its server.
class ServerConnector {
public:
    virtual ~ServerConnector() = default;
    /// Identifies the server. Secrets and cached records are stored under this address.
    virtual std::string address() const = 0;
    /// Opens a new connection to the server. If this fails, the returned connection closes.
    virtual std::unique_ptr<Connection> openConnection() = 0;
    /// Number of the server that the next connection leads to. 0 means any server.
    int shard = 0;

    /// True if the device has a network. This doesn't mean that the server answers.
    bool isReachable() const { return !isOffline && hasNetwork(); }

    /// Tools and tests set this to simulate a lost network.
    bool isOffline = false;

private:
    virtual bool hasNetwork() const { return true; }
};
