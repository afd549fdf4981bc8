#include "server/sessions/Sessions.h"

#include "platform/Crypto.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/requests/Rights.h"
#include "server/sessions/Answers.h"
#include "server/sessions/Devices.h"
#include "server/sessions/Requests.h"
#include "wire/Protocol.h"

#include <cmath>

namespace {

constexpr const char* Goodbye = "goodbye";
constexpr const char* NewerConnection = "the device has a newer connection";
constexpr const char* Malformed = "a malformed message";
/// Limit for the stored answers of one device.
constexpr size_t MostUnconfirmedBytes = 64 << 10;
/// New guest accounts that one address, and one network, can create per second on average.
constexpr double GuestsPerAddress = 0.1, GuestsPerNetwork = 20;
/// Records of matches. Their players need more listeners than others.
constexpr const char* MatchPrefix = "default/A/";
constexpr const char* PresencePrefix = "presence/";

/// Charges an address for a message: its processing time, a fixed cost of network and storage, and the
/// notifications that aren't charged to their listeners.
class MessageCharge {
public:
    MessageCharge(Peer& peer, const std::function<double()>& cpuTime, const Listeners& listeners)
        : allowance(peer.addressLimits.cpuTime), cpuTime(cpuTime), startTime(now()), listeners(listeners),
          writerCostBefore(listeners.writerCost()) {}
    ~MessageCharge() {
        double processingTime = now() - startTime,
               notificationTime = listeners.writerCost() - writerCostBefore;
        allowance.available -= processingTime + FixedCost + notificationTime;
    }

private:
    static constexpr double FixedCost = 50e-6;
    /// Reading the thread's CPU time is slow, so don't read it for local clients. They have no limits.
    double now() const { return cpuTime && std::isfinite(allowance.available) ? cpuTime() : 0; }

    TokenBucket& allowance;
    const std::function<double()>& cpuTime;
    const double startTime;
    const Listeners& listeners;
    const double writerCostBefore;
};

bool isNewGuest(const Json& message) {
    auto* op = Tree::member(message, "op").get_ptr<const std::string*>();
    return op && *op == "signIn" && Tree::member(message, "proof").is_null();
}

/// Returns the allowance for a new guest account: that of the client's address, or that of the network once
/// the address has used up its own.
TokenBucket& guestAllowanceOf(Peer& peer, double clock) {
    bool hasAddressLeft = peer.addressLimits.newGuests.has(1, clock);
    return (hasAddressLeft ? peer.addressLimits : peer.networkLimits).newGuests;
}

std::string beatMessage(int64_t now) { return R"({"op":"beat","time":)" + std::to_string(now) + "}"; }

/// Returns the number of a request or listener. Returns 0 if the value isn't a positive number.
int64_t numberIn(const Json& value) {
    constexpr uint64_t Limit = 1ull << 53; // not all larger numbers are exact in JSON
    return value.is_number_unsigned() ? int64_t(value.get<uint64_t>() % Limit) : 0;
}

} // namespace

// --- Allowances

/// Returns the limits that all connections of a device, address or network share.
ClientLimits& Sessions::limitsOf(const std::string& name, double guestsPerSecond) {
    auto [entry, isNew] = limitsOfClients.try_emplace(name);
    // The times are in seconds. The limits are high enough for a whole school behind one address. An empty
    // `name` is the local machine, which has no limits.
    if (isNew && !name.empty() && limits.requestsPerSecond > 0)
        entry->second = {
            .requests = {.perSecond = limits.requestsPerSecond, .capacity = Peer::MostWaitingMessages},
            .cpuTime = {.perSecond = 0.25, .capacity = 0.25},
            .notificationTime = {.perSecond = 0.25, .capacity = 0.05},
            .newGuests = {.perSecond = guestsPerSecond, .capacity = 200}};
    return entry->second;
}

/// Forgets the limits of devices, addresses and networks that have no connections, once their allowances are
/// full again.
void Sessions::forgetUnusedLimits() {
    constexpr double Interval = 10;
    if (clock - lastLimitsCheck < Interval) return;
    lastLimitsCheck = clock;
    std::erase_if(limitsOfClients, [&](auto& entry) {
        const ClientLimits& client = entry.second;
        bool areFull =
            client.requests.isFull(clock) && client.cpuTime.isFull(clock) && client.newGuests.isFull(clock);
        return !client.connectionCount && areFull;
    });
}

/// Ends the connections with the most waiting bytes, until the total of waiting bytes has halved.
void Sessions::endLargestConnections() {
    std::vector<Peer*> all;
    for (auto& peer : peers) all.push_back(peer.get());
    std::ranges::sort(all, std::greater(), &Peer::queuedBytes);
    size_t targetBytes = queuedBytes.bytes / 2;
    for (auto* peer : all) {
        if (queuedBytes.bytes <= targetBytes) break;
        peer->end("too much data is waiting in all connections"); // reduces `queuedBytes.bytes`
    }
}

// --- A step

/// Accepts a new connection. If there are too many then, ends one of them.
void Sessions::accept(std::unique_ptr<Connection> connection) {
    auto address = connection->origin();
    auto& addressLimits = limitsOf(address, GuestsPerAddress);
    auto& networkLimits = limitsOf(networkOf(address), GuestsPerNetwork);
    ++addressLimits.connectionCount;
    ++networkLimits.connectionCount;
    peers.push_back(
        std::make_unique<Peer>(std::move(connection), clock, queuedBytes, addressLimits, networkLimits));
    peers.back()->caller.address = address;
    if (peers.size() <= limits.mostConnections) return;
    // Closes the newest connection at the busiest address of the busiest network. If its client reconnects,
    // that connection is the newest again, so older connections stay open.
    auto closingPriority = [](auto& peer) {
        bool isOpen = peer->reason().empty();
        // Before its "hello", a connection has the number 0. The subtraction turns 0 into the highest number,
        // so the connection counts as the newest.
        auto recency = uint64_t(peer->connectionNumber) - 1;
        return std::tuple(isOpen, peer->networkLimits.connectionCount, peer->addressLimits.connectionCount,
                          recency);
    };
    auto excess = std::ranges::max_element(peers.rbegin(), peers.rend(), {}, closingPriority);
    (*excess)->end("too many connections, most of them from this network");
}

void Sessions::read(double seconds, int64_t now) {
    clock += seconds;
    stepStart = limits.cpuTime ? limits.cpuTime() : 0;
    hasMessagesLeft = false;
    // Clients that had to wait in the last step come first now.
    if (hasDelayedClients)
        std::ranges::stable_partition(peers, [](auto& peer) { return peer->isPassedOver(); });
    hasDelayedClients = false;
    // A client that waits for its allowance is sent a "beat" message. Without any message, it would consider
    // the connection dead and connect again.
    bool isBeatDue = clock - lastBeat >= Protocol::BeatSeconds;
    if (isBeatDue) lastBeat = clock;
    for (auto& peer : peers) {
        if (isBeatDue && peer->devicePath.isValid() && peer->isPassedOver())
            peer->send(beatMessage(now), Peer::NoCommitNeeded);
        peer->read(clock);
        // The session of a connected client ends if its lease isn't renewed in time.
        bool isLeaseDue = peer->renewLeaseAt && peer->renewLeaseAt <= now;
        if (!isLeaseDue) continue;
        peer->renewLeaseAt = now + int64_t(Protocol::AbsenceSeconds * 1000);
        host.later([device = peer->devicePath, connectionNumber = peer->connectionNumber](Change& change) {
            renewLease(change, device, connectionNumber);
        });
    }
}

bool Sessions::isStepLong() const {
    constexpr double Long = 0.05;
    return limits.cpuTime && limits.cpuTime() - stepStart > Long;
}

void Sessions::processMessages() {
    bool hasProcessedLarge = false; // one large message is processed in each step, however long it takes
    for (auto& peer : peers) try {
            processMessagesOf(*peer, hasProcessedLarge);
        } catch (NotLoaded) { // the message is processed again once the record is loaded
        } catch (Unreadable) {
            peer->end("a record can't be read");
        } catch (const std::exception& failure) {
            host.logProblem(failure.what());
            peer->end("the server has failed");
        }
}

/// Processes the waiting messages of one client, as far as its limits allow.
void Sessions::processMessagesOf(Peer& peer, bool& hasProcessedLarge) {
    // In seconds of processing time. If a step takes long and a client's address has recently used more than
    // this, only one of the client's messages is processed. Otherwise, a script with many addresses could
    // delay all other clients.
    constexpr double LightUse = 0.002;
    constexpr size_t SmallMessage = 8192;
    auto& allowance = peer.addressLimits.cpuTime;
    if (allowance.available < 0) hasDelayedClients = true;
    bool isFirst = true;
    while (auto size = peer.nextMessageSize()) {
        bool hasUsedLittle = allowance.available >= allowance.capacity - LightUse;
        bool isLarge = size > SmallMessage;
        bool canWait = (!isFirst && !hasUsedLittle) || (isLarge && hasProcessedLarge);
        if (canWait && isStepLong()) {
            hasMessagesLeft = hasDelayedClients = true;
            return;
        }
        auto* message = peer.nextMessage(clock);
        if (!message) return;
        auto* guestAllowance = isNewGuest(*message) ? &guestAllowanceOf(peer, clock) : nullptr;
        if (guestAllowance && !guestAllowance->has(1, clock)) {
            hasDelayedClients = true;
            return;
        }
        if (isLarge) hasProcessedLarge = true;
        MessageCharge charge(peer, limits.cpuTime, listeners); // its destructor charges `allowance`
        handle(peer, *message);
        if (guestAllowance) --guestAllowance->available;
        peer.finishMessage();
        isFirst = false;
    }
}

void Sessions::sendCommitted() {
    listeners.notifyLateListeners(records, clock);
    std::erase_if(peers, [this](auto& peer) {
        peer->sendCommitted(records);
        if (peer->isOver()) disconnect(*peer);
        return peer->isOver();
    });
    forgetUnusedLimits();
}

void Sessions::redoUncommitted(bool conflicted) {
    for (auto& peer : peers)
        if (conflicted)
            peer->redoRequests(records);
        else if (peer->awaitsCommit())
            peer->end("the changes couldn't be stored");
}

void Sessions::deviceChanged(const std::string& key, const Json& device) {
    auto it = byDevice.find(key);
    if (it == byDevice.end()) return;
    auto& peer = *it->second;
    // Ends the connection if the device's record was deleted. A rollback can also remove the record of a new
    // device. In that case, `awaitsCommit` is true, and the connection stays.
    if (device.is_null() && !peer.awaitsCommit()) return peer.end("the device's record was deleted");
    auto& latest = Tree::member(device, Devices::ConnectionKey);
    bool hasNewer = latest.is_number() && latest.get<int64_t>() > peer.connectionNumber;
    bool isSameRun = Tree::member(device, Devices::RunKey) == peer.runId;
    // `Replaced` makes the client wait before it connects again, because another run of the app has
    // connected.
    if (hasNewer) peer.end(isSameRun ? NewerConnection : Protocol::Replaced);
}

/// Cleans up after a connection that is over.
void Sessions::disconnect(Peer& peer) {
    auto& reason = peer.reason();
    bool isExpected =
        reason.empty() || reason == Goodbye || reason == NewerConnection || reason == Peer::Silence;
    if (!isExpected) logRefusal(peer, "connection ended: " + reason);
    listeners.removeAll(peer);
    // `deviceLimits` is null if the client has sent no "hello".
    for (auto* sharedLimits : {&peer.addressLimits, &peer.networkLimits, peer.deviceLimits})
        if (sharedLimits) --sharedLimits->connectionCount;
    auto current = byDevice.find(peer.devicePath.text());
    // False if the device has a newer connection, which has replaced this one.
    bool isCurrent = current != byDevice.end() && current->second == &peer;
    if (isCurrent) byDevice.erase(current);
    // The device's session ends after `AbsenceSeconds`, unless the client connects again.
    if (peer.devicePath.isValid())
        host.later([device = peer.devicePath, connectionNumber = peer.connectionNumber](Change& change) {
            Devices::scheduleSessionEnd(change, device, connectionNumber, Protocol::AbsenceSeconds);
        });
}

void Sessions::logRefusal(const Peer& peer, const std::string& what) {
    host.logRefusal((peer.caller.uid.empty() ? "nobody" : peer.caller.uid) + ": " + what);
}

// --- Messages

/// Processes one message of a client, as a transaction.
void Sessions::handle(Peer& peer, Json& message) {
    host.change(peer.seed, peer.isRedoing(), [&](Change& change) {
        CurrentRequest current{
            .change = change, .peer = peer, .message = message, .devicesOnline = byDevice.size()};
        auto& op = current.text("op");
        bool hasSaidHello = peer.devicePath.isValid();
        if (op == "hello" && (!hasSaidHello || peer.isRedoing())) return hello(current);
        if (!hasSaidHello) return peer.end("no hello");
        // After a rollback, messages are processed again. `peer.caller` may already have the account of a
        // later sign-in, so the account is read from the device's record.
        if (peer.isRedoing()) peer.caller.uid = Devices::callerOf(change, peer.devicePath).uid;
        if (op == "beat") return peer.answer(beatMessage(change.now), Peer::NoCommitNeeded);
        if (op == "bye") {
            Devices::endSession(change, peer.devicePath);
            peer.renewLeaseAt = 0; // the session has ended, so it needs no lease
            return peer.end(Goodbye);
        }
        if (op == "unlisten") return listeners.remove(peer, numberIn(current["listener"]));
        if (op == "live") return writeLive(current);
        int64_t number = numberIn(current["n"]);
        if (number && op == "listen") return listen(current, number);
        auto* request = findRequest(op);
        if (!number || !request) return peer.end(Malformed);
        answer(current, number, *request);
    });
}

/// Identifies the client of a new connection by the secret of its device, and welcomes it.
void Sessions::hello(CurrentRequest& current) {
    auto& [change, peer, message, online] = current;
    auto &secret = current.text("secret"), &runId = current.text("run");
    if (current["version"] != Protocol::Version) return peer.end("another version of the protocol");
    constexpr size_t ShortestSecret = 32;
    if (secret.size() < ShortestSecret || !Path::isPiece(runId)) return peer.end(Malformed);

    auto key = sha256Text(secret);
    Path device{"system", "devices", key}, answersPath{"system", "answers", key};
    // The client may have seen changes on another server, whose notifications haven't arrived here yet. The
    // storage delivers them together with the reloaded records of the device.
    if (!peer.isRefreshed) {
        peer.isRefreshed = true;
        for (auto& path : {device, answersPath}) records.refresh(path.text());
    }
    records.prefetch(device.text()); // so that both records of the device are loaded at the same time
    Answers answers(records, answersPath);
    // The connection's number is at least the current time. So it is new even if the storage was restored
    // from a backup.
    int64_t connectionNumber =
        std::max(change.read<int64_t>(device / Devices::ConnectionKey) + 1, change.now);
    bool isNewRun = Devices::connect(change, device, runId, connectionNumber);
    auto caller = Devices::callerOf(change, device);
    auto renewLeaseAt = renewLease(change, device, connectionNumber);
    // The client compares "memory", "session" and "numbers" with the values that it got before. So it notices
    // if the server has deleted its old answers, if its session has ended, and if the settings have changed.
    Json welcome = {{"op", "welcome"},
                    {"user", userJson(change, caller)},
                    {"memory", change.get(device / Devices::MemoryKey)},
                    {"session", change.read<int64_t>(device / Devices::SessionKey)},
                    {"time", change.now},
                    {"numbers", change.data.configured->version}};
    if (change.isShared()) welcome.update({{"place", change.server}, {"database", host.database()}});

    peer.connectionNumber = connectionNumber;
    change.apply(); // ends the device's previous connection
    if (isNewRun) answers.forgetAll();
    byDevice[device.text()] = &peer;
    peer.devicePath = device;
    bool isCounted = peer.deviceLimits != nullptr; // after a rollback, `hello` runs again
    peer.deviceLimits = &limitsOf(key);
    if (!isCounted) ++peer.deviceLimits->connectionCount;
    peer.answersPath = answersPath;
    peer.runId = runId;
    peer.caller.uid = caller.uid;
    peer.caller.device = key;
    peer.renewLeaseAt = renewLeaseAt;
    peer.answer(jsonText(welcome), change.batch());
}

/// Adds a listener for a value, if the client may read it.
void Sessions::listen(CurrentRequest& current, int64_t number) {
    auto& peer = current.peer;
    try {
        auto path = current.path();
        Rights::checkRead(current.change, peer.caller, path);
        // `checkRead` may have written records: the hot wheel, a game for all players, starts when a client
        // first reads it.
        current.change.apply();
        requireFewListeners(peer, path);
        listeners.add(peer, number, path, records.get(Tree::recordOf(path).text()));
    } catch (const Refusal& refusal) {
        logRefusal(peer, std::string("listen refused: ") + refusal.what());
        listeners.refuse(peer, number, refusal.what());
    }
}

/// Throws a `Refusal` if the client has too many listeners to add one for `path`.
void Sessions::requireFewListeners(Peer& peer, const Path& path) {
    auto recordKey = Tree::recordOf(path).text();
    auto& ownListeners = listeners.ofPeer(peer);
    auto countUnder = [&](std::string_view prefix) {
        return std::ranges::count_if(
            ownListeners, [&](auto& entry) { return entry.second->path.text().starts_with(prefix); });
    };
    // Limits a client's listeners on one record, because each change of the record visits them all. A client
    // needs ten for a match.
    int mostPerRecord = recordKey.starts_with(MatchPrefix) ? 16 : 4;
    // If the listeners of a network use too much memory, each connection can have fewer: 40 for presences and
    // 40 for other records. A match needs fewer than 40.
    constexpr int AlwaysAllowed = 40;
    constexpr size_t LongestPath = 256, BytesPerListener = 1024;
    bool isNetworkFull = peer.networkLimits.listenerCount * BytesPerListener > limits.mostWaitingBytes;
    auto presenceCount = countUnder(PresencePrefix);
    auto sameKindCount =
        recordKey.starts_with(PresencePrefix) ? presenceCount : std::ssize(ownListeners) - presenceCount;
    bool isNetworkLimitReached = isNetworkFull && sameKindCount >= AlwaysAllowed;
    if (ownListeners.size() >= Protocol::MostListeners || path.text().size() > LongestPath ||
        countUnder(recordKey) >= mostPerRecord || isNetworkLimitReached)
        throw Refusal("too many listeners");
}

/// Writes a short-lived value, such as a player's aim. The client gets no answer.
void Sessions::writeLive(CurrentRequest& current) {
    try {
        auto path = current.path();
        if (!Tree::isTransient(Tree::recordOf(path).text()))
            throw Refusal("no live value exists at this path");
        constexpr bool IsLive = true;
        Rights::write(current.change, current.peer.caller, {{path, current["value"]}}, IsLive);
        listeners.writer = &current.peer; // isn't notified of its own value
        current.change.apply();
        listeners.writer = nullptr;
    } catch (const Refusal& refusal) {
        current.change.discard();
        logRefusal(current.peer, std::string("live refused: ") + refusal.what());
    }
}

/// Runs a request. Returns the message with its result, or with the reason why it was refused.
std::string Sessions::runRequest(CurrentRequest& current, int64_t number, const Request& request) {
    auto prefix = R"({"op":"answer","n":)" + std::to_string(number);
    try {
        return prefix + ",\"value\":" + jsonText(request.run(current)) + "}";
    } catch (const std::exception& refusal) {
        current.change.discard();
        logRefusal(current.peer, std::string(request.op) + " refused: " + refusal.what());
        return prefix + ",\"error\":" + jsonText(refusal.what()) + "}";
    }
}

/// Answers a request. A request that changes data is processed only once, even if the client repeats it.
void Sessions::answer(CurrentRequest& current, int64_t number, const Request& request) {
    auto& [change, peer, message, online] = current;
    auto answerWithoutWrites = [&] {
        auto text = runRequest(current, number, request);
        change.discard();
        peer.answer(std::move(text), change.batch());
    };
    if (!request.changesData) return answerWithoutWrites();

    Answers answers(records, peer.answersPath);
    if (answers.isConfirmed(number)) return;
    // If the request was processed before, the client gets the stored answer again. If that answer was
    // deleted, `answerWithoutWrites` creates a new one without changing any data.
    if (auto* storedAnswer = answers.find(number))
        return storedAnswer->empty() ? answerWithoutWrites() : peer.answer(*storedAnswer, answers.batch());
    int64_t confirmed = numberIn(current["had"]); // the client has received all answers up to this number
    if (answers.countAfter(confirmed) >= Protocol::MostUnanswered ||
        answers.bytesAfter(confirmed) > MostUnconfirmedBytes)
        return peer.end("it confirms no answers");

    auto text = runRequest(current, number, request);
    // The client may have sent this request to another server before. If that server has stored an answer,
    // storing a second one fails, and the client gets the first.
    bool mayBeStoredElsewhere = change.isShared() && current["again"] == true;
    if (!change.hasWrites() && !mayBeStoredElsewhere) return peer.answer(std::move(text), change.batch());
    // Reads the new account before `apply`. If its record isn't loaded, the request is processed again later,
    // which is impossible once its writes are applied.
    auto caller =
        request.changesAccount ? std::optional(Devices::callerOf(change, peer.devicePath)) : std::nullopt;
    change.apply();
    answers.add(number, text, confirmed);
    peer.answer(std::move(text), answers.batch());
    if (caller) switchAccount(change, peer, std::move(*caller));
}

/// Changes the account of a connection. Removes the listeners for values that the new account can't read.
void Sessions::switchAccount(Change& change, Peer& peer, Caller caller) {
    peer.caller.uid = std::move(caller.uid);
    auto ownListeners = listeners.ofPeer(peer); // a copy, because `refuse` removes listeners
    for (auto& [number, listener] : ownListeners) try {
            Rights::checkRead(change, peer.caller, listener->path);
        } catch (const Refusal& refusal) {
            listeners.refuse(peer, number, refusal.what());
        } catch (NotLoaded) {
            listeners.refuse(peer, number, "the right to read can't be checked now");
        }
}
