#include "server/sessions/Peer.h"

#include "server/records/Records.h"
#include "wire/Protocol.h"

namespace {

/// More than a game that keeps to its limits can have on its way.
constexpr size_t MostWaiting = 2 * (Protocol::MostUnanswered + Protocol::MostListeners);
constexpr size_t MostWaitingBytes = 8 * Protocol::LargestRequest;
constexpr size_t MostBacklog = Protocol::LargestAnswer;

} // namespace

Peer::Peer(std::unique_ptr<Line> line, double clock)
    : channel(std::move(line), Protocol::LargestRequest), heard(clock), credit(MostWaiting), credited(clock) {
}

void Peer::read(double clock) {
    while (ending.empty()) {
        auto message = channel.receive();
        if (!message) break;
        heard = clock;
        inboxBytes += message->size();
        inbox.push_back(std::move(*message));
        if (inbox.size() > MostWaiting || inboxBytes > MostWaitingBytes) end("a flood");
    }
    if (channel.fault()) end(channel.fault());
    if (clock - heard > Protocol::SilenceSeconds) end(Silence);
}

Json* Peer::next(double clock, double perSecond) {
    if (inbox.empty() || !ending.empty()) return nullptr;
    if (inHand) return &*inHand;
    if (perSecond > 0) {
        credit = std::min<double>(credit + (clock - std::exchange(credited, clock)) * perSecond, MostWaiting);
        if (credit < 1) return nullptr;
        --credit;
    }
    inHand = Tree::parse(inbox.front());
    if (inHand->is_object()) return &*inHand;
    end("a malformed message");
    return nullptr;
}

void Peer::done() {
    inboxBytes -= inbox.front().size();
    inbox.pop_front();
    inHand.reset();
    seed.reset();
}

void Peer::say(std::string message, uint64_t batch) {
    if (!ending.empty()) return;
    heldBytes += message.size();
    held.emplace_back(batch, std::move(message));
    if (heldBytes + channel.backlog() > MostBacklog) end("it doesn't take what is sent");
}

void Peer::release(const Records& records) {
    for (; !held.empty() && records.isKept(held.front().first); held.pop_front()) {
        heldBytes -= held.front().second.size();
        channel.sendAtLeisure(std::move(held.front().second));
    }
    channel.sendPieces();
}

void Peer::end(std::string why) {
    if (!ending.empty()) return;
    ending = std::move(why);
    held.clear();
    channel.send(jsonText({{"op", "bye"}, {"reason", ending}}));
}
