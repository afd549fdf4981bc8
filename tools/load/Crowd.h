#pragma once

#include <chrono>
#include <deque>
#include <functional>
#include <string>
#include <vector>

/// Thousands of players of a server on this machine. They speak WebSocket by hand, which is so much cheaper
/// than the server's side that the server is what is measured.
///
/// Everything here throws a `std::runtime_error` when a line ends, a request is refused or the server hangs.
class Crowd {
public:
    /// The members of a request, without its numbers. `turn` counts this player's requests.
    using Request = std::function<std::string(const std::string& uid, int64_t turn)>;
    struct Rate {
        double perSecond, medianMs, ms99;
    };

    /// `isEcho`: the other end only sends back what it gets, so nobody signs in.
    Crowd(int port, bool isEcho);
    ~Crowd();
    Crowd(const Crowd&) = delete;

    /// So many more sign in as guests, listen and mark their presence, as games do.
    void join(int count);
    /// Nothing but heartbeats.
    void idle(double seconds);
    /// Everybody asks again as soon as he has his answer.
    Rate press(double seconds, Request request);

private:
    using Clock = std::chrono::steady_clock;
    struct Player {
        int socket = -1;
        enum { Upgrading, SigningIn, Settling, There } stage = Upgrading;
        std::string arrived, uid = std::string(20, 'x');
        int64_t frames = 0, asked = 0, answered = 0;
        Clock::time_point askedAt, beatAt = Clock::time_point::max();
    };

    void connect();
    void workUntil(const std::function<bool()>& isDone);
    void read(Player& player);
    void hear(Player& player, std::string_view message);
    void upgraded(Player& player);
    void settle(Player& player);
    void ask(Player& player, const std::string& members);
    void say(Player& player, const std::string& message);

    const int port;
    const bool isEcho;
    const int poll;
    std::deque<Player> players;
    size_t joined = 0;
    int64_t unanswered = 0;
    Clock::time_point heard, beatsSeen;

    Request pressing;
    std::vector<float> waits; ///< milliseconds
};
