#include "backend/cloud/Session.h"

#include "platform/App.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

namespace {

/// Maximum number of requests that are queued while there is no connection.
constexpr size_t MaxQueuedRequests = 10000;
constexpr double FirstRetrySeconds = 0.25, LongestRetrySeconds = 4, ReplacedRetrySeconds = 30;
/// If the server doesn't answer a new connection within this time, the game counts as offline. A longer time
/// would delay the start of the game.
constexpr double WelcomeTimeoutSeconds = 1.2;
/// A new connection takes at least four round trips: one each for TCP, TLS, the WebSocket and the welcome. So
/// the game waits longer for the welcome than for other messages. Otherwise, it would never connect over a
/// slow network.
constexpr double HandshakeSeconds = 40;
/// After a pause, the server must answer within this time. The connection may have died meanwhile, and the
/// player may be in the middle of a turn. Slow networks need several seconds.
constexpr double AnswerSecondsAfterPause = 6;
/// Milliseconds by which the server's clock offset must change before listeners are notified.
constexpr int64_t MinDriftMs = 200;
constexpr int NoRoundTrip = -1;

/// Returns a message as JSON text without its first brace, so that `send` can add members before it.
std::string membersOf(const Json& message) { return jsonText(message).substr(1); }
Json listenRequest(const std::string& path) { return {{"op", "listen"}, {"at", path}}; }

Snapshot contentOf(Json& message) {
    return message.contains("error") ? Snapshot::failure(message["error"])
                                     : Snapshot(std::move(message["value"]));
}

} // namespace

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    stop();
    session = std::move(other.session);
    listenerNumber = std::exchange(other.listenerNumber, 0);
    return *this;
}

void Subscription::stop() {
    auto endedNumber = std::exchange(listenerNumber, 0);
    if (endedNumber && session) session->removeListener(endedNumber);
}

Session::Session(Object& parent) : Object(parent), random(app().options().seed) {
    info["connected"] = Snapshot(false);
}

Session::~Session() = default;

// All timeouts use this clock. It stops while the app is in the background, but not during adverts.
double Session::clock() const { return app().screenTime(); }

std::string Session::preferenceKey(std::string_view name) const {
    auto* connector = app().find<ServerConnector>();
    return connector ? std::string(name) + "@" + connector->address() : "";
}

bool Session::isOffline() const {
    if (isEstablished) return false;
    auto* connector = app().find<ServerConnector>();
    if (!connector || !connector->isReachable() || failedAttempts > 0) return true;
    // The first attempt to connect is still in progress. It counts as failed if the server takes too long.
    return channel && clock() - lastHeartbeatAt >= WelcomeTimeoutSeconds;
}

bool Session::awaitsAnswer() const {
    bool awaitsWelcome = channel && !isEstablished;
    return awaitsWelcome || !pendingHeartbeats.empty() ||
           std::any_of(requests.begin(), requests.begin() + ptrdiff_t(sentCount),
                       [](auto& request) { return !request.isAnswered; });
}

// --- The connection

/// Runs in each frame: connects if needed, reads the server's messages, and sends requests and heartbeats.
void Session::lateFrame() {
    auto* connector = find<ServerConnector>();
    bool isReachable = connector && connector->isReachable();
    if (!isReachable) {
        if (channel) disconnect();
        resetRetryDelay();
    } else if (channel)
        readMessages();
    else if (clock() >= connectAt)
        connect();

    // Sends a heartbeat even if there is other traffic, because its answer contains the server's time.
    bool isHeartbeatDue = clock() - lastHeartbeatAt >= Protocol::BeatSeconds && pendingHeartbeats.empty();
    if (isEstablished && isHeartbeatDue) sendHeartbeat();
    if (!isEstablished && !requests.empty()) {
        // An action that was sent must wait, because the server may have processed it.
        auto hasFailed = [&](auto& request) {
            bool mayFail = request.kind == Kind::Read || (request.kind == Kind::Action && !request.wasSent);
            return mayFail && (!isReachable || clock() - request.queuedAt >= TimeoutSeconds);
        };
        failRequests(hasFailed, Offline);
    }
    sendRequests();
}

void Session::connect() {
    auto& store = app().preferences();
    auto key = preferenceKey("secret");
    if (store.getText(key).empty()) {
        store.setSecret(key, newSecret());
        store.flush(); // the secret must be on disk before an account depends on it
    }
    constexpr size_t RunIdLength = 16;
    if (runId.empty()) runId = newSecret().substr(0, RunIdLength);
    shard = find<ServerConnector>()->shard; // the number of the server that is wanted, or 0 for any
    channel = std::make_unique<Channel>(find<ServerConnector>()->openConnection(), Protocol::LargestAnswer);
    // The secret identifies this device, and the id "run" identifies this run of the app.
    channel->send(jsonText(
        {{"op", "hello"}, {"version", Protocol::Version}, {"secret", store.getText(key)}, {"run", runId}}));
    lastReceivedAt = lastHeartbeatAt = clock();
}

/// Reconnects if the player's match runs on another server than the connected one.
void Session::switchShard(int wantedShard) {
    auto* connector = find<ServerConnector>();
    if (!connector) return;
    connector->shard = wantedShard;              // the number of the server for the next connection
    bool isOnlyServer = isEstablished && !shard; // a single server has no number
    bool isRightServer = !wantedShard || shard == wantedShard || isOnlyServer;
    if (!channel || isRightServer) return;
    disconnect();
    resetRetryDelay();
}

/// Closes the connection. The next attempt to connect follows after `retryDelay` seconds or later.
void Session::disconnect(double retryDelay) {
    channel.reset();
    isEstablished = false;
    sentCount = 0;
    // Waits longer after each failure. The time is random, so that clients don't all reconnect to a restarted
    // server at the same moment.
    if (failedAttempts) {
        constexpr int MostDoublings = 8; // keeps the shift below within an `int`
        double delay = FirstRetrySeconds * (1 << std::min(failedAttempts - 1, MostDoublings));
        retryDelay += std::min(delay, LongestRetrySeconds) * random.between(0.5, 1);
    }
    ++failedAttempts;
    connectAt = clock() + retryDelay;
    for (auto& heartbeat : std::exchange(pendingHeartbeats, {}))
        if (heartbeat.onRoundTrip) heartbeat.onRoundTrip(NoRoundTrip);
    updateInfo("connected", Snapshot(false));
}

/// Handles the messages that have arrived. Disconnects after an error, or if the server is silent for too
/// long.
void Session::readMessages() {
    auto framesBefore = channel->receivedFrames(); // large messages consist of several frames
    try {
        while (auto text = channel->receive()) {
            auto message = Json::parse(*text);
            handleMessage(message);
            if (!channel) return; // the message has ended the connection
        }
    } catch (const Json::exception& failure) {
        logLine("the server's message can't be read: " + std::to_string(failure.id));
        return disconnect();
    }
    if (channel->receivedFrames() != framesBefore) lastReceivedAt = clock();
    double longestSilence = isEstablished ? Protocol::SilenceSeconds : HandshakeSeconds;
    bool isSilent = clock() - lastReceivedAt > longestSilence;
    if (channel->fault() || !channel->isOpen() || isSilent) disconnect();
}

void Session::handleMessage(Json& message) {
    std::string op = message.at("op");
    if (op == "welcome") return handleWelcome(message);
    if (op == "bye") {
        std::string reason = message.at("reason");
        if (reason != lastReason) logLine("the server has closed the connection: " + reason);
        lastReason = reason;
        // Another run of the app has connected with the same secret. Without a delay, the two would keep
        // replacing each other.
        bool isReplaced = reason == Protocol::Replaced;
        return disconnect(isReplaced ? ReplacedRetrySeconds : 0);
    }
    failedAttempts = 0; // only now, because the server may end a connection right after its welcome
    if (op == "beat") return heartbeatAnswered(message.at("time"));
    // All other messages answer the request with this number. A "change" is a new value for the listener that
    // was registered by the request.
    int64_t number = message.at("n");
    auto content = contentOf(message);
    if (auto* request = findUnanswered(number)) complete(*request, content);
    auto listener = listeners.find(number);
    if (op != "change" || listener == listeners.end()) return;
    // A small change can overtake an older, larger one. The older one is then ignored.
    if (uint64_t serial = message.at("serial"); serial > listener->second.serial) {
        listener->second.serial = serial;
        deliver(number, listener->second, content);
    }
}

/// Completes a new connection. The server's message "welcome" says whether the server still remembers the
/// requests of the last connection.
void Session::handleWelcome(Json& message) {
    auto newDatabaseId = message.value("database", "");
    if (!databaseId.empty() && databaseId != newDatabaseId) {
        logLine("the game has reached another server, which has other records");
        return disconnect();
    }
    databaseId = newDatabaseId;
    shard = message.value("place", 0);
    // "memory" changes when the server has deleted its stored answers. "session" changes when the server has
    // shown the player as away.
    int64_t newMemoryId = message.at("memory"), newSessionId = message.at("session");
    bool isForgotten = memoryId && memoryId != newMemoryId,
         wasAbsent = isForgotten || (sessionId && sessionId != newSessionId);
    memoryId = newMemoryId;
    sessionId = newSessionId;
    // Measures the server's clock. The welcome has the server's time, too, but it isn't known how long the
    // welcome was on its way: the time since `connect` includes the handshake.
    sendHeartbeat();
    if (isForgotten) {
        // The server has deleted its answers to earlier requests. If it got such a request again, it might
        // process it twice.
        auto mayBeProcessed = [](auto& request) {
            bool isListening = !request.onReply;
            return request.wasSent && request.kind != Kind::Read && !isListening;
        };
        failRequests(mayBeProcessed, Forgotten);
    }

    isEstablished = true;
    for (auto& [number, listener] : listeners) {
        listener.serial = 0;
        // The new connection has no listeners yet. Unanswered requests to listen are repeated by
        // `sendRequests`.
        bool mustRegister = !listener.isInfo && !listener.hasEnded && !findUnanswered(number);
        if (mustRegister) send(number, membersOf(listenRequest(listener.topic)));
    }
    updateInfo("numbers", Snapshot(message.value("numbers", ""))); // the version of the server's settings
    updateInfo("connected", Snapshot(true));
    onWelcome(Snapshot(std::move(message["user"])));
    if (wasAbsent) onBackFromAbsence();
}

void Session::sendHeartbeat(std::function<void(int)> onRoundTrip) {
    channel->send(R"({"op":"beat"})");
    lastHeartbeatAt = clock();
    pendingHeartbeats.push_back({clock(), app().utc(), std::move(onRoundTrip)});
}

/// Reports the heartbeat's duration, and updates the difference between the server's clock and the device's.
void Session::heartbeatAnswered(int64_t serverTime) {
    if (pendingHeartbeats.empty()) return;
    auto [sentAt, sentUtc, onRoundTrip] = std::move(pendingHeartbeats.front());
    pendingHeartbeats.pop_front();
    auto roundTripMs = int64_t((clock() - sentAt) * 1000);
    if (onRoundTrip) onRoundTrip(int(roundTripMs));
    // The server's time can't be used if the device's clock was changed, or the app was paused, during the
    // heartbeat.
    constexpr int64_t MaxClockErrorMs = 1000;
    if (std::abs(app().utc() - sentUtc - roundTripMs) > MaxClockErrorMs) return;
    // Assumes that the server has answered in the middle of the round trip.
    int64_t offset = serverTime - (app().utc() + sentUtc) / 2, inaccuracy = roundTripMs / 2;
    auto& knownOffset = info["serverTimeOffset"];
    bool isSameOffset = knownOffset.exists() &&
                        std::abs(knownOffset.value().get<int64_t>() - offset) <= MinDriftMs + inaccuracy;
    if (!isSameOffset) updateInfo("serverTimeOffset", Snapshot(offset));
}

void Session::ping(std::function<void(int)> onRoundTrip) {
    if (!isEstablished) return onRoundTrip(NoRoundTrip);
    sendHeartbeat(std::move(onRoundTrip));
}

void Session::paused(bool on) {
    if (on) return;
    if (isEstablished) {
        // Makes a heartbeat due in the next frame. It isn't sent here, because it needs `app().utc()`, which
        // only that frame updates.
        lastHeartbeatAt -= Protocol::BeatSeconds;
        // The connection counts as lost if the server doesn't answer within `AnswerSecondsAfterPause`.
        lastReceivedAt = clock() - Protocol::SilenceSeconds + AnswerSecondsAfterPause;
    } else if (channel)
        disconnect(); // starts over, because the server may have given up the handshake
    resetRetryDelay();
}

void Session::destroyed() {
    if (isEstablished) channel->send(R"({"op":"bye"})");
    channel.reset();
    isEstablished = false;
    // The callbacks may own a `Subscription`, whose destructor calls this `Session`. The lists must already
    // be empty then.
    std::exchange(requests, {}).clear();
    std::exchange(listeners, {}).clear();
}

// --- Requests

void Session::request(Json&& message, Kind kind, Callback onReply) {
    if (!onReply) onReply = [](auto&) {}; // a request without a callback would count as one to listen
    enqueue(std::move(message), kind, std::move(onReply));
}

void Session::sendLive(const Json& message) {
    if (!isEstablished) return;
    channel->send(jsonText(message));
}

/// Adds a request to the queue and returns its number. Returns 0 if the request was refused.
int64_t Session::enqueue(Json&& message, Kind kind, Callback onReply) {
    constexpr size_t HeaderBytes = 80; // bytes that `send` adds
    auto members = membersOf(message);
    const char* refusal = nullptr;
    if (members.size() + HeaderBytes > Protocol::LargestRequest)
        refusal = "too large";
    else if (requests.size() >= MaxQueuedRequests)
        refusal = "too many requests are waiting";
    bool isListening = !onReply; // is never refused, because the listener would then wait forever
    if (refusal && !isListening) {
        // `onReply` must not be called before this function returns.
        app().post([me = Ref(this), onReply, refusal] {
            if (me) onReply(Snapshot::failure(refusal));
        });
        return 0;
    }
    requests.push_back({++lastNumber, std::move(members), kind, std::move(onReply), clock()});
    sendRequests();
    return lastNumber;
}

/// Sends the queued requests, as long as not too many are unanswered.
void Session::sendRequests() {
    while (!requests.empty() && requests.front().isAnswered) {
        requests.pop_front();
        if (sentCount > 0) --sentCount;
    }
    if (!isEstablished) return;
    // The first `sentCount` requests in the list were already sent over this connection.
    for (; sentCount < std::min(requests.size(), Protocol::MostUnanswered); ++sentCount) {
        auto& request = requests[sentCount];
        if (request.isAnswered) continue;
        bool isRepeated = request.wasSent;
        request.wasSent = true;
        send(request.number, request.members, isRepeated);
    }
}

void Session::send(int64_t number, const std::string& members, bool isRepeated) {
    // "had" is the number of the last request whose answer and all earlier answers have arrived. The server
    // can delete these answers.
    auto answeredUpTo = requests.empty() ? lastNumber : requests.front().number - 1;
    channel->send("{\"n\":" + std::to_string(number) + ",\"had\":" + std::to_string(answeredUpTo) +
                  (isRepeated ? ",\"again\":true," : ",") + members);
}

Session::Request* Session::findUnanswered(int64_t number) {
    auto found = std::ranges::lower_bound(requests, number, {}, &Request::number);
    if (found == requests.end() || found->number != number || found->isAnswered) return nullptr;
    return &*found;
}

void Session::complete(Request& request, const Snapshot& answer) {
    request.isAnswered = true;
    if (auto onReply = std::exchange(request.onReply, nullptr)) onReply(answer);
}

/// Ends the requests for which `shouldFail` returns true. Their callbacks get `reason` as the error.
void Session::failRequests(const std::function<bool(const Request&)>& shouldFail, const char* reason) {
    std::vector<int64_t> numbers; // found first, because the callbacks may add requests to the list
    for (auto& request : requests)
        if (!request.isAnswered && shouldFail(request)) numbers.push_back(request.number);
    for (auto number : numbers)
        if (auto* request = findUnanswered(number)) complete(*request, Snapshot::failure(reason));
    // Removes answered requests anywhere in the list. `sentCount` needs no update: it is 0 here, because
    // `failRequests` runs only while the session isn't connected.
    if (!numbers.empty()) std::erase_if(requests, [](auto& request) { return request.isAnswered; });
}

// --- Listeners

Subscription Session::addListener(int64_t number, Listener listener) {
    listeners.emplace(number, std::move(listener));
    Subscription handle;
    handle.session = this;
    handle.listenerNumber = number;
    return handle;
}

Subscription Session::listen(const Path& path, Object* owner, Callback onValue) {
    auto number = path.isValid() ? enqueue(listenRequest(path.text()), Kind::Write, {}) : ++lastNumber;
    auto handle = addListener(
        number, {.topic = path.text(), .isInfo = false, .owner = owner, .onValue = std::move(onValue)});
    if (!path.isValid()) deliver(number, listeners.at(number), Snapshot::failure("no such path"));
    return handle;
}

Subscription Session::listenToInfo(std::string_view name, Object* owner, Callback onValue) {
    auto handle = addListener(
        ++lastNumber,
        {.topic = std::string(name), .isInfo = true, .owner = owner, .onValue = std::move(onValue)});
    if (auto known = info.find(name); known != info.end() && known->second.exists())
        deliver(lastNumber, listeners.at(lastNumber), known->second);
    return handle;
}

Subscription Session::whenConnected(Object* owner, std::function<void()> then) {
    return listenToInfo("connected", owner, [then](const Snapshot& isUp) {
        if (isUp.as<bool>() == true) then();
    });
}

void Session::removeListener(int64_t number) {
    auto listener = listeners.extract(number);
    if (!listener || listener.mapped().isInfo) return;
    if (auto* request = findUnanswered(number)) request->isAnswered = true; // so it isn't repeated
    if (isEstablished) channel->send(jsonText({{"op", "unlisten"}, {"listener", number}}));
}

/// Passes a new value or an error to a listener. After an error, the listener gets no more values.
void Session::deliver(int64_t number, Listener& listener, const Snapshot& value) {
    auto text = value.json();
    bool isUnchanged = value.ok() && listener.lastValue == text;
    if (listener.hasEnded || isUnchanged) return;
    listener.lastValue = std::move(text);
    listener.hasEnded = !value.ok();
    app().post([me = Ref(this), number, value] {
        if (!me) return;
        auto found = me->listeners.find(number);
        if (found == me->listeners.end() || !found->second.owner) return;
        auto onValue = found->second.onValue; // a copy, because the callback may remove its own listener
        onValue(value);
    });
}

void Session::updateInfo(const std::string& name, Snapshot value) {
    for (auto& [number, listener] : listeners)
        if (listener.isInfo && listener.topic == name) deliver(number, listener, value);
    info[name] = std::move(value);
}
