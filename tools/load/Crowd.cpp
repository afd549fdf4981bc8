#include "load/Crowd.h"

#include "platform/Crypto.h"
#include "wire/Protocol.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cstring>
#include <netinet/tcp.h>
#include <sys/epoll.h>
#include <unistd.h>

using namespace std::chrono_literals;

namespace {

constexpr size_t MostJoining = 200;
constexpr auto LongestSilence = 30s;

auto lasting(double seconds) { return std::chrono::microseconds(int64_t(seconds * 1e6)); }

void require(bool holds, const char* what) {
    if (!holds) throw std::runtime_error(what + std::string(": ") + std::strerror(errno));
}

/// Returns a WebSocket frame with a binary message of less than 64 KB, masked as clients must do.
std::string framed(std::string_view bytes) {
    constexpr char Mask[] = "\x1b\x5e\x27\x63";
    std::string frame = "\x82";
    if (bytes.size() < 126)
        frame += char(0x80 | bytes.size());
    else
        frame += {char(0x80 | 126), char(bytes.size() >> 8), char(bytes.size())};
    frame += Mask;
    for (size_t i = 0; i < bytes.size(); ++i) frame += char(bytes[i] ^ Mask[i % 4]);
    return frame;
}

constexpr char Message = '\x82'; ///< the first byte of a complete binary message

/// Removes the first message of the server from `bytes` and returns it. Returns nothing if the message isn't
/// complete, or isn't binary.
std::optional<std::string_view> unframed(std::string_view& bytes) {
    if (bytes.size() < 2 || bytes[0] != Message) return {};
    size_t size = uint8_t(bytes[1]), heading = size == 126 ? 4 : 2;
    if (size > 126) throw std::runtime_error("the server says too much at once");
    if (bytes.size() < heading) return {};
    if (size == 126) size = size_t(uint8_t(bytes[2]) << 8 | uint8_t(bytes[3]));
    if (bytes.size() < heading + size) return {};
    auto message = bytes.substr(heading, size);
    bytes.remove_prefix(heading + size);
    return message;
}

} // namespace

Crowd::Crowd(std::vector<Door> doors, bool isEcho)
    : doors(std::move(doors)), isEcho(isEcho), poll(epoll_create1(EPOLL_CLOEXEC)) {}

Crowd::~Crowd() {
    for (auto& player : players) ::close(player.socket);
    ::close(poll);
}

// --- Actions of the players

void Crowd::join(int count) {
    workUntil([this, all = players.size() + size_t(count)] {
        while (players.size() < std::min(all, joined + MostJoining))
            connect(players.emplace_back(players.size(), -1, int(players.size() % doors.size())));
        return joined == all;
    });
}

void Crowd::idle(double seconds) {
    workUntil([end = Clock::now() + lasting(seconds)] { return Clock::now() >= end; });
}

Crowd::Rate Crowd::press(double seconds, Request request) {
    waits = {};
    pressing = std::move(request);
    auto begun = Clock::now();
    for (auto& player : players) ask(player, pressing(player.uid, player.asked));
    idle(seconds);
    pressing = nullptr;
    workUntil([this] { return unanswered == 0; });
    std::chrono::duration<double> taken = Clock::now() - begun;
    return {double(waits.size()) / taken.count(), waits.within(0.5), waits.within(0.99)};
}

// --- Messages

void Crowd::upgraded(Player& player) {
    if (isEcho) {
        player.stage = Player::There;
        ++joined;
        return;
    }
    bool isNew = player.secret.empty();
    if (isNew) player.secret = newSecret();
    if (player.stage != Player::Returning) player.stage = isNew ? Player::SigningIn : Player::There;
    say(player, R"({"op":"hello","run":"load","version":)" + std::to_string(Protocol::Version) +
                    R"(,"secret":")" + player.secret + "\"}");
    if (isNew) ask(player, R"("op":"signIn")");
    for (auto& message : std::exchange(player.unsent, {})) say(player, message);
}

void Crowd::settle(Player& player) {
    player.stage = Player::Settling;
    auto& uid = player.uid;
    ask(player, R"("op":"call","name":"onAuthentication","arguments":{"n":"Guest","a":"3","c":"IN"})");
    ask(player, R"("op":"config")");
    ask(player, R"("op":"get","at":"default/Y/)" + uid + '"');
    listen(player);
    ask(player, R"("op":"write","values":{"presence/P/)" + uid + "\":1}");
    ask(player, R"("op":"gone","value":0,"at":"presence/P/)" + uid + '"');
}

void Crowd::listen(Player& player) {
    auto& uid = player.uid;
    for (auto& place : {"default/Y/" + uid + "/m", "default/Y/" + uid + "/P", "event/E/" + uid})
        ask(player, R"("op":"listen","at":")" + place + '"');
}

void Crowd::hear(Player& player, std::string_view message) {
    auto has = [&](std::string_view what) { return message.substr(0, 64).find(what) != message.npos; };
    if (has(R"("op":"bye")") || has(R"("error":)"))
        throw std::runtime_error("the server says " + std::string(message));
    if (has(R"("op":"welcome")") && player.stage == Player::Returning) {
        player.stage = Player::There;
        player.failures = 0;
        --away;
        listen(player);
        if (onReturn) onReturn(player.index);
    }
    if (has(R"("op":"beat")") || has(R"("op":"welcome")")) return;
    constexpr std::string_view Number = R"("n":)";
    int64_t number = std::atoll(message.data() + message.find(Number) + Number.size());
    // Each answer has a higher number than the last. Messages about changed records repeat the number of an
    // earlier "listen" request.
    bool isAnswer = number > player.answered;
    if (isAnswer) {
        player.answered = number;
        --unanswered;
    }
    if (onMessage && player.stage == Player::There) return onMessage(player.index, number, message);
    if (!isAnswer) return;
    if (player.stage == Player::There) {
        waits.add(player.askedAt);
        if (pressing) ask(player, pressing(player.uid, player.asked));
    } else if (player.stage == Player::SigningIn) {
        constexpr std::string_view Uid = R"("uid":")";
        auto rest = message.substr(message.find(Uid) + Uid.size());
        player.uid = rest.substr(0, rest.find('"'));
        settle(player);
    } else if (player.answered == player.asked) {
        player.stage = Player::There;
        // Spread the first heartbeats, as if the players had come at different times.
        player.beatAt = Clock::now() + lasting(Protocol::BeatSeconds * double(joined++ % 400) / 400);
    }
}

int64_t Crowd::ask(Player& player, const std::string& members) {
    ++unanswered;
    player.askedAt = Clock::now();
    say(player, "{\"n\":" + std::to_string(++player.asked) + ",\"had\":" + std::to_string(player.answered) +
                    "," + members + "}");
    return player.asked;
}

void Crowd::say(Player& player, const std::string& message) {
    if (player.stage == Player::Moving || player.stage == Player::Away)
        return player.unsent.push_back(message);
    put(player, framed(std::to_string(player.frames++) + " " + message));
    if (!isEcho) player.beatAt = Clock::now() + lasting(Protocol::BeatSeconds);
}

// --- The sockets

void Crowd::move(size_t index, int server) {
    auto& player = players[index];
    if (player.server == server - 1) return;
    ++moved;
    ::close(player.socket);
    player.server = server - 1;
    player.stage = Player::Moving;
    connect(player);
}

void Crowd::put(Player& player, std::string_view bytes) {
    if (::send(player.socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) != ssize_t(bytes.size()))
        lose(player, "a connection accepts no more data");
}

void Crowd::lose(Player& player, const char* why) {
    if (!comesBack || player.stage < Player::There) throw std::runtime_error(why);
    ::close(std::exchange(player.socket, -1));
    if (player.stage < Player::Away) ++away;
    player.stage = Player::Away;
    player.beatAt = Clock::time_point::max();
    unanswered -= player.asked - std::exchange(player.answered, player.asked);
    // Connect again immediately. If that fails, try again after a quarter of a second, half a second and so
    // on.
    double pause = player.failures ? std::min(0.25 * (1 << std::min(player.failures - 1, 8)), 4.0) : 0;
    player.dialAt = Clock::now() + lasting(pause * (0.5 + double(player.index % 100) / 200));
    ++player.failures;
}

void Crowd::connect(Player& player) {
    player.arrived.clear();
    player.frames = 0;
    player.heardAt = Clock::now();
    auto& door = doors[size_t(player.server)];
    player.socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    require(player.socket >= 0, "no more sockets");
    sockaddr_in there{
        .sin_family = AF_INET, .sin_port = htons(uint16_t(door.port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    require(::connect(player.socket, reinterpret_cast<sockaddr*>(&there), sizeof there) == 0, "no line");
    int on = 1;
    setsockopt(player.socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    epoll_event wanted{.events = EPOLLIN, .data = {.ptr = &player}};
    require(epoll_ctl(poll, EPOLL_CTL_ADD, player.socket, &wanted) == 0, "a socket can't be watched");
    put(player, "GET " + door.path +
                    " HTTP/1.1\r\nHost: 127.0.0.1\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                    "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: " +
                    toBase64(strongRandomBytes(16)) + "\r\n\r\n");
}

void Crowd::workUntil(const std::function<bool()>& isDone) {
    for (heard = Clock::now(); !isDone();) {
        epoll_event ready[256];
        int count = epoll_wait(poll, ready, std::size(ready), 10);
        for (int i = 0; i < count; ++i) read(*static_cast<Player*>(ready[i].data.ptr));

        auto now = Clock::now();
        if (count > 0) heard = now;
        if (now - heard > LongestSilence) throw std::runtime_error("the server says nothing any more");
        if (now - beatsSeen < 10ms) continue;
        beatsSeen = now;
        for (auto& player : players)
            if (player.stage == Player::Away && player.dialAt <= now) {
                player.stage = Player::Returning;
                connect(player);
            } else if (comesBack && player.stage >= Player::There && player.stage != Player::Away &&
                       now - player.heardAt > lasting(Protocol::SilenceSeconds))
                lose(player, "silence");
            else if (player.beatAt <= now)
                say(player, R"({"op":"beat"})");
    }
}

void Crowd::read(Player& player) {
    char bytes[16384];
    auto count = ::recv(player.socket, bytes, sizeof bytes, 0);
    if (count <= 0) return lose(player, "the server has closed a line");
    player.heardAt = Clock::now();
    std::string_view rest = player.arrived.append(bytes, size_t(count));
    if (player.frames == 0) {
        auto end = rest.find("\r\n\r\n");
        if (end == rest.npos) return;
        if (!rest.starts_with("HTTP/1.1 101")) return lose(player, "the server takes no WebSocket");
        rest.remove_prefix(end + 4);
        upgraded(player);
    }
    while (auto message = unframed(rest))
        // Large messages arrive in several pieces. Skip all pieces with a "+", because only the last piece
        // matters here.
        if (auto mark = message->find_first_not_of("0123456789"); message->at(mark) != '+')
            if (hear(player, message->substr(mark + 1)); player.stage == Player::Moving) return;
    if (!rest.empty() && rest[0] != Message) return lose(player, "the server has ended a line");
    player.arrived.erase(0, player.arrived.size() - rest.size());
}
