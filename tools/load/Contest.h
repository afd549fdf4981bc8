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

/// Online matches of two between the players of a crowd. They say what games do, at the pace of people: a
/// turn of about ten seconds is six of aiming, a shot, and the board when all rests.
class Contest {
public:
    /// From sending to arrival at the opponent.
    struct Ways {
        Waits aims, shots, boards;
    };

    explicit Contest(Crowd& crowd) : crowd(crowd) {}

    /// All look for a match, and those begin, each on the server where it lives. For an even number of
    /// players.
    void begin();
    struct CallTicket {
        std::string text;
        int server; ///< where their match lives
    };
    /// Of the players of so many matches, who now talk with each other.
    std::vector<CallTicket> callTickets(size_t calls);
    /// For less than a whole match: nobody looks for another one.
    Ways play(double seconds);

private:
    using Clock = Waits::Clock;
    struct Match {
        std::string id;
        int server = 0;
        std::array<size_t, 2> players{}; ///< by seat key
        TokensFinalPosition turn{.c = -1};
        MoveResponse move; ///< the latest of this turn
        /// When each message of this turn has left; nothing any more once it has arrived.
        std::vector<std::optional<Clock::time_point>> sent;

        size_t shooter() const { return players[turn.u == "j"]; }
    };
    struct Player {
        Match* match = nullptr;
        int64_t status = 0, state = 0, boards = 0, moves = 0; ///< the numbers of his listeners
        int64_t asked = 0;                                    ///< the number of his request for a ticket
    };
    /// When a turn's shooter sends his next message.
    struct Due {
        Clock::time_point at;
        Match* match;
        int turn;
        bool operator<(const Due& other) const { return at > other.at; }
    };

    void workUntil(const std::function<bool()>& isDone);
    void hear(size_t player, int64_t number, std::string_view message);
    void join(size_t player, const PlayerStatus& status);
    void listen(size_t player);
    void open(Match& match, TokensFinalPosition board);
    void send(const Due& due);
    void arrived(Match& match, size_t message);
    Waits& waysOf(size_t message);
    Clock::duration lasting(double seconds) const;

    Crowd& crowd;
    Random chance;
    std::vector<Player> players;
    std::unordered_map<std::string, Match> matches;
    std::priority_queue<Due> dues;
    size_t running = 0;
    std::vector<CallTicket> tickets;
    Ways ways;
};
