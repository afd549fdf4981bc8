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

constexpr const char* Left = "goodbye";
constexpr const char* NewerConnection = "the device has a newer connection";
constexpr const char* Malformed = "a malformed message";
/// Limit for the stored answers of one device.
constexpr size_t MostUnconfirmedBytes = 64 << 10;

/// Charges an address for a message: its processing time, a fixed cost of network and storage, and the
/// notifications that aren't charged to their listeners.
class Bill {
public:
    Bill(Peer& peer, const std::function<double()>& workDone, const Listeners& listeners)
        : to(peer.home.work), workDone(workDone), begun(now()), listeners(listeners),
          unpaid(listeners.unpaid()) {}
    ~Bill() { to.left -= now() - begun + Elsewhere + listeners.unpaid() - unpaid; }

private:
    static constexpr double Elsewhere = 50e-6;
    /// Reading the thread's CPU time is slow, so don't read it for local clients. They have no limits.
    double now() const { return workDone && std::isfinite(to.left) ? workDone() : 0; }

    TokenBucket& to;
    const std::function<double()>& workDone;
    const double begun;
    const Listeners& listeners;
    const double unpaid;
};

bool isNewGuest(const Json& message) {
    auto* op = Tree::member(message, "op").get_ptr<const std::string*>();
    return op && *op == "signIn" && Tree::member(message, "proof").is_null();
}

std::string beatAt(int64_t now) { return R"({"op":"beat","time":)" + std::to_string(now) + "}"; }

int64_t numberIn(const Json& value) {
    return value.is_number_unsigned() ? int64_t(value.get<uint64_t>() % (1ull << 53)) : 0;
}

} // namespace

// --- Allowances

ClientLimits& Sessions::limitsOf(const std::string& name, double guestsPerSecond) {
    auto [one, isNew] = limitsOfClients.try_emplace(name);
    // The limits are high enough for a whole school behind one address. An empty `name` is the local machine,
    // which has no limits.
    if (isNew && !name.empty() && limits.requestsPerSecond > 0)
        one->second = {.requests = {.perSecond = limits.requestsPerSecond, .most = Peer::MostWaiting},
                       .work = {.perSecond = 0.25, .most = 0.25},
                       .hearing = {.perSecond = 0.25, .most = 0.05},
                       .guests = {.perSecond = guestsPerSecond, .most = 200}};
    return one->second;
}

/// Forgets the limits of devices, addresses and networks that have no connections, once their allowances are
/// full again.
void Sessions::forgetUnusedLimits() {
    constexpr double Every = 10;
    if (clock - limitsChecked < Every) return;
    limitsChecked = clock;
    std::erase_if(limitsOfClients, [&](auto& one) {
        auto& [requests, work, hearing, guests, lines, places] = one.second;
        return !lines && requests.isFull(clock) && work.isFull(clock) && guests.isFull(clock);
    });
}

/// Ends the connections with the most waiting bytes, until the total of waiting bytes has halved.
void Sessions::endLargestConnections() {
    std::vector<Peer*> all;
    for (auto& peer : peers) all.push_back(peer.get());
    std::ranges::sort(all, std::greater(), &Peer::carried);
    for (size_t enough = queuedBytes.bytes / 2; auto* peer : all) {
        if (queuedBytes.bytes <= enough) break;
        peer->end("too much data is waiting in all connections");
    }
}

// --- A step

void Sessions::accept(std::unique_ptr<Connection> connection) {
    auto address = connection->origin();
    auto &home = limitsOf(address, 0.1), &network = limitsOf(networkOf(address), 20);
    ++home.connections, ++network.connections;
    peers.push_back(std::make_unique<Peer>(std::move(connection), clock, queuedBytes, home, network));
    peers.back()->caller.address = address;
    if (peers.size() <= limits.mostConnections) return;
    // Closes the newest connection at the busiest address of the busiest network. If its client reconnects,
    // that connection is the newest again, so older connections stay open.
    auto connectionsThere = [](auto& one) {
        auto since =
            uint64_t(one->connectionNumber) - 1; // before its "hello", a connection counts as the newest
        return std::tuple(one->reason().empty(), one->network.connections, one->home.connections, since);
    };
    auto last = std::ranges::max_element(peers.rbegin(), peers.rend(), {}, connectionsThere);
    (*last)->end("too many connections, most of them from this network");
}

void Sessions::read(double seconds, int64_t now) {
    clock += seconds;
    begun = limits.workDone ? limits.workDone() : 0;
    hasRest = false;
    // Clients that had to wait in the last step come first now.
    if (std::exchange(isShort, false))
        std::ranges::stable_partition(peers, [](auto& peer) { return peer->isPassedOver(); });
    // A client that waits for its allowance is sent a "beat" message. Without any message, it would consider
    // the connection dead and connect again.
    bool isBeat = clock - beaten >= Protocol::BeatSeconds;
    if (isBeat) beaten = clock;
    for (auto& peer : peers) {
        if (isBeat && peer->device.isValid() && peer->isPassedOver()) peer->say(beatAt(now), 0);
        peer->read(clock);
        if (!peer->renewAt || peer->renewAt > now) continue;
        peer->renewAt = now + int64_t(Protocol::AbsenceSeconds * 1000);
        host.later([device = peer->device, connection = peer->connectionNumber](Change& change) {
            renewSession(change, device, connection);
        });
    }
}

bool Sessions::isLong() const {
    constexpr double Long = 0.05;
    return limits.workDone && limits.workDone() - begun > Long;
}

void Sessions::work() {
    // In seconds of processing time. If a step takes long and a client's address has recently used more than
    // this, only one of the client's messages is processed.
    constexpr double Turn = 0.002;
    constexpr size_t Small = 8192;
    bool hasLarge = false; // one large message is processed in each step, however long it takes
    for (auto& peer : peers) {
        auto& share = peer->home.work;
        isShort |= share.left < 0;
        try {
            for (bool isFirst = true; auto size = peer->waiting(); isFirst = false) {
                // If the step takes long, clients that have used much time get only one message processed.
                // Otherwise, a script with many addresses could delay all other clients.
                bool hasTurn = isFirst || share.left >= share.most - Turn;
                bool isLarge = size > Small;
                if ((!hasTurn || (isLarge && hasLarge)) && isLong()) {
                    hasRest = isShort = true;
                    break;
                }
                auto* message = peer->next(clock);
                bool isGuest = message && isNewGuest(*message);
                // When an address has used up its allowance for new guests, the allowance of its network is
                // used.
                auto& guests = (peer->home.guests.has(1, clock) ? peer->home : peer->network).guests;
                bool mustWait = isGuest && !guests.has(1, clock);
                isShort |= mustWait;
                if (!message || mustWait) break;
                hasLarge |= isLarge;
                Bill bill(*peer, limits.workDone, listeners);
                handle(*peer, *message);
                guests.left -= isGuest;
                peer->done();
            }
        } catch (NotLoaded) {
        } catch (Unreadable) {
            peer->end("a record can't be read");
        } catch (const std::exception& failure) {
            host.logProblem(failure.what());
            peer->end("the server has failed");
        }
    }
}

void Sessions::write() {
    listeners.catchUp(records, clock);
    std::erase_if(peers, [this](auto& peer) {
        peer->release(records);
        if (peer->isOver()) leave(*peer);
        return peer->isOver();
    });
    forgetUnusedLimits();
}

void Sessions::redoUncommitted(bool conflicted) {
    for (auto& peer : peers)
        if (conflicted)
            peer->redo(records);
        else if (peer->holdsBack())
            peer->end("the changes couldn't be stored");
}

void Sessions::deviceChanged(const std::string& key, const Json& device) {
    auto it = byDevice.find(key);
    if (it == byDevice.end()) return;
    auto& peer = *it->second;
    // Ends the connection if the device's record was deleted. A rollback can also remove the record of a new
    // device. In that case, `holdsBack` is true, and the connection stays.
    if (device.is_null() && !peer.holdsBack()) return peer.end("the device's record was deleted");
    if (auto& connection = Tree::member(device, "line");
        connection.is_number() && connection.get<int64_t>() > peer.connectionNumber)
        peer.end(Tree::member(device, "run") == peer.run ? NewerConnection : Protocol::Replaced);
}

void Sessions::leave(Peer& peer) {
    auto& reason = peer.reason();
    if (!reason.empty() && reason != Left && reason != NewerConnection && reason != Peer::Silence)
        refused(peer, "connection ended: " + reason);
    listeners.removeAll(peer);
    for (auto* origin : {&peer.home, &peer.network, peer.game})
        if (origin) --origin->connections;
    if (auto it = byDevice.find(peer.device.text()); it != byDevice.end() && it->second == &peer)
        byDevice.erase(it);
    if (peer.device.isValid())
        host.later([device = peer.device, connection = peer.connectionNumber](Change& change) {
            Devices::endIn(change, device, connection, Protocol::AbsenceSeconds);
        });
}

void Sessions::refused(const Peer& peer, const std::string& what) {
    host.logRefusal((peer.caller.uid.empty() ? "nobody" : peer.caller.uid) + ": " + what);
}

// --- Messages

void Sessions::handle(Peer& peer, Json& message) {
    host.change(peer.seed, peer.isRedoing(), [&](Change& change) {
        CurrentRequest current{change, peer, message, byDevice.size()};
        auto& op = current.text("op");
        if (op == "hello" && (!peer.device.isValid() || peer.isRedoing())) return hello(current);
        if (!peer.device.isValid()) return peer.end("no hello");
        // After a rollback, messages are processed again. `peer.caller` may already have the account of a
        // later sign-in, so the account is read from the device's record.
        if (peer.isRedoing()) peer.caller.uid = Devices::callerOf(change, peer.device).uid;
        if (op == "beat") return peer.answer(beatAt(change.now), 0);
        if (op == "bye") {
            Devices::endSession(change, peer.device);
            peer.renewAt = 0;
            return peer.end(Left);
        }
        if (op == "unlisten") return listeners.remove(peer, numberIn(current["listener"]));
        if (op == "live") return live(current);
        int64_t number = numberIn(current["n"]);
        if (number && op == "listen") return listen(current, number);
        auto* request = findRequest(op);
        if (!number || !request) return peer.end(Malformed);
        answer(current, number, *request);
    });
}

void Sessions::hello(CurrentRequest& current) {
    auto& [change, peer, message, online] = current;
    auto &secret = current.text("secret"), &run = current.text("run");
    if (current["version"] != Protocol::Version) return peer.end("another version of the protocol");
    if (secret.size() < 32 || !Path::isPiece(run)) return peer.end(Malformed);

    auto key = sha256Text(secret);
    Path device{"system", "devices", key}, answersPlace{"system", "answers", key};
    // The client may have seen changes on another server, whose notifications haven't arrived here yet. The
    // storage delivers them together with the reloaded records of the device.
    if (!std::exchange(peer.isRefreshed, true))
        for (auto& place : {device, answersPlace}) records.refresh(place.text());
    records.prefetch(device.text());
    Answers answers(records, answersPlace);
    // The connection's number is at least the current time. So it is new even if the storage was restored
    // from a backup.
    int64_t connection = std::max(change.read<int64_t>(device / "line") + 1, change.now);
    bool isNewRun = Devices::greet(change, device, run, connection);
    auto caller = Devices::callerOf(change, device);
    auto renewAt = renewSession(change, device, connection);
    Json welcome = {{"op", "welcome"},
                    {"user", userJson(change, caller)},
                    {"memory", change.get(device / "memory")},
                    {"session", change.read<int64_t>(device / "session")},
                    {"time", change.now},
                    {"numbers", change.data.configured->numbers}};
    if (change.isShared()) welcome.update({{"place", change.server}, {"database", host.database()}});

    peer.connectionNumber = connection;
    change.apply(); // ends the device's previous connection
    if (isNewRun) answers.forgetAll();
    byDevice[device.text()] = &peer;
    peer.device = device;
    if (!std::exchange(peer.game, &limitsOf(key))) ++peer.game->connections;
    peer.answers = answersPlace;
    peer.run = run;
    peer.caller.uid = caller.uid;
    peer.caller.device = key;
    peer.renewAt = renewAt;
    peer.answer(jsonText(welcome), change.batch());
}

void Sessions::listen(CurrentRequest& current, int64_t number) {
    auto& peer = current.peer;
    try {
        auto place = current.place();
        Rights::checkRead(current.change, peer.caller, place);
        current.change.apply(); // the first read starts the hot wheel, which writes records
        auto record = Tree::recordOf(place).text();
        auto& places = listeners.of(peer);
        auto under = [&](std::string_view begin) {
            return std::ranges::count_if(
                places, [&](auto& own) { return own.second->place.text().starts_with(begin); });
        };
        // Limits a client's listeners on one record, because each change of the record visits them all. A
        // client needs ten for a match (`default/A/`).
        int mostOfARecord = record.starts_with("default/A/") ? 16 : 4;
        // If the listeners of a network use too much memory, each connection can have fewer: 40 for presences
        // and 40 for other records. A match needs fewer than 40.
        constexpr int Needed = 40;
        constexpr size_t LongestName = 256, BytesOfAPlace = 1024;
        bool isMuch = peer.network.places * BytesOfAPlace > limits.mostWaitingBytes;
        auto friends = under("presence/");
        auto alike = record.starts_with("presence/") ? friends : std::ssize(places) - friends;
        if (places.size() >= Protocol::MostListeners || place.text().size() > LongestName ||
            under(record) >= mostOfARecord || (isMuch && alike >= Needed))
            throw Refusal("too many listeners");
        listeners.add(peer, number, place, records.get(record));
    } catch (const Refusal& refusal) {
        refused(peer, std::string("listen refused: ") + refusal.what());
        listeners.refuse(peer, number, refusal.what());
    }
}

void Sessions::live(CurrentRequest& current) {
    try {
        auto place = current.place();
        if (!Tree::isTransient(Tree::recordOf(place).text()))
            throw Refusal("no live value exists at this path");
        Rights::write(current.change, current.peer.caller, {{place, current["value"]}}, true);
        listeners.writer = &current.peer;
        current.change.apply();
        listeners.writer = nullptr;
    } catch (const Refusal& refusal) {
        current.change.discard();
        refused(current.peer, std::string("live refused: ") + refusal.what());
    }
}

std::string Sessions::outcome(CurrentRequest& current, int64_t number, const Request& request) {
    auto begins = R"({"op":"answer","n":)" + std::to_string(number);
    try {
        return begins + ",\"value\":" + jsonText(request.run(current)) + "}";
    } catch (const std::exception& refusal) {
        current.change.discard();
        refused(current.peer, std::string(request.op) + " refused: " + refusal.what());
        return begins + ",\"error\":" + jsonText(refusal.what()) + "}";
    }
}

void Sessions::answer(CurrentRequest& current, int64_t number, const Request& request) {
    auto& [change, peer, message, online] = current;
    auto tell = [&] {
        auto text = outcome(current, number, request);
        change.discard();
        peer.answer(std::move(text), change.batch());
    };
    if (!request.changes) return tell();

    Answers answers(records, peer.answers);
    if (answers.isConfirmed(number)) return;
    // If the request was processed before, the client gets the stored answer again. If that answer was
    // deleted, `tell` creates a new one without changing any data.
    if (auto* kept = answers.find(number))
        return kept->empty() ? tell() : peer.answer(*kept, answers.batch());
    int64_t had = numberIn(current["had"]);
    if (answers.countAfter(had) >= Protocol::MostUnanswered || answers.bytesAfter(had) > MostUnconfirmedBytes)
        return peer.end("it confirms no answers");

    auto text = outcome(current, number, request);
    // The client may have sent this request to another server before. If that server has stored an answer,
    // storing a second one fails, and the client gets the first.
    bool mayBeDone = change.isShared() && current["again"] == true;
    if (!change.hasWrites() && !mayBeDone) return peer.answer(std::move(text), change.batch());
    auto caller =
        request.changesAccount ? std::optional(Devices::callerOf(change, peer.device)) : std::nullopt;
    change.apply();
    answers.add(number, text, had);
    peer.answer(std::move(text), answers.batch());
    if (caller) followAccount(change, peer, std::move(*caller));
}

void Sessions::followAccount(Change& change, Peer& peer, Caller now) {
    peer.caller.uid = std::move(now.uid);
    for (auto own = listeners.of(peer); auto& [number, listener] : own) try {
            Rights::checkRead(change, peer.caller, listener->place);
        } catch (const Refusal& refusal) {
            listeners.refuse(peer, number, refusal.what());
        } catch (NotLoaded) {
            listeners.refuse(peer, number, "the right to read can't be checked now");
        }
}
