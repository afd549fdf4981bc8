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

constexpr size_t MaxJoining = 200;
constexpr auto LongestSilence = 30s;

auto toDuration(double seconds) { return std::chrono::microseconds(int64_t(seconds * 1e6)); }

void require(bool holds, const char* what) {
    if (!holds) throw std::runtime_error(what + std::string(": ") + std::strerror(errno));
}

constexpr char Message = '\x82'; ///< the first byte of a complete binary message
/// A WebSocket frame stores the size of a short message in one byte. This value in the byte means that the
/// size is in the next two bytes.
constexpr size_t LongSize = 126;

/// Returns a WebSocket frame with a binary message of less than 64 KB, masked as clients must do.
std::string toFrame(std::string_view bytes) {
    constexpr char Mask[] = "\x1b\x5e\x27\x63";
    constexpr int IsMasked = 0x80;
    std::string frame{Message};
    if (bytes.size() < LongSize)
        frame += char(IsMasked | bytes.size());
    else // `LongSize` means that the size is in the next two bytes
        frame += {char(IsMasked | LongSize), char(bytes.size() >> 8), char(bytes.size())};
    frame += Mask;
    for (size_t i = 0; i < bytes.size(); ++i) frame += char(bytes[i] ^ Mask[i % 4]);
    return frame;
}

/// Removes the first message of the server from `bytes` and returns it. Returns nothing if the message isn't
/// complete, or isn't binary.
std::optional<std::string_view> takeMessage(std::string_view& bytes) {
    if (bytes.size() < 2 || bytes[0] != Message) return {};
    size_t size = uint8_t(bytes[1]), headerSize = size == LongSize ? 4 : 2;
    // `LongSize` means that the size is in the next two bytes. A greater value stands for eight bytes.
    if (size > LongSize) throw std::runtime_error("the server says too much at once");
    if (bytes.size() < headerSize) return {};
    if (size == LongSize) size = size_t(uint8_t(bytes[2]) << 8 | uint8_t(bytes[3]));
    if (bytes.size() < headerSize + size) return {};
    auto message = bytes.substr(headerSize, size);
    bytes.remove_prefix(headerSize + size);
    return message;
}

} // namespace

Crowd::Crowd(std::vector<Address> addresses, bool isEcho)
    : addresses(std::move(addresses)), isEcho(isEcho), epoll(epoll_create1(EPOLL_CLOEXEC)) {}

Crowd::~Crowd() {
    for (auto& player : players) ::close(player.socket);
    ::close(epoll);
}

// --- Actions of the players

void Crowd::join(int count) {
    // Limit how many players sign in at the same time.
    runUntil([this, total = players.size() + size_t(count)] {
        while (players.size() < std::min(total, joined + MaxJoining)) {
            constexpr int NoSocket = -1;
            int server = int(players.size() % addresses.size()); // the same number of players on each server
            connect(players.emplace_back(players.size(), NoSocket, server));
        }
        return joined == total;
    });
}

void Crowd::idle(double seconds) {
    runUntil([end = Clock::now() + toDuration(seconds)] { return Clock::now() >= end; });
}

Crowd::Rate Crowd::measureRate(double seconds, Request request) {
    answerTimes = {};
    nextRequest = std::move(request);
    auto begun = Clock::now();
    for (auto& player : players) sendRequest(player, nextRequest(player.uid, player.lastRequest));
    idle(seconds); // meanwhile, `handleMessage` sends the next request after each answer
    nextRequest = nullptr;
    runUntil([this] { return unanswered == 0; }); // without `nextRequest`, no further requests are sent
    std::chrono::duration<double> elapsed = Clock::now() - begun;
    return {double(answerTimes.size()) / elapsed.count(), answerTimes.quantile(0.5),
            answerTimes.quantile(0.99)};
}

// --- Messages

// Called when the server has accepted the WebSocket. From now on, the player can send messages.
void Crowd::onUpgraded(Player& player) {
    if (isEcho) { // this server has no accounts
        player.stage = Player::Ready;
        ++joined;
        return;
    }
    bool isNew = player.secret.empty();
    if (isNew) player.secret = newSecret();
    // A new player must sign in first. An existing player who was redirected from another server can send
    // requests at once. After a lost connection, the player must wait for the server's message "welcome".
    if (player.stage != Player::Reconnecting) player.stage = isNew ? Player::SigningIn : Player::Ready;
    // "run" identifies a run of the app. It is the same after a lost connection, because the app still runs.
    sendMessage(player, R"({"op":"hello","run":"load","version":)" + std::to_string(Protocol::Version) +
                            R"(,"secret":")" + player.secret + "\"}");
    if (isNew) sendRequest(player, R"("op":"signIn")");
    for (auto& message : std::exchange(player.unsent, {})) sendMessage(player, message);
}

// Sends the same requests as the app after a guest has signed in.
void Crowd::sendFirstRequests(Player& player) {
    player.stage = Player::Joining;
    auto& uid = player.uid;
    // Creates the guest's profile, with a name, an avatar and a country.
    sendRequest(player,
                R"("op":"call","name":"onAuthentication","arguments":{"n":"Guest","a":"3","c":"IN"})");
    sendRequest(player, R"("op":"config")");
    sendRequest(player, R"("op":"get","at":"default/Y/)" + uid + '"'); // the player's statistics
    listen(player);
    // The player is online now. "gone" makes the server write 0 there when the player's session ends.
    sendRequest(player, R"("op":"write","values":{"presence/P/)" + uid + "\":1}");
    sendRequest(player, R"("op":"gone","value":0,"at":"presence/P/)" + uid + '"');
}

void Crowd::listen(Player& player) {
    auto& uid = player.uid;
    // The player's balances, offers and events.
    for (auto& path : {"default/Y/" + uid + "/m", "default/Y/" + uid + "/P", "event/E/" + uid})
        sendRequest(player, R"("op":"listen","at":")" + path + '"');
}

void Crowd::handleMessage(Player& player, std::string_view message) {
    // To save time, search only the beginning of the message instead of parsing the JSON.
    auto contains = [&](std::string_view text) { return message.substr(0, 64).find(text) != message.npos; };
    if (contains(R"("op":"bye")") || contains(R"("error":)"))
        throw std::runtime_error("the server says " + std::string(message));
    if (contains(R"("op":"welcome")") && player.stage == Player::Reconnecting) {
        player.stage = Player::Ready;
        player.failures = 0;
        --disconnected;
        listen(player);
        if (onReconnect) onReconnect(player.index);
    }
    if (contains(R"("op":"beat")") || contains(R"("op":"welcome")")) return;
    constexpr std::string_view Number = R"("n":)"; // the number of the request that the message belongs to
    int64_t number = std::atoll(message.data() + message.find(Number) + Number.size());
    // Each answer has a higher number than the last. Messages about changed records repeat the number of an
    // earlier "listen" request.
    bool isAnswer = number > player.lastAnswer;
    if (isAnswer) {
        player.lastAnswer = number;
        --unanswered;
    }
    if (onMessage && player.stage == Player::Ready) return onMessage(player.index, number, message);
    if (!isAnswer) return;
    if (player.stage == Player::Ready) {
        answerTimes.add(player.requestedAt);
        if (nextRequest) sendRequest(player, nextRequest(player.uid, player.lastRequest));
    } else if (player.stage == Player::SigningIn) {
        constexpr std::string_view Uid = R"("uid":")";
        auto rest = message.substr(message.find(Uid) + Uid.size());
        player.uid = rest.substr(0, rest.find('"'));
        sendFirstRequests(player);
    } else if (player.lastAnswer == player.lastRequest) { // all first requests are answered
        player.stage = Player::Ready;
        // Spread the first heartbeats, as if the players had come at different times.
        player.nextBeatAt = Clock::now() + toDuration(Protocol::BeatSeconds * double(joined % 400) / 400);
        ++joined;
    }
}

int64_t Crowd::sendRequest(Player& player, const std::string& members) {
    ++unanswered;
    player.requestedAt = Clock::now();
    // "n" is the number of this request. "had" confirms all answers up to that number.
    sendMessage(player, "{\"n\":" + std::to_string(++player.lastRequest) +
                            ",\"had\":" + std::to_string(player.lastAnswer) + "," + members + "}");
    return player.lastRequest;
}

void Crowd::sendMessage(Player& player, const std::string& message) {
    if (player.stage == Player::Moving || player.stage == Player::Disconnected)
        return player.unsent.push_back(message);
    sendBytes(player, toFrame(std::to_string(player.sentFrames++) + " " + message));
    if (!isEcho) player.nextBeatAt = Clock::now() + toDuration(Protocol::BeatSeconds);
}

// --- The sockets

void Crowd::move(size_t index, int server) {
    auto& player = players[index];
    int serverIndex = server - 1;
    if (player.server == serverIndex) return;
    ++moved;
    ::close(player.socket);
    player.server = serverIndex;
    // From now on, the player's messages wait until the new server has accepted the WebSocket.
    player.stage = Player::Moving;
    connect(player);
}

void Crowd::sendBytes(Player& player, std::string_view bytes) {
    if (::send(player.socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) != ssize_t(bytes.size()))
        handleDisconnect(player, "a connection accepts no more data");
}

void Crowd::handleDisconnect(Player& player, const char* reason) {
    bool hasJoined = player.stage >= Player::Ready; // the stages before are the steps of the sign-in
    if (!mayReconnect || !hasJoined) throw std::runtime_error(reason);
    ::close(std::exchange(player.socket, -1));
    // False if an attempt to reconnect has failed.
    bool wasConnected = player.stage == Player::Ready || player.stage == Player::Moving;
    if (wasConnected) ++disconnected;
    player.stage = Player::Disconnected;
    player.nextBeatAt = Clock::time_point::max();
    // The answers to the player's open requests are lost. So don't wait for them.
    unanswered -= player.lastRequest - player.lastAnswer;
    player.lastAnswer = player.lastRequest;
    // Connect again immediately. If that fails, try again after a quarter of a second, half a second and so
    // on.
    double retryDelay = player.failures ? std::min(0.25 * (1 << std::min(player.failures - 1, 8)), 4.0) : 0;
    // Shorten the delay by a different share for each player, so that not all connect at the same moment.
    double delayShare = 0.5 + double(player.index % 100) / 200;
    player.nextDialAt = Clock::now() + toDuration(retryDelay * delayShare);
    ++player.failures;
}

// Connects a player to their server, and requests a WebSocket. `onUpgraded` is called when the server accepts
// it.
void Crowd::connect(Player& player) {
    player.received.clear();
    player.sentFrames = 0;
    player.lastReceivedAt = Clock::now();
    auto& address = addresses[size_t(player.server)];
    player.socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    require(player.socket >= 0, "no more sockets");
    sockaddr_in socketAddress{.sin_family = AF_INET,
                              .sin_port = htons(uint16_t(address.port)),
                              .sin_addr = {htonl(INADDR_LOOPBACK)}};
    require(::connect(player.socket, reinterpret_cast<sockaddr*>(&socketAddress), sizeof socketAddress) == 0,
            "no line");
    int on = 1;
    setsockopt(player.socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    epoll_event event{.events = EPOLLIN, .data = {.ptr = &player}};
    require(epoll_ctl(epoll, EPOLL_CTL_ADD, player.socket, &event) == 0, "a socket can't be watched");
    sendBytes(player, "GET " + address.path +
                          " HTTP/1.1\r\nHost: 127.0.0.1\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                          "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: " +
                          toBase64(strongRandomBytes(16)) + "\r\n\r\n");
}

void Crowd::runUntil(const std::function<bool()>& isDone) {
    for (lastMessageAt = Clock::now(); !isDone();) {
        epoll_event ready[256];
        int count = epoll_wait(epoll, ready, std::size(ready), 10);
        for (int i = 0; i < count; ++i) read(*static_cast<Player*>(ready[i].data.ptr));

        auto now = Clock::now();
        if (count > 0) lastMessageAt = now;
        if (now - lastMessageAt > LongestSilence)
            throw std::runtime_error("the server says nothing any more");
        if (now - lastBeatCheck < 10ms) continue;
        lastBeatCheck = now;
        for (auto& player : players) {
            bool isDisconnected = player.stage == Player::Disconnected;
            bool hasJoined = player.stage >= Player::Ready; // the stages before are the steps of the sign-in
            bool isSilent = now - player.lastReceivedAt > toDuration(Protocol::SilenceSeconds);
            if (isDisconnected && player.nextDialAt <= now) {
                player.stage = Player::Reconnecting;
                connect(player);
            } else if (mayReconnect && hasJoined && !isDisconnected && isSilent)
                handleDisconnect(player, "silence");
            else if (player.nextBeatAt <= now)
                sendMessage(player, R"({"op":"beat"})"); // also sets the next `nextBeatAt`
        }
    }
}

// Receives data from the server, and processes all messages that are complete.
void Crowd::read(Player& player) {
    char bytes[16384];
    auto count = ::recv(player.socket, bytes, sizeof bytes, 0);
    if (count <= 0) return handleDisconnect(player, "the server has closed a line");
    player.lastReceivedAt = Clock::now();
    std::string_view rest = player.received.append(bytes, size_t(count));
    // The player sends the first frame when the server has accepted the WebSocket. Before that, the server's
    // answer to the HTTP request arrives.
    bool isHttp = player.sentFrames == 0;
    if (isHttp) {
        constexpr std::string_view HeaderEnd = "\r\n\r\n";
        auto end = rest.find(HeaderEnd);
        if (end == rest.npos) return;
        if (!rest.starts_with("HTTP/1.1 101"))
            return handleDisconnect(player, "the server takes no WebSocket");
        rest.remove_prefix(end + HeaderEnd.size());
        onUpgraded(player);
    }
    while (auto message = takeMessage(rest)) {
        // Each message begins with a number and a mark. Large messages arrive in several pieces. Skip all
        // pieces with the mark "+", because only the last piece matters here.
        auto mark = message->find_first_not_of("0123456789");
        if (message->at(mark) == '+') continue;
        handleMessage(player, message->substr(mark + 1));
        // The player now has a connection to another server, and `connect` has cleared `received`.
        if (player.stage == Player::Moving) return;
    }
    if (!rest.empty() && rest[0] != Message) return handleDisconnect(player, "the server has ended a line");
    player.received.erase(0, player.received.size() - rest.size());
}
