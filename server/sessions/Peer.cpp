#include "server/sessions/Peer.h"

#include "server/records/Records.h"

namespace {

constexpr size_t MostWaiting = size_t(Allowance::Most), MostWaitingBytes = 8 * Protocol::LargestRequest;
/// What may wait to be sent when more is said. A message by itself may be larger.
constexpr size_t MostBacklog = 4 << 20;

} // namespace

Peer::Peer(std::unique_ptr<Line> line, double clock, Burden& all)
    : all(all), channel(std::move(line), Protocol::LargestRequest), heard(clock) {}

void Peer::read(double clock) {
    while (ending.empty()) {
        auto message = channel.receive();
        if (!message) break;
        heard = clock;
        inboxBytes += message->size();
        carry(own + message->size());
        inbox.push_back(std::move(*message));
        if (inbox.size() > MostWaiting || inboxBytes > MostWaitingBytes) end("a flood");
        if (all.bytes > all.most) all.onTooMuch();
    }
    if (channel.fault()) end(channel.fault());
    if (clock - heard > Protocol::SilenceSeconds) end(Silence);
}

Json* Peer::next(double clock, double perSecond) {
    if (inbox.empty() || !ending.empty()) return nullptr;
    if (inHand) return &*inHand;
    if (perSecond > 0) {
        for (auto& one : allowances)
            if (one && !one->hasSome(clock, perSecond)) return nullptr;
        for (auto& one : allowances)
            if (one) --one->left;
    }
    inHand = Tree::parse(inbox.front());
    if (inHand->is_object()) return &*inHand;
    end("a malformed message");
    return nullptr;
}

void Peer::done() {
    inboxBytes -= inbox.front().size();
    carry(own - inbox.front().size());
    inbox.pop_front();
    inHand.reset();
    seed.reset();
}

void Peer::say(std::string message, uint64_t batch) {
    if (!ending.empty()) return;
    if (heldBytes + channel.backlog() > MostBacklog) return end("it doesn't take what is sent");
    heldBytes += message.size();
    carry(own + message.size());
    held.emplace_back(batch, std::move(message));
    if (all.bytes > all.most) all.onTooMuch();
}

void Peer::release(const Records& records) {
    for (; !held.empty() && records.isKept(held.front().first); held.pop_front()) {
        heldBytes -= held.front().second.size();
        channel.sendAtLeisure(std::move(held.front().second));
    }
    channel.sendPieces();
    if (own) carry(inboxBytes + heldBytes + channel.backlog());
}

void Peer::end(std::string why) {
    if (!ending.empty()) return;
    ending = std::move(why);
    held.clear();
    heldBytes = 0;
    carry(inboxBytes);
    channel.send(jsonText({{"op", "bye"}, {"reason", ending}}));
}
