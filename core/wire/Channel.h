#pragma once

#include "platform/Connection.h"

#include <cstdint>
#include <deque>
#include <map>
#include <string_view>

/// Sends and receives whole messages of any size over a connection. Each message arrives once and in order,
/// even if the connection repeats or reorders its frames.
///
/// A frame consists of its number, a mark and bytes, such as `7 {"op":"bye"}`. The mark is a blank for a
/// whole message, "+" for a piece of a large message, and "." for its last piece.
class Channel {
public:
    static constexpr size_t LargestFrame = 64 * 1024, PieceSize = 32 * 1024;

    /// `largestMessage` is the size of the largest message that the channel accepts from the other end.
    Channel(std::unique_ptr<Connection> connection, size_t largestMessage)
        : connection(std::move(connection)), largestMessage(largestMessage) {}

    void send(std::string_view message);
    /// Like `send`, but a large message is queued, and sent only as fast as the connection allows. Small
    /// messages can overtake it. Each end must send all its large messages with the same function, this one
    /// or `send`.
    void sendGradually(std::string message);
    /// Sends more pieces of the queued large messages.
    void sendPieces();
    /// Bytes that still wait to be sent.
    size_t backlog() const { return queuedBytes + connection->backlog(); }

    /// Returns the next whole message, or nothing. After a `fault`, there are no more messages.
    std::optional<std::string> receive();
    /// Memory that incomplete messages and out-of-order frames use, in bytes.
    size_t incompleteBytes() const { return partialMessage.size() + earlyBytes + 96 * earlyFrames.size(); }
    /// Number of frames received so far. If it grows, the other end is alive, even while a large message is
    /// still arriving.
    uint64_t receivedFrames() const { return nextNumber; }
    /// Describes how the other end has violated the protocol. Null if it hasn't.
    const char* fault() const { return protocolError; }
    bool isOpen() const { return connection->isOpen(); }

private:
    void sendFrame(char mark, std::string_view bytes);
    /// Sends the piece that begins at `from`. Returns true if it was the last piece of the message.
    bool sendPiece(std::string_view message, size_t& from);
    /// Returns the next frame in order, without its number.
    std::optional<std::string> nextFrame();

    const std::unique_ptr<Connection> connection;
    const size_t largestMessage;
    const char* protocolError = nullptr;

    uint64_t sentFrames = 0;
    std::deque<std::string> queuedMessages;
    size_t queuedBytes = 0, sentBytes = 0;

    uint64_t nextNumber = 0;
    std::map<uint64_t, std::string> earlyFrames;
    size_t earlyBytes = 0;
    std::string partialMessage;
};
