#include "server/match/Calls.h"

#include "server/Functions.h"
#include "server/ServerData.h"
#include "server/match/Match.h"
#include "wire/CallProtocol.h"

#include <algorithm>
#include <atomic>

namespace {

// Milliseconds.
constexpr int64_t TicketTime = 30'000, LongestSilence = 12'000, LongestAlone = 20'000, WatchEvery = 1000;

enum NoTicket { NoSuchCall = 1, TooManyCalls, VoiceIsOff };
Json noTicket(NoTicket why) { return {{"s", false}, {"e", int(why)}}; }

constexpr size_t TicketLength = 24;
struct Ticket {
    CallSeat seat;
    int64_t until = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"seat", &Me::seat}, {"until", &Me::until}};
};

/// Tickets lie under their names, and one record names all calls that run.
Path callRecord(std::string_view name) { return {"system", "calls", name}; }
constexpr const char* Running = "running";

/// The seat that it is for; it counts once.
std::optional<CallSeat> redeem(Change& change, const std::string& name) {
    auto place = callRecord(name);
    if (!place.isValid()) return {};
    auto ticket = change.read<Ticket>(place);
    change.set(place, nullptr);
    bool counts = ticket.until >= change.now && ticket.seat.isHis(change);
    return counts ? std::optional(ticket.seat) : std::nullopt;
}

/// So many frames at once, and so many a second.
struct Pace {
    double most, perSecond;
    double left = most;
    int64_t at = 0;

    bool take(int64_t now) {
        left = std::min(most, left + double(now - std::exchange(at, now)) * perSecond / 1000);
        if (left < 1) return false;
        --left;
        return true;
    }
};

} // namespace

bool CallSeat::isHis(Change& change) const {
    auto node = Match::nodeOf(match);
    if (!node.isValid() || !Match::exists(change, node)) return false;
    Match played(change, node);
    int seats = int(played.books.players.size());
    return played.state() == Match::Running && player >= 0 && player < seats && !played.isOut(player) &&
           side == (seats == 2   ? ""
                    : player % 2 ? "B"
                                 : "A");
}

Json callTicket(Change& change, const Caller& caller, const Json& arguments) {
    auto& config = change.data.configured.voice_call;
    if (!config.status) return noTicket(VoiceIsOff);
    CallSeat seat{.match = readOrRefuse<std::string>(Tree::member(arguments, "gid")),
                  .side = readOrRefuse<std::string>(Tree::member(arguments, "call"))};
    auto node = Match::nodeOf(seat.match);
    if (!node.isValid()) return noTicket(NoSuchCall);
    seat.player = Match::playerIn(change, node, caller);
    if (!seat.isHis(change)) return noTicket(NoSuchCall);
    auto& running = change.get(callRecord(Running));
    if (int(running.size()) >= config.calls && Tree::member(running, seat.call()).is_null())
        return noTicket(TooManyCalls);
    auto name = change.freeKey({"system", "calls"}, TicketLength);
    change.set(callRecord(name), recordJson(Ticket{seat, change.now + TicketTime}));
    return {{"s", true}, {"t", name}};
}

// --- The lines

struct Calls::Guest {
    struct Request {
        std::optional<CallSeat> seat;
        std::atomic<bool> isAnswered = false;
    };

    std::unique_ptr<Line> line;
    int64_t heard;
    std::shared_ptr<Request> request; ///< to be let in
    CallSeat seat;
    Call* call = nullptr; ///< once he is in it
    /// What is passed on, and what is put up with.
    Pace voice{60, 1000. / CallProtocol::VoiceMs}, all{2000, 2000. / CallProtocol::VoiceMs};
    bool isOver = false;

    Guest*& other() const { return call->seats[1 - seat.number()]; }
    void tell(CallProtocol::Kind what) { line->send({char(what)}); }
};

struct Calls::Watch {
    std::vector<CallSeat> seats;
    std::vector<std::string> over;
    std::atomic<bool> isDone = false;
};

Calls::Calls(std::function<void(Work)> later, int most) : later(std::move(later)), most(size_t(most)) {}
Calls::~Calls() = default;

void Calls::accept(std::unique_ptr<Line> line) {
    guests.push_back({.line = std::move(line), .heard = now});
    guests.back().tell(CallProtocol::Ticket);
}

void Calls::step(int64_t time) {
    now = time;
    for (auto& guest : guests) {
        while (auto frame = guest.isOver ? std::nullopt : guest.line->receive())
            take(guest, std::move(*frame));
        if (guest.request && guest.request->isAnswered) admit(guest);
        bool waits = guest.call && !guest.other();
        if (!guest.isOver && (!guest.line->isOpen() || (!waits && now - guest.heard > LongestSilence)))
            leave(guest, true);
    }
    for (auto next = calls.begin(); next != calls.end();) {
        auto& [name, call] = *next++;
        if (!(call.seats[0] && call.seats[1]) && now - call.since > LongestAlone) end(name);
    }
    watch();
    std::erase_if(guests, [](auto& guest) { return guest.isOver; });
}

void Calls::take(Guest& guest, std::string frame) {
    using namespace CallProtocol;
    guest.heard = now;
    char kind = frame.empty() ? 0 : frame[0];
    bool isBearable = guest.all.take(now);
    if (kind == CallProtocol::Ticket && isBearable) {
        if (!guest.call && !guest.request) askFor(guest, frame.substr(1));
        return;
    }
    bool isVoice = kind == Voice && guest.call && frame.size() > VoiceHead && frame.size() <= LargestVoice;
    // Also who lies has gone for good.
    if (!isVoice || !isBearable) return leave(guest, false);
    auto* other = guest.other();
    if (other && guest.voice.take(now) && other->line->backlog() < MostWaiting)
        other->line->send(std::move(frame));
}

void Calls::askFor(Guest& guest, std::string ticket) {
    guest.request = std::make_shared<Guest::Request>();
    later([request = guest.request, ticket = std::move(ticket)](Change& change) {
        request->seat = ticket.size() == TicketLength ? redeem(change, ticket) : std::nullopt;
        request->isAnswered = true;
    });
}

void Calls::admit(Guest& guest) {
    auto seat = std::exchange(guest.request, nullptr)->seat;
    if (!seat || (calls.size() >= most && !calls.contains(seat->call()))) {
        guest.isOver = true;
        return;
    }
    guest.seat = *seat;
    auto& call = calls[seat->call()];
    guest.call = &call;
    // Who comes back may be here before his old line is known to be dead.
    if (auto* before = std::exchange(call.seats[seat->number()], &guest)) {
        before->call = nullptr;
        before->isOver = true;
    }
    call.since = now;
    if (!guest.other()) return guest.tell(CallProtocol::Waiting);
    for (auto* one : call.seats) {
        one->heard = now;
        one->tell(CallProtocol::Accepted);
    }
}

void Calls::leave(Guest& guest, bool comesBack) {
    guest.isOver = true;
    if (!guest.call) return;
    auto* other = guest.other();
    if (!other || !comesBack) return end(guest.seat.call());
    std::exchange(guest.call, nullptr)->seats[guest.seat.number()] = nullptr;
    other->call->since = now;
    other->tell(CallProtocol::Waiting);
}

void Calls::end(const std::string& name) {
    auto call = calls.extract(name);
    for (auto* guest : call.mapped().seats)
        if (guest) {
            guest->tell(CallProtocol::Ended);
            guest->call = nullptr;
            guest->isOver = true;
        }
}

/// Looks whether those who talk may still do so.
void Calls::watch() {
    if (now - watched < WatchEvery) return;
    watched = now;
    if (auto before = std::exchange(watching, nullptr))
        for (auto& name : before->isDone ? before->over : std::vector<std::string>())
            if (calls.contains(name)) end(name);
    if (calls.empty() && !isListed) return;
    isListed = !calls.empty();
    watching = std::make_shared<Watch>();
    for (auto& guest : guests)
        if (guest.call) watching->seats.push_back(guest.seat);
    later([watching = watching](Change& change) {
        std::vector<std::string> over;
        Json running;
        for (auto& seat : watching->seats) {
            running[seat.call()] = 1;
            if (!seat.isHis(change)) over.push_back(seat.call());
        }
        change.set(callRecord(Running), std::move(running));
        watching->over = std::move(over);
        watching->isDone = true;
    });
}
