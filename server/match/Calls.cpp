#include "server/match/Calls.h"

#include "server/match/Match.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "wire/CallProtocol.h"

#include <algorithm>
#include <atomic>

namespace {

// In milliseconds. A client is disconnected if it sends nothing for `LongestSilence`. A call ends if a player
// is alone in it for `LongestAlone`.
constexpr int64_t TicketTime = 30'000, LongestSilence = 12'000, LongestAlone = 20'000, CheckInterval = 1000,
                  LimitReportInterval = 60'000;

enum NoTicket { NoSuchCall = 1, VoiceIsOff };
Json noTicket(NoTicket why) { return {{"s", false}, {"e", int(why)}}; }

constexpr size_t TicketLength = 24;
struct Ticket {
    CallSeat seat;
    int64_t expiresAt = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"seat", &Me::seat}, {"until", &Me::expiresAt}};
};

Path ticketPath(std::string_view name) { return {"system", "calls", name}; }

/// Returns the seat in a voice call that a ticket is for, or nothing if the ticket is invalid. Each ticket is
/// valid only once.
std::optional<CallSeat> redeemTicket(Change& change, const std::string& name) {
    auto path = ticketPath(name);
    if (!path.isValid()) return {};
    auto [seat, expiresAt] = change.read<Ticket>(path);
    change.set(path, nullptr);
    if (expiresAt < change.now || !seat.isActive(change)) return {};
    return seat;
}

/// A rate limit for frames: `capacity` frames at once, and `perSecond` on average.
struct RateLimit {
    double capacity, perSecond;
    double available = capacity;
    int64_t lastRefill = 0;

    /// Counts a frame. Returns false if it exceeds the limit.
    bool countFrame(int64_t now) {
        available = std::min(capacity, available + double(now - lastRefill) * perSecond / 1000);
        lastRefill = now;
        if (available < 1) return false;
        --available;
        return true;
    }
};

} // namespace

bool CallSeat::isActive(Change& change) const {
    auto node = Match::nodeOf(match);
    if (!node.isValid() || !Match::exists(change, node)) return false;
    Match played(change, node);
    int players = int(played.data.players.size());
    if (played.state() != Match::Running || player < 0 || player >= players) return false;
    return !played.hasLeft(player) && side == sideOf(player, players == 4);
}

/// Gives a player a ticket for the voice call of their match. "gid" is the id of the match, and "call" the
/// letter of the player's side. In the answer, "s" is true for a success, and "t" is the ticket.
Json callTicket(Change& change, const Caller& caller, const Json& arguments) {
    if (!change.data.configured->voice_call.status) return noTicket(VoiceIsOff);
    CallSeat seat{.match = readOrRefuse<std::string>(Tree::member(arguments, "gid")),
                  .side = readOrRefuse<std::string>(Tree::member(arguments, "call"))};
    auto node = Match::nodeOf(seat.match);
    if (!node.isValid()) return noTicket(NoSuchCall);
    seat.player = Match::playerIn(change, node, caller);
    if (!seat.isActive(change)) return noTicket(NoSuchCall);
    auto name = change.newKey({"system", "calls"}, TicketLength);
    Ticket ticket{seat, change.now + TicketTime};
    change.set(ticketPath(name), recordJson(ticket));
    change.setDeadline(ticketPath(name), ticket.expiresAt + 1); // when the ticket is no longer valid
    return {{"s", true}, {"t", name}};
}

// --- Connections

/// Passes a result from the thread with the server's records to the thread that forwards voice calls.
template <class T> class Calls::PendingResult {
public:
    /// Stores the result. The server may run the same work twice. Its second result is ignored, because the
    /// first may have been read already.
    void set(T found) {
        if (isGiven) return;
        value = std::move(found);
        isGiven = true;
    }
    /// Returns the result, or null if there is none yet.
    const T* read() const { return isGiven ? &value : nullptr; }

private:
    T value;
    std::atomic<bool> isGiven = false;
};

struct Calls::Guest {
    static constexpr double VoiceFramesPerSecond = 1000. / CallProtocol::VoiceMs;

    std::unique_ptr<Connection> connection;
    int64_t lastFrameAt;
    /// The running check of this player's ticket.
    std::shared_ptr<PendingResult<std::optional<CallSeat>>> ticketCheck;
    CallSeat seat;
    Call* call = nullptr; ///< null until the ticket is accepted
    /// Rate limits. `voiceLimit` limits the frames that are forwarded. A client that exceeds `frameLimit` is
    /// disconnected.
    RateLimit voiceLimit{.capacity = 60, .perSecond = VoiceFramesPerSecond},
        frameLimit{.capacity = 2000, .perSecond = 2 * VoiceFramesPerSecond};
    bool isOver = false;

    /// Returns the other player of the voice call, or null if they aren't connected.
    Guest* other() const { return call->seats[1 - seat.index()]; }
    void send(CallProtocol::Kind kind) { connection->send({char(kind)}); }
};

Calls::Calls(std::function<void(Work)> later, int mostCalls, std::function<void(std::string_view)> log)
    : later(std::move(later)), mostCalls(size_t(mostCalls)), log(std::move(log)) {}
Calls::~Calls() = default;

/// Accepts the connection of a client that wants to join a voice call.
void Calls::accept(std::unique_ptr<Connection> connection) {
    // Limit for connections without a valid ticket. When it is reached, the oldest of them is closed, so they
    // can't keep out players with a ticket.
    constexpr size_t MostStrangers = 1000;
    size_t mostPlayers = 2 * mostCalls; // each call has two players
    if (guests.size() >= mostPlayers + MostStrangers) {
        auto isStranger = [](auto& guest) { return !guest.call && !guest.isOver; };
        auto oldest = std::ranges::find_if(guests, isStranger);
        if (oldest != guests.end()) oldest->isOver = true; // `step` then closes the connection
    }
    guests.push_back({.connection = std::move(connection), .lastFrameAt = now});
    guests.back().send(CallProtocol::Ticket); // asks the client for its ticket
}

void Calls::step(int64_t time) {
    now = time;
    for (auto& guest : guests) {
        while (!guest.isOver) {
            auto frame = guest.connection->receive();
            if (!frame) break;
            handleFrame(guest, std::move(*frame));
        }
        if (guest.isOver) continue;
        bool isTicketChecked = guest.ticketCheck && guest.ticketCheck->read();
        if (isTicketChecked) admitWithTicket(guest);
        // A player who waits alone in a call has no reason to send anything.
        bool isAlone = guest.call && !guest.other();
        bool isSilent = !isAlone && now - guest.lastFrameAt > LongestSilence;
        if (!guest.isOver && (!guest.connection->isOpen() || isSilent)) loseConnection(guest);
    }
    for (auto next = calls.begin(); next != calls.end();) {
        auto& [name, call] = *next++; // `end` erases the call, so the loop must already be at the next one
        bool isComplete = call.seats[0] && call.seats[1];
        if (!isComplete && now - call.changedAt > LongestAlone) end(name);
    }
    checkMatches();
    std::erase_if(guests, [](auto& guest) { return guest.isOver; });
}

/// Handles a frame from a client: its ticket, or sound for the other player.
void Calls::handleFrame(Guest& guest, std::string frame) {
    using namespace CallProtocol;
    guest.lastFrameAt = now;
    char kind = frame.empty() ? 0 : frame[0];
    bool isWithinLimit = guest.frameLimit.countFrame(now);
    if (kind == CallProtocol::Ticket && isWithinLimit) {
        if (!guest.call && !guest.ticketCheck) checkTicket(guest, frame.substr(1));
        return;
    }
    bool isVoice = kind == Voice && guest.call && frame.size() > VoiceHead && frame.size() <= LargestVoice;
    // A client that sends invalid frames, or too many frames, is treated as if it had hung up.
    if (!isVoice || !isWithinLimit) return hangUp(guest);
    auto* other = guest.other();
    // Sound that can't be forwarded at once is dropped, because late words are useless.
    if (other && guest.voiceLimit.countFrame(now) && other->connection->backlog() < MostWaiting)
        other->connection->send(std::move(frame));
}

void Calls::checkTicket(Guest& guest, std::string ticket) {
    guest.ticketCheck = std::make_shared<PendingResult<std::optional<CallSeat>>>();
    later([result = guest.ticketCheck, ticket = std::move(ticket)](Change& change) {
        result->set(ticket.size() == TicketLength ? redeemTicket(change, ticket) : std::nullopt);
    });
}

/// Logs that there are more voice calls than the configuration allows.
void Calls::reportLimit() {
    if (now < nextLimitReport) return;
    nextLimitReport = now + LimitReportInterval;
    auto line = "the limit of " + std::to_string(mostCalls) +
                " voice calls is reached (\"calls\" of voice_call in configuration.json)";
    if (log)
        log(line);
    else
        std::fprintf(stderr, "server: %s\n", line.c_str());
}

/// Returns whether there is room for the voice call `name`, which comes from `address`. If there are too many
/// calls, ends one from the busiest network or address. Returns false if the new call itself comes from
/// there.
bool Calls::makeRoomFor(const std::string& name, const std::string& address) {
    if (calls.size() < mostCalls || calls.contains(name)) return true;
    reportLimit();
    std::map<std::string, int> byNetwork, byAddress;
    auto count = [&](const std::string& origin) {
        ++byNetwork[networkOf(origin)];
        ++byAddress[origin];
    };
    count(address); // includes the new call
    for (auto& [other, call] : calls) count(call.address);
    // Compares networks first, and then addresses.
    auto callsFrom = [&](const std::string& origin) {
        return std::pair(byNetwork[networkOf(origin)], byAddress[origin]);
    };
    auto busiest =
        std::ranges::max_element(calls, {}, [&](auto& entry) { return callsFrom(entry.second.address); });
    if (busiest == calls.end() || callsFrom(busiest->second.address) <= callsFrom(address)) return false;
    end(std::string(busiest->first)); // a copy, because `end` erases the name
    return true;
}

/// Lets a player into their voice call once their ticket is checked.
void Calls::admitWithTicket(Guest& guest) {
    auto seat = *guest.ticketCheck->read(); // empty if the ticket is invalid
    guest.ticketCheck.reset();
    auto address = guest.connection->origin();
    if (!seat || !makeRoomFor(seat->callName(), address)) {
        guest.isOver = true; // `step` then closes the connection
        return;
    }
    guest.seat = *seat;
    auto& call = calls.try_emplace(guest.seat.callName(), Call{.address = address}).first->second;
    guest.call = &call;
    // Closes the player's old connection. A player can connect again before the server notices that the old
    // connection is dead.
    auto*& seatedGuest = call.seats[guest.seat.index()];
    if (seatedGuest) {
        seatedGuest->call = nullptr;
        seatedGuest->isOver = true;
    }
    seatedGuest = &guest;
    call.changedAt = now;
    if (!guest.other()) return guest.send(CallProtocol::Waiting);
    for (auto* participant : call.seats) {
        participant->lastFrameAt = now;
        participant->send(CallProtocol::Accepted);
    }
}

/// Ends the call of a player who has hung up.
void Calls::hangUp(Guest& guest) {
    guest.isOver = true;
    if (guest.call) end(guest.seat.callName());
}

/// Removes a player whose connection is lost. The other player waits, because the client may connect again.
void Calls::loseConnection(Guest& guest) {
    guest.isOver = true;
    if (!guest.call) return;
    auto* other = guest.other();
    if (!other) return end(guest.seat.callName()); // nobody is left in the call
    guest.call->seats[guest.seat.index()] = nullptr;
    guest.call->changedAt = now;
    guest.call = nullptr;
    other->send(CallProtocol::Waiting);
}

/// Ends a voice call for both players.
void Calls::end(const std::string& name) {
    auto call = calls.extract(name);
    for (auto* guest : call.mapped().seats)
        if (guest) {
            guest->send(CallProtocol::Ended);
            guest->call = nullptr;
            guest->isOver = true;
        }
}

/// Checks once a second whether the players of each voice call are still in their match. Ends the call if
/// they aren't.
void Calls::checkMatches() {
    if (now - lastCheck < CheckInterval) return;
    lastCheck = now;
    auto* endedCalls = matchCheck ? matchCheck->read() : nullptr; // the result of the last check
    if (endedCalls)
        for (auto& name : *endedCalls)
            if (calls.contains(name)) end(name);
    matchCheck.reset();
    // Starts the next check. `later` runs it on the thread that has the server's records.
    std::vector<CallSeat> seats;
    for (auto& guest : guests)
        if (guest.call) seats.push_back(guest.seat);
    if (seats.empty()) return;
    matchCheck = std::make_shared<PendingResult<std::vector<std::string>>>();
    later([result = matchCheck, seats = std::move(seats)](Change& change) {
        std::vector<std::string> endedCalls;
        for (auto& seat : seats)
            if (!seat.isActive(change)) endedCalls.push_back(seat.callName());
        result->set(std::move(endedCalls));
    });
}
