#pragma once

#include "platform/Connection.h"
#include "server/records/Change.h"

#include <array>
#include <list>
#include <map>

/// Returns the letter of a player's side in a match of four, otherwise an empty text.
inline std::string sideOf(int player, bool isMatchOfFour) {
    if (!isMatchOfFour) return "";
    return player % 2 == 0 ? "A" : "B";
}

/// A player's seat in a voice call.
struct CallSeat {
    std::string match;
    std::string side; ///< "A" or "B" in a match of four, where only partners talk; otherwise empty
    int player = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"match", &Me::match}, {"side", &Me::side}, {"player", &Me::player}};

    std::string callName() const { return match + side; }
    /// Returns the player's position in the voice call, 0 or 1.
    size_t index() const { return size_t(side.empty() ? player : player / 2); }
    /// True if the match is running and the player is still in it.
    bool isActive(Change& change) const;
};

/// Forwards voices between the two players of a call (`wire/CallProtocol.h`). To connect, a player needs a
/// ticket from the server's function "callTicket".
class Calls {
public:
    using Work = std::function<void(Change&)>;

    /// `later` runs work that needs the server's records, perhaps on another thread. `mostCalls` limits the
    /// number of simultaneous calls. `log` gets a line, at most once a minute, if this limit is reached. If
    /// `log` is empty, the line goes to standard error.
    Calls(std::function<void(Work)> later, int mostCalls, std::function<void(std::string_view)> log = {});
    ~Calls();

    void accept(std::unique_ptr<Connection> connection);
    /// Processes the frames that clients have sent. `time` is the current time in milliseconds.
    void step(int64_t time);
    /// Returns the number of voice calls, including those with only one player connected.
    size_t size() const { return calls.size(); }

private:
    struct Guest;
    struct Call {
        std::array<Guest*, 2> seats{};
        int64_t changedAt = 0; ///< time of the last change of `seats`
        std::string address;   ///< IP address of the player who connected first
    };
    template <class T> class PendingResult;

    void handleFrame(Guest& guest, std::string frame);
    void checkTicket(Guest& guest, std::string ticket);
    void reportLimit();
    bool makeRoomFor(const std::string& name, const std::string& address);
    void admitWithTicket(Guest& guest);
    void hangUp(Guest& guest);
    void loseConnection(Guest& guest);
    void end(const std::string& name);
    void checkMatches();

    const std::function<void(Work)> later;
    const size_t mostCalls;
    const std::function<void(std::string_view)> log;
    int64_t now = 0, lastCheck = 0, nextLimitReport = 0;
    std::list<Guest> guests;
    std::map<std::string, Call> calls;
    /// The running check of `checkMatches`. Its result are the names of the calls whose match is over.
    std::shared_ptr<PendingResult<std::vector<std::string>>> matchCheck;
};
