#pragma once

#include "load/Waits.h"

#include <deque>
#include <functional>
#include <string>
#include <vector>

/// Simulates thousands of players who are connected to servers on the local machine. Its minimal WebSocket
/// client needs little processor time, so that the servers are the bottleneck.
///
/// All functions throw a `std::runtime_error` if a connection is lost, or if the server rejects a request or
/// stops answering.
class Crowd {
public:
    /// Returns a player's next request as JSON members, such as `"op":"config"`. `turn` counts the player's
    /// requests.
    using Request = std::function<std::string(const std::string& uid, int64_t turn)>;
    /// The address of a server: a port of the local machine, and the path by which a balancer selects the
    /// server.
    struct Address {
        int port;
        std::string path = "/";
    };
    struct Rate {
        double perSecond, medianMs, ms99;
    };

    /// With `isEcho`, the server only sends each message back, so players don't sign in.
    Crowd(int port, bool isEcho) : Crowd(std::vector{Address{port}}, isEcho) {}
    /// Connects the players evenly to several servers that share their records. `addresses` has the servers'
    /// addresses, in the order of the server numbers.
    explicit Crowd(std::vector<Address> addresses, bool isEcho = false);
    ~Crowd();
    Crowd(const Crowd&) = delete;

    /// Adds this many players. Like the app, they sign in as guests, listen to records and report their
    /// presence.
    void join(int count);
    /// Lets the players send only heartbeats for this time.
    void idle(double seconds);
    /// Lets each player send the next request as soon as the last one is answered.
    Rate measureRate(double seconds, Request request);

    /// If true, players who lose their connection connect again, as the app does. If false, a lost connection
    /// is an error.
    bool mayReconnect = false;
    /// Returns how many players have no connection now.
    size_t disconnectedCount() const { return disconnected; }

    // --- Functions for other requests of the players. Players are numbered in the order in which they joined

    size_t size() const { return players.size(); }
    const std::string& uid(size_t player) const { return players[player].uid; }
    /// Called for each message to a player who has joined. An answer has the `number` of its request. A
    /// changed record has the number of the "listen" request.
    std::function<void(size_t player, int64_t number, std::string_view message)> onMessage;
    /// Called when a player is connected again after a lost connection. Answers that were still being sent
    /// are lost.
    std::function<void(size_t player)> onReconnect;
    /// Sends a request of a player, and returns its number.
    int64_t sendRequest(size_t player, const std::string& members) {
        return sendRequest(players[player], members);
    }
    void sendMessage(size_t player, const std::string& message) { sendMessage(players[player], message); }
    /// Connects a player to the server with this number. The player has no listeners there yet, and answers
    /// that were still being sent are lost.
    void move(size_t player, int server);
    size_t moveCount() const { return moved; }
    /// Runs all players until `isDone` returns true.
    void runUntil(const std::function<bool()>& isDone);

private:
    using Clock = Waits::Clock;
    struct Player {
        size_t index;
        int socket = -1;
        int server; ///< the server's number - 1
        std::string secret = {};
        enum { Upgrading, SigningIn, Joining, Ready, Moving, Disconnected, Reconnecting } stage = Upgrading;
        std::vector<std::string> unsent = {}; ///< messages to send after the change to another server
        std::string received, uid = std::string(20, 'x');
        int64_t sentFrames = 0, lastRequest = 0,
                lastAnswer = 0; ///< `lastRequest` and `lastAnswer` are numbers of requests
        Clock::time_point requestedAt, nextBeatAt = Clock::time_point::max();
        Clock::time_point lastReceivedAt = {},
                          nextDialAt = {}; ///< `nextDialAt` is the time of the next attempt to connect
        int failures = 0;
    };

    void connect(Player& player);
    void read(Player& player);
    void handleMessage(Player& player, std::string_view message);
    void onUpgraded(Player& player);
    void sendFirstRequests(Player& player);
    void listen(Player& player);
    void sendBytes(Player& player, std::string_view bytes);
    void handleDisconnect(Player& player, const char* reason);
    int64_t sendRequest(Player& player, const std::string& members);
    void sendMessage(Player& player, const std::string& message);

    const std::vector<Address> addresses;
    const bool isEcho;
    const int epoll;
    std::deque<Player> players;
    size_t joined = 0, moved = 0, disconnected = 0;
    int64_t unanswered = 0;
    Clock::time_point lastMessageAt, lastBeatCheck;

    Request nextRequest;
    Waits answerTimes;
};
