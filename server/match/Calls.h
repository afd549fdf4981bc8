#pragma once

#include "platform/Line.h"
#include "server/records/Change.h"

#include <array>
#include <list>
#include <map>

/// Who of a match talks with whom.
struct CallSeat {
    std::string match;
    std::string side; ///< of four players the one side, "A", and the other, "B", talk among themselves
    int player = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"match", &Me::match}, {"side", &Me::side}, {"player", &Me::player}};

    std::string call() const { return match + side; }
    /// Which of the two he is.
    size_t number() const { return size_t(side.empty() ? player : player / 2); }
    /// The match runs, and he is still in it.
    bool isHis(Change& change) const;
};

/// Passes the voices of a call between its two, and lets nobody else in (`wire/CallProtocol.h`). Who may come
/// has a ticket from the function "callTicket".
class Calls {
public:
    using Work = std::function<void(Change&)>;

    /// `later` has the server do work with its records, also on another thread. So many calls run at a time.
    Calls(std::function<void(Work)> later, int most);
    ~Calls();

    void accept(std::unique_ptr<Line> line);
    /// Passes on what has come. `time` counts milliseconds.
    void step(int64_t time);
    /// Those that run or wait for one of their two.
    size_t size() const { return calls.size(); }

private:
    struct Guest;
    struct Call {
        std::array<Guest*, 2> seats{};
        int64_t since = 0;   ///< as they are now
        std::string address; ///< of who came first
    };
    template <class T> class Answer;

    void take(Guest& guest, std::string frame);
    void askFor(Guest& guest, std::string ticket);
    bool hasPlaceFor(const std::string& name, const std::string& address);
    void admit(Guest& guest);
    void leave(Guest& guest, bool comesBack);
    void end(const std::string& name);
    void watch();

    const std::function<void(Work)> later;
    const size_t most;
    int64_t now = 0, watched = 0;
    std::list<Guest> guests;
    std::map<std::string, Call> calls;
    std::shared_ptr<Answer<std::vector<std::string>>> watching; ///< which of them are over
};
