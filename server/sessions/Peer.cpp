#include "server/sessions/Peer.h"

#include "server/records/Records.h"

namespace {

constexpr size_t MostWaitingBytes = 8 * Protocol::LargestRequest;
/// Limit for the bytes that wait to be sent. It is checked before a message is added, so a single message may
/// be larger.
constexpr size_t MostBacklog = 4 << 20;
/// Estimated processing time for parsing a message.
constexpr double ParsingSecondsPerByte = 50e-9;

} // namespace

Peer::Peer(std::unique_ptr<Connection> connection, double clock, QueuedBytes& allQueued,
           ClientLimits& addressLimits, ClientLimits& networkLimits)
    : addressLimits(addressLimits), networkLimits(networkLimits), allQueued(allQueued),
      channel(std::move(connection), Protocol::LargestRequest), lastMessageAt(clock) {}

void Peer::updateQueuedBytes() {
    // An ended connection counts as 0 bytes, even if its data is still in memory. Otherwise
    // `endLargestConnections` would go on and end all other connections, too.
    size_t currentBytes =
        endReason.empty() ? inboxBytes + outboxBytes + channel.incompleteBytes() + channel.backlog() : 0;
    allQueued.bytes += currentBytes - countedBytes;
    countedBytes = currentBytes;
}

void Peer::read(double clock) {
    hasProcessed = false; // true once a message is processed after this call
    while (endReason.empty()) {
        auto message = channel.receive();
        if (!message) break;
        lastMessageAt = clock;
        inboxBytes += message->size();
        inbox.push_back({std::move(*message)});
        if (inbox.size() > MostWaitingMessages || inboxBytes > MostWaitingBytes) end("a flood");
    }
    if (!inbox.empty() || channel.incompleteBytes()) updateQueuedBytes();
    if (allQueued.bytes > allQueued.limit) allQueued.onExceeded(); // ends the largest connections
    if (channel.fault()) end(channel.fault());
    if (clock - lastMessageAt > Protocol::SilenceSeconds) end(Silence);
}

Json* Peer::nextMessage(double clock) {
    // If a message needs a record that isn't loaded yet, it is processed again later. Each attempt uses the
    // allowance of the client's address, so the allowance is checked each time.
    if (inbox.empty() || !endReason.empty() || addressLimits.cpuTime.isOverdrawn(clock)) return nullptr;
    if (currentMessage) return &*currentMessage; // read earlier, but not processed to the end
    auto& message = inbox.front();
    if (!message.isCharged) { // a message is charged once, even if it is processed several times
        if (deviceLimits) {
            if (!deviceLimits->requests.has(1, clock)) return nullptr;
            --deviceLimits->requests.available;
        }
        addressLimits.cpuTime.available -= ParsingSecondsPerByte * double(message.text.size());
    }
    message.isCharged = true;
    seed = message.seed; // so that a repeated message gets the same random numbers as before
    currentMessage = Tree::parse(message.text);
    if (currentMessage->is_object()) return &*currentMessage;
    end("a malformed message");
    return nullptr;
}

/// Called when the current message was processed. Removes the message from the inbox. If it has an answer,
/// `outbox` keeps both until the commit.
void Peer::finishMessage() {
    hasProcessed = true;
    auto& message = inbox.front();
    auto size = message.text.size();
    inboxBytes -= size;
    bool hasEnded = !endReason.empty();
    if (hasEnded) currentAnswer = nullptr; // `end` has emptied `outbox`
    // A message that is repeated after a rollback has a reserved place in `outbox`. If it has no answer this
    // time, later messages needn't wait for one.
    bool isPlaceUnused = !hasEnded && message.reservedAnswer && !currentAnswer;
    if (isPlaceUnused) message.reservedAnswer->batch = NoCommitNeeded;
    if (currentAnswer) { // keeps the request, because a rollback may still undo it
        outboxBytes += size;
        message.seed = seed;
        currentAnswer->request = std::move(message);
    }
    inbox.pop_front();
    updateQueuedBytes();
    currentMessage.reset();
    seed.reset();
    currentAnswer = nullptr;
}

void Peer::send(std::string message, uint64_t batch) {
    if (!endReason.empty()) return;
    if (outboxBytes + channel.backlog() > MostBacklog) return end("it doesn't take what is sent");
    outboxBytes += message.size();
    outbox.push_back({batch, std::move(message)});
    updateQueuedBytes();
    if (allQueued.bytes > allQueued.limit) allQueued.onExceeded();
}

void Peer::answer(std::string message, uint64_t batch) {
    if (!endReason.empty()) return;
    currentAnswer = inbox.front().reservedAnswer; // null, except for a message repeated after a rollback
    if (currentAnswer) {                          // the new answer takes the place of the old one
        outboxBytes += message.size();
        currentAnswer->batch = batch;
        currentAnswer->text = std::move(message);
        return updateQueuedBytes();
    }
    send(std::move(message), batch);
    // `send` ends the connection and empties `outbox` if too much data is waiting.
    if (endReason.empty()) currentAnswer = &outbox.back();
}

/// Sends the messages whose batches are committed.
void Peer::sendCommitted(const Records& records) {
    while (!outbox.empty() && records.isCommitted(outbox.front().batch)) {
        auto& message = outbox.front();
        outboxBytes -= message.size();
        bool wasDropped = message.text.empty(); // after a rollback
        if (!wasDropped) channel.sendGradually(std::move(message.text));
        outbox.pop_front();
    }
    channel.sendPieces();
    if (countedBytes) updateQueuedBytes(); // 0 if no data was waiting
}

void Peer::redoRequests(const Records& records) {
    if (!endReason.empty()) return;
    if (currentMessage) { // waits for a record, and is processed after the repeated messages
        inbox.front().seed = seed;
        currentMessage.reset();
        seed.reset();
    }
    std::vector<Message> requests;
    for (auto& outgoing : outbox) {
        bool isInInbox = outgoing.batch == OutgoingMessage::Unanswered; // since an earlier rollback
        if (isInInbox || records.isCommitted(outgoing.batch)) continue;
        // The old answer is deleted, but its place in `outbox` stays for the new one. So the client gets all
        // answers in the original order.
        outboxBytes -= outgoing.size();
        outgoing.text.clear();
        outgoing.batch = NoCommitNeeded;
        auto message = std::exchange(outgoing.request, {});
        if (message.text.empty()) continue; // a notification: sent again when the record is loaded
        outgoing.batch = OutgoingMessage::Unanswered;
        message.reservedAnswer = &outgoing;
        inboxBytes += message.text.size();
        requests.push_back(std::move(message));
    }
    inbox.insert(inbox.begin(), std::make_move_iterator(requests.begin()),
                 std::make_move_iterator(requests.end()));
}

void Peer::end(std::string why) {
    if (!endReason.empty()) return;
    endReason = std::move(why);
    outbox.clear();
    outboxBytes = 0;
    updateQueuedBytes();
    channel.send(jsonText({{"op", "bye"}, {"reason", endReason}}));
}
