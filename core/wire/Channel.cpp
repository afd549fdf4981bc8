#include "wire/Channel.h"

#include <charconv>
#include <utility>

namespace {
constexpr char Whole = ' ', Piece = '+', LastPiece = '.';
/// Pieces of large messages are sent only while fewer bytes than this wait in the connection. So a small
/// message doesn't wait long behind them.
constexpr size_t MostBacklog = 4 * Channel::PieceSize;
constexpr size_t MostEarlyFrames = 1024, MostEarlyBytes = 16 * Channel::LargestFrame;
} // namespace

void Channel::sendFrame(char mark, std::string_view bytes) {
    auto frame = std::to_string(sent++);
    frame.reserve(frame.size() + 1 + bytes.size());
    connection->send(std::move(frame.append(1, mark).append(bytes)));
}

bool Channel::sendPiece(std::string_view message, size_t& from) {
    auto piece = message.substr(from, PieceSize);
    from += piece.size();
    sendFrame(from == message.size() ? LastPiece : Piece, piece);
    return from == message.size();
}

void Channel::send(std::string_view message) {
    if (message.size() <= PieceSize) return sendFrame(Whole, message);
    for (size_t from = 0; !sendPiece(message, from);) {
    }
}

void Channel::sendAtLeisure(std::string message) {
    if (message.size() <= PieceSize) return sendFrame(Whole, message);
    waitingBytes += message.size();
    waiting.push_back(std::move(message));
}

void Channel::sendPieces() {
    while (!waiting.empty() && connection->backlog() < MostBacklog) {
        if (!sendPiece(waiting.front(), sentOfFirst)) continue;
        waitingBytes -= std::exchange(sentOfFirst, 0);
        waiting.pop_front();
    }
}

std::optional<std::string> Channel::nextFrame() {
    while (!broken) {
        if (auto first = early.begin(); first != early.end() && first->first == expected) {
            earlyBytes -= first->second.size();
            ++expected;
            return std::move(early.extract(first).mapped());
        }
        auto frame = connection->receive();
        if (!frame) break;
        uint64_t number = 0;
        auto [mark, error] = std::from_chars(frame->data(), frame->data() + frame->size(), number);
        if (frame->size() > LargestFrame)
            broken = "a frame is too large";
        else if (error != std::errc() || (*mark != Whole && *mark != Piece && *mark != LastPiece))
            broken = "a malformed frame";
        else if (frame->erase(0, size_t(mark - frame->data())); number == expected) {
            ++expected;
            return frame;
        } else if (number > expected && early.emplace(number, *frame).second) {
            earlyBytes += frame->size();
            if (early.size() > MostEarlyFrames || earlyBytes > MostEarlyBytes) broken = "a frame is missing";
        }
    }
    return {};
}

std::optional<std::string> Channel::receive() {
    while (auto frame = nextFrame()) {
        char mark = frame->front();
        frame->erase(0, 1);
        if (mark == Whole) return frame;
        pieces += *frame;
        if (pieces.size() > largest)
            broken = "a message is too large";
        else if (mark == LastPiece)
            return std::exchange(pieces, {});
    }
    return {};
}
