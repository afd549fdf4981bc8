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
    auto frame = std::to_string(sentFrames++);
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
    size_t from = 0;
    bool isComplete = false;
    while (!isComplete) isComplete = sendPiece(message, from); // moves `from` to the next piece
}

void Channel::sendGradually(std::string message) {
    if (message.size() <= PieceSize) return sendFrame(Whole, message);
    queuedBytes += message.size();
    queuedMessages.push_back(std::move(message));
}

void Channel::sendPieces() {
    // The connection gets only a few pieces at a time, so that small messages don't wait long behind them.
    while (!queuedMessages.empty() && connection->backlog() < MostBacklog) {
        bool isComplete = sendPiece(queuedMessages.front(), sentBytes); // increases `sentBytes`
        if (!isComplete) continue;
        queuedBytes -= queuedMessages.front().size();
        sentBytes = 0;
        queuedMessages.pop_front();
    }
}

std::optional<std::string> Channel::nextFrame() {
    while (!protocolError) {
        // The next frame may have arrived before its turn.
        if (auto first = earlyFrames.begin(); first != earlyFrames.end() && first->first == nextNumber) {
            earlyBytes -= first->second.size();
            ++nextNumber;
            return std::move(earlyFrames.extract(first).mapped());
        }
        auto frame = connection->receive();
        if (!frame) break;
        // A frame consists of its number, a mark (whole message, piece or last piece) and bytes.
        uint64_t number = 0;
        auto [mark, error] = std::from_chars(frame->data(), frame->data() + frame->size(), number);
        if (frame->size() > LargestFrame) {
            protocolError = "a frame is too large";
            break;
        }
        if (error != std::errc() || (*mark != Whole && *mark != Piece && *mark != LastPiece)) {
            protocolError = "a malformed frame";
            break;
        }
        frame->erase(0, size_t(mark - frame->data())); // the number
        if (number == nextNumber) {
            ++nextNumber;
            return frame;
        }
        bool isRepeated = number < nextNumber || earlyFrames.contains(number);
        if (isRepeated) continue;
        earlyBytes += frame->size();
        earlyFrames.emplace(number, std::move(*frame));
        if (earlyFrames.size() > MostEarlyFrames || earlyBytes > MostEarlyBytes)
            protocolError = "a frame is missing";
    }
    return {};
}

std::optional<std::string> Channel::receive() {
    while (auto frame = nextFrame()) {
        char mark = frame->front();
        frame->erase(0, 1);
        if (mark == Whole) return frame;
        partialMessage += *frame;
        if (partialMessage.size() > largestMessage)
            protocolError = "a message is too large"; // `nextFrame` then returns nothing, so the loop ends
        else if (mark == LastPiece)
            return std::exchange(partialMessage, {});
    }
    return {};
}
