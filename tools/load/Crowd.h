#pragma once

#include "load/Waits.h"

#include <deque>
#include <functional>
#include <string>
#include <vector>

/// Thousands of players of servers on this machine. They speak WebSocket by hand, which is so much cheaper
/// than the server's side that the server is what is measured.
///
/// Everything here throws a `std::runtime_error` when a line ends, a request is refused or the server hangs.
class Crowd {
public:
    /// The members of a request, without its numbers. `turn` counts this player's requests.
    using Request = std::function<std::string(const std::string& uid, int64_t turn)>;
    /// Where players come in: on this machine, and by the path that a balancer tells servers apart by.
    struct Door {
        int port;
        std::string path = "/";
    };
    struct Rate {
        double perSecond, medianMs, ms99;
    };

    /// `isEcho`: the other end only sends back what it gets, so nobody signs in.
    Crowd(int port, bool isEcho) : Crowd(std::vector{Door{port}}, isEcho) {}
    /// Of several servers that share their records, by their numbers. Players come to them in turn.
    explicit Crowd(std::vector<Door> doors, bool isEcho = false);
    ~Crowd();
    Crowd(const Crowd&) = delete;

    /// So many more sign in as guests, listen and mark their presence, as games do.
    void join(int count);
    /// Nothing but heartbeats.
    void idle(double seconds);
    /// Everybody asks again as soon as he has his answer.
    Rate press(double seconds, Request request);

    /// Who loses his line dials again, as games do. Else that is a failure.
    bool comesBack = false;
    /// How many have no line now.
    size_t absent() const { return away; }

    // --- For whoever has them do something of his own. Players are numbered as they have joined

    size_t size() const { return players.size(); }
    const std::string& uid(size_t player) const { return players[player].uid; }
    /// Hears what comes to those who have joined: answers, and changes. `number` is the request's.
    std::function<void(size_t player, int64_t number, std::string_view message)> onMessage;
    /// He has a line again. Answers that were on their way are lost.
    std::function<void(size_t player)> onReturn;
    /// Gives the number of the request.
    int64_t ask(size_t player, const std::string& members) { return ask(players[player], members); }
    void say(size_t player, const std::string& message) { say(players[player], message); }
    /// Goes on at the server of that number, where he listens to nothing yet. Answers on their way are lost.
    void move(size_t player, int server);
    size_t moves() const { return moved; }
    /// Asks `isDone` all the time.
    void workUntil(const std::function<bool()>& isDone);

private:
    using Clock = Waits::Clock;
    struct Player {
        size_t index;
        int socket = -1;
        int server; ///< less one
        std::string secret = {};
        enum { Upgrading, SigningIn, Settling, There, Moving, Away, Returning } stage = Upgrading;
        std::vector<std::string> unsent = {}; ///< while he moves
        std::string arrived, uid = std::string(20, 'x');
        int64_t frames = 0, asked = 0, answered = 0; ///< the last two are numbers of requests
        Clock::time_point askedAt, beatAt = Clock::time_point::max();
        Clock::time_point heardAt = {}, dialAt = {}; ///< the latter while he is away
        int failures = 0;
    };

    void connect(Player& player);
    void read(Player& player);
    void hear(Player& player, std::string_view message);
    void upgraded(Player& player);
    void settle(Player& player);
    void listen(Player& player);
    void put(Player& player, std::string_view bytes);
    void lose(Player& player, const char* why);
    int64_t ask(Player& player, const std::string& members);
    void say(Player& player, const std::string& message);

    const std::vector<Door> doors;
    const bool isEcho;
    const int poll;
    std::deque<Player> players;
    size_t joined = 0, moved = 0, away = 0;
    int64_t unanswered = 0;
    Clock::time_point heard, beatsSeen;

    Request pressing;
    Waits waits;
};
