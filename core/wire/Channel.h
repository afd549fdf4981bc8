#pragma once

#include "platform/Line.h"

#include <cstdint>
#include <deque>
#include <map>
#include <string_view>

/// Whole messages of any size, each once and in order, over a line that may double and reorder its frames.
///
/// A frame is its number, a mark and bytes: `7 {...}` is a whole message, `8+...` a piece of a large one, and
/// `9....` its last piece.
class Channel {
public:
    static constexpr size_t LargestFrame = 64 * 1024, PieceSize = 32 * 1024;

    /// `largest` is the size of the largest message that is taken.
    Channel(std::unique_ptr<Line> line, size_t largest) : line(std::move(line)), largest(largest) {}

    void send(std::string_view message);
    /// As `send`, but a large message goes only as fast as the line takes it, and small ones overtake it. An
    /// end uses this or `send` for its large messages, not both.
    void sendAtLeisure(std::string message);
    /// Goes on with those.
    void sendPieces();
    /// Bytes that have not left yet.
    size_t backlog() const { return waitingBytes + line->backlog(); }

    /// The next whole message. Nothing more comes after a `fault`.
    std::optional<std::string> receive();
    /// Bytes of messages that are not whole yet, with what the smallest frame takes to keep.
    size_t unfinished() const { return pieces.size() + earlyBytes + 96 * early.size(); }
    /// Frames taken so far: a sign of life also while a large message is on its way.
    uint64_t framesHeard() const { return expected; }
    /// How the other end broke the rules; null while it hasn't.
    const char* fault() const { return broken; }
    bool isOpen() const { return line->isOpen(); }

private:
    void sendFrame(char mark, std::string_view bytes);
    /// Sends the piece that begins at `from`; says whether it was the last.
    bool sendPiece(std::string_view message, size_t& from);
    /// The next frame in order, from its mark on.
    std::optional<std::string> nextFrame();

    const std::unique_ptr<Line> line;
    const size_t largest;
    const char* broken = nullptr;

    uint64_t sent = 0;
    std::deque<std::string> waiting;
    size_t waitingBytes = 0, sentOfFirst = 0;

    uint64_t expected = 0;
    std::map<uint64_t, std::string> early;
    size_t earlyBytes = 0;
    std::string pieces;
};
