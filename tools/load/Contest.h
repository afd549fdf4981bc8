#pragma once

#include "load/Crowd.h"
#include "platform/Random.h"
#include "records/MoveResponse.h"
#include "records/PlayerStatus.h"
#include "records/TokensFinalPosition.h"

#include <array>
#include <optional>
#include <queue>
#include <unordered_map>

/// Online matches between the players of a `Crowd`, two in each match. The players send the same messages as
/// the app, at the speed of people. A turn lasts ten seconds: six seconds of aiming, then the shot, and then
/// the board at rest.
class Contest {
public:
    /// Times from sending a message until it arrives at the opponent.
    struct Deliveries {
        Waits aims, shots, boards;
    };

    explicit Contest(Crowd& crowd) : crowd(crowd) {}

    /// Lets all players look for a match and join it, on the server where the match is. The number of players
    /// must be even.
    void joinMatches();
    struct CallTicket {
        std::string text;
        int server; ///< number of the server where the match is
    };
    /// Returns tickets for voice calls in this many matches, one ticket for each player.
    std::vector<CallTicket> callTickets(size_t calls);
    /// Plays all matches for this time. It must be shorter than a match, because players don't look for a new
    /// match.
    Deliveries playFor(double seconds);

private:
    using Clock = Waits::Clock;
    struct Match {
        std::string id;
        int server = 0;
        std::array<size_t, 2> players{}; ///< indexes in `Contest::players`, in the order of the seats
        TokensFinalPosition board{.turnNumber = -1};
        MoveResponse move; ///< the latest aim or shot of this turn
        /// When each message of this turn was sent. Empty for messages that have arrived.
        std::vector<std::optional<Clock::time_point>> sentAt;

        size_t shooter() const { return players[board.shooter == "j"]; }
    };
    struct Player {
        Match* match = nullptr;
        int64_t statusListener = 0, stateListener = 0, boardListener = 0,
                moveListener = 0;  ///< request numbers of the player's listeners
        int64_t ticketRequest = 0; ///< number of the player's request for a ticket
    };
    /// The time of the next message in a match. The player whose turn it is sends this message.
    struct DueMessage {
        Clock::time_point time;
        Match* match;
        int turn;
        bool operator<(const DueMessage& other) const { return time > other.time; }
    };

    void runUntil(const std::function<bool()>& isDone);
    void handleMessage(size_t player, int64_t number, std::string_view message);
    void join(size_t player, const PlayerStatus& status);
    void listen(size_t player);
    void startTurn(Match& match, TokensFinalPosition board);
    void send(const DueMessage& due);
    void recordArrival(Match& match, size_t message);
    Waits& deliveriesOf(size_t message);
    Clock::duration toDuration(double seconds) const;

    Crowd& crowd;
    Random random;
    std::vector<Player> players;
    std::unordered_map<std::string, Match> matches;
    std::priority_queue<DueMessage> dueMessages;
    size_t runningMatches = 0;
    std::vector<CallTicket> tickets;
    Deliveries deliveries;
};
