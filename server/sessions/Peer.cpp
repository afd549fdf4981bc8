#include "server/sessions/Peer.h"

#include "server/records/Records.h"

namespace {

constexpr size_t MostWaitingBytes = 8 * Protocol::LargestRequest;
/// Limit for the bytes that wait to be sent. It is checked before a message is added, so a single message may
/// be larger.
constexpr size_t MostBacklog = 4 << 20;

} // namespace

Peer::Peer(std::unique_ptr<Connection> connection, double clock, QueuedBytes& all, ClientLimits& home,
           ClientLimits& network)
    : home(home), network(network), all(all), channel(std::move(connection), Protocol::LargestRequest),
      heard(clock) {}

void Peer::carry() {
    // An ended connection counts as 0 bytes, even if its data is still in memory. Otherwise
    // `endLargestConnections` would go on and end all other connections, too.
    size_t now = ending.empty() ? inboxBytes + heldBytes + channel.unfinished() + channel.backlog() : 0;
    all.bytes += now - std::exchange(own, now);
}

void Peer::read(double clock) {
    hasDone = false;
    while (ending.empty()) {
        auto message = channel.receive();
        if (!message) break;
        heard = clock;
        inboxBytes += message->size();
        inbox.push_back({std::move(*message)});
        if (inbox.size() > MostWaiting || inboxBytes > MostWaitingBytes) end("a flood");
    }
    if (!inbox.empty() || channel.unfinished()) carry();
    if (all.bytes > all.most) all.onTooMuch();
    if (channel.fault()) end(channel.fault());
    if (clock - heard > Protocol::SilenceSeconds) end(Silence);
}

Json* Peer::next(double clock) {
    // If a message needs a record that isn't loaded yet, it is processed again later. Each attempt uses the
    // allowance of the client's address, so the allowance is checked each time.
    if (inbox.empty() || !ending.empty() || !home.work.has(0, clock)) return nullptr;
    if (inHand) return &*inHand;
    auto& message = inbox.front();
    if (!message.hasShare) {
        if (game && !game->requests.has(1, clock)) return nullptr;
        if (game) --game->requests.left;
        home.work.left -= 50e-9 * double(message.text.size()); // for parsing
    }
    message.hasShare = true;
    seed = message.seed;
    inHand = Tree::parse(message.text);
    if (inHand->is_object()) return &*inHand;
    end("a malformed message");
    return nullptr;
}

void Peer::done() {
    hasDone = true;
    auto& message = inbox.front();
    auto size = message.text.size();
    inboxBytes -= size;
    if (!ending.empty())
        answered = nullptr; // `end` has emptied `held`
    else if (message.place && !answered)
        message.place->batch = 0;
    if (answered) {
        heldBytes += size;
        message.seed = seed;
        answered->answered = std::move(message);
    }
    inbox.pop_front();
    carry();
    inHand.reset();
    seed.reset();
    answered = nullptr;
}

void Peer::say(std::string message, uint64_t batch) {
    if (!ending.empty()) return;
    if (heldBytes + channel.backlog() > MostBacklog) return end("it doesn't take what is sent");
    heldBytes += message.size();
    held.push_back({batch, std::move(message)});
    carry();
    if (all.bytes > all.most) all.onTooMuch();
}

void Peer::answer(std::string message, uint64_t batch) {
    if (!ending.empty()) return;
    if (answered = inbox.front().place; answered) {
        heldBytes += message.size();
        answered->batch = batch;
        answered->text = std::move(message);
        return carry();
    }
    say(std::move(message), batch);
    if (ending.empty()) answered = &held.back();
}

void Peer::release(const Records& records) {
    for (; !held.empty() && records.isCommitted(held.front().batch); held.pop_front()) {
        heldBytes -= held.front().size();
        if (!held.front().text.empty()) channel.sendAtLeisure(std::move(held.front().text));
    }
    channel.sendPieces();
    if (own) carry();
}

void Peer::redo(const Records& records) {
    if (!ending.empty()) return;
    if (inHand) { // waits for a record, and is processed after the repeated messages
        inbox.front().seed = seed;
        inHand.reset();
        seed.reset();
    }
    std::vector<Message> again;
    for (auto& one : held) {
        if (one.batch == Held::Awaited || records.isCommitted(one.batch)) continue;
        heldBytes -= one.size();
        one.text.clear();
        one.batch = 0;
        auto message = std::exchange(one.answered, {});
        if (message.text.empty()) continue; // a notification: sent again when the record is loaded
        one.batch = Held::Awaited;
        message.place = &one;
        inboxBytes += message.text.size();
        again.push_back(std::move(message));
    }
    inbox.insert(inbox.begin(), std::make_move_iterator(again.begin()), std::make_move_iterator(again.end()));
}

void Peer::end(std::string why) {
    if (!ending.empty()) return;
    ending = std::move(why);
    held.clear();
    heldBytes = 0;
    carry();
    channel.send(jsonText({{"op", "bye"}, {"reason", ending}}));
}
