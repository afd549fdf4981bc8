#include "backend/cloud/Session.h"

#include "platform/App.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

namespace {

/// Maximum number of requests that are queued while there is no connection.
constexpr size_t MostWaiting = 10000;
constexpr double FirstRetrySeconds = 0.25, LongestRetrySeconds = 4, AfterReplacedSeconds = 30;
/// If the server doesn't answer a new connection within this time, the game counts as offline. A longer time
/// would delay the start of the game.
constexpr double WelcomeSeconds = 1.2;
/// Milliseconds by which the server's clock offset must change before listeners are notified.
constexpr int64_t LeastDrift = 200;

std::string membersOf(const Json& message) { return jsonText(message).substr(1); }
Json listenTo(const std::string& place) { return {{"op", "listen"}, {"at", place}}; }

Snapshot contentOf(Json& message) {
    return message.contains("error") ? Snapshot::failure(message["error"])
                                     : Snapshot(std::move(message["value"]));
}

} // namespace

Listening& Listening::operator=(Listening&& other) noexcept {
    stop();
    session = std::move(other.session);
    number = std::exchange(other.number, 0);
    return *this;
}

void Listening::stop() {
    if (auto ended = std::exchange(number, 0); ended && session) session->unlisten(ended);
}

Session::Session(Object& parent) : Object(parent), random(app().options().seed) {
    info["connected"] = Snapshot(false);
}

Session::~Session() = default;

// All timeouts use this clock. It stops while the app is in the background, but not during adverts.
double Session::clock() const { return app().screenTime(); }

std::string Session::keyFor(std::string_view what) const {
    auto* connector = app().find<ServerConnector>();
    return connector ? std::string(what) + "@" + connector->address() : "";
}

bool Session::isOffline() const {
    if (isWelcomed) return false;
    auto* connector = app().find<ServerConnector>();
    return !connector || !connector->isReachable() || failures > 0 ||
           (channel && clock() - beatAt >= WelcomeSeconds);
}

bool Session::awaitsAnswer() const {
    return !beats.empty() || std::any_of(requests.begin(), requests.begin() + ptrdiff_t(sent),
                                         [](auto& request) { return !request.isAnswered; });
}

// --- The connection

void Session::lateFrame() {
    auto* connector = find<ServerConnector>();
    bool isReachable = connector && connector->isReachable();
    if (!isReachable) {
        if (channel) hangUp();
        dialAt = failures = 0;
    } else if (channel)
        read();
    else if (clock() >= dialAt)
        dial();

    // Sends a heartbeat even if there is other traffic, because its answer contains the server's time.
    if (isWelcomed && clock() - beatAt >= Protocol::BeatSeconds && beats.empty()) beat();
    if (!isWelcomed && !requests.empty())
        giveUp(
            [&](auto& request) {
                bool mayFail = request.kind == Kind::Read || (request.kind == Kind::Deed && !request.wasSent);
                return mayFail && (!isReachable || clock() - request.asked >= PatienceSeconds);
            },
            Offline);
    sendRequests();
}

void Session::dial() {
    auto& store = app().preferences();
    auto key = keyFor("secret");
    if (store.getText(key).empty()) {
        store.setSecret(key, newSecret());
        store.flush(); // the secret must be on disk before an account depends on it
    }
    if (run.empty()) run = newSecret().substr(0, 16);
    server = find<ServerConnector>()->shard;
    channel = std::make_unique<Channel>(find<ServerConnector>()->dial(), Protocol::LargestAnswer);
    channel->send(jsonText(
        {{"op", "hello"}, {"version", Protocol::Version}, {"secret", store.getText(key)}, {"run", run}}));
    heard = beatAt = clock();
    beats.push_back({clock(), app().utc(), {}});
}

void Session::moveTo(int wanted) {
    auto* connector = find<ServerConnector>();
    if (!connector) return;
    connector->shard = wanted;
    bool isAlone = isWelcomed && !server;
    if (!wanted || !channel || server == wanted || isAlone) return;
    hangUp();
    dialAt = failures = 0;
}

void Session::hangUp(double pause) {
    channel.reset();
    isWelcomed = false;
    sent = 0;
    // Waits longer after each failure. The time is random, so that clients don't all reconnect to a restarted
    // server at the same moment.
    if (failures)
        pause += std::min(FirstRetrySeconds * (1 << std::min(failures - 1, 8)), LongestRetrySeconds) *
                 random.between(0.5, 1);
    ++failures;
    dialAt = clock() + pause;
    for (auto& lost : std::exchange(beats, {}))
        if (lost.take) lost.take(-1);
    inform("connected", Snapshot(false));
}

void Session::read() {
    auto frames = channel->framesHeard();
    try {
        while (auto text = channel->receive()) {
            auto message = Json::parse(*text);
            receive(message);
            if (!channel) return;
        }
    } catch (const Json::exception& failure) {
        logLine("the server's message can't be read: " + std::to_string(failure.id));
        return hangUp();
    }
    if (channel->framesHeard() != frames) heard = clock();
    if (channel->fault() || !channel->isOpen() || clock() - heard > Protocol::SilenceSeconds) hangUp();
}

void Session::receive(Json& message) {
    std::string op = message.at("op");
    if (op == "welcome") return welcome(message);
    if (op == "bye") {
        std::string reason = message.at("reason");
        if (reason != std::exchange(lastReason, reason))
            logLine("the server has closed the connection: " + reason);
        return hangUp(reason == Protocol::Replaced ? AfterReplacedSeconds : 0);
    }
    failures = 0;
    if (op == "beat") return heartbeatAnswered(message.at("time"));
    int64_t number = message.at("n");
    auto content = contentOf(message);
    if (auto* request = waiting(number)) settle(*request, content);
    auto listener = listeners.find(number);
    if (op != "change" || listener == listeners.end()) return;
    if (uint64_t serial = message.at("serial"); serial > listener->second.serial) {
        listener->second.serial = serial;
        deliver(number, listener->second, content);
    }
}

void Session::welcome(Json& message) {
    auto records = message.value("database", "");
    if (!database.empty() && database != records) {
        logLine("the game has reached another server, which has other records");
        return hangUp();
    }
    database = records;
    server = message.value("place", 0);
    int64_t memoryNow = message.at("memory"), sessionNow = message.at("session");
    bool isForgotten = memory && memory != memoryNow,
         wasAbsent = isForgotten || (session && session != sessionNow);
    memory = memoryNow;
    session = sessionNow;
    heartbeatAnswered(message.at("time"));
    if (isForgotten)
        giveUp([](auto& request) { return request.take && request.wasSent && request.kind != Kind::Read; },
               "unknown whether the request was processed");

    isWelcomed = true;
    for (auto& [number, listener] : listeners) {
        listener.serial = 0;
        if (!listener.isInfo && !listener.hasEnded && !waiting(number))
            send(number, membersOf(listenTo(listener.place)));
    }
    inform("numbers", Snapshot(message.value("numbers", "")));
    inform("connected", Snapshot(true));
    onWelcome(Snapshot(std::move(message["user"])));
    if (wasAbsent) onBackFromAbsence();
}

void Session::beat(std::function<void(int)> take) {
    channel->send(R"({"op":"beat"})");
    beatAt = clock();
    beats.push_back({clock(), app().utc(), std::move(take)});
}

void Session::heartbeatAnswered(int64_t serverTime) {
    if (beats.empty()) return;
    auto [sentAt, utc, take] = std::move(beats.front());
    beats.pop_front();
    auto way = int64_t((clock() - sentAt) * 1000);
    if (take) take(int(way));
    // The server's time can't be used if the device's clock was changed, or the app was paused, during the
    // heartbeat.
    if (std::abs(app().utc() - utc - way) > 1000) return;
    int64_t offset = serverTime - (app().utc() + utc) / 2;
    auto& known = info["serverTimeOffset"];
    if (!known.exists() || std::abs(known.value().get<int64_t>() - offset) > LeastDrift + way / 2)
        inform("serverTimeOffset", Snapshot(offset));
}

void Session::ping(std::function<void(int)> take) { isWelcomed ? beat(std::move(take)) : take(-1); }

void Session::paused(bool on) {
    if (on) return;
    dialAt = failures = 0;
    // Makes a heartbeat due in the next frame. It isn't sent here, because the app's clocks still have the
    // time from before the pause.
    if (isWelcomed) beatAt -= Protocol::BeatSeconds;
}

void Session::destroyed() {
    if (isWelcomed) channel->send(R"({"op":"bye"})");
    channel.reset();
    isWelcomed = false;
    // The callbacks may own a `Listening`, whose destructor calls this `Session`. The lists must already be
    // empty then.
    std::exchange(requests, {}).clear();
    std::exchange(listeners, {}).clear();
}

// --- Requests

void Session::request(Json&& message, Kind kind, Take take) {
    enqueue(
        std::move(message), kind, take ? std::move(take) : [](auto&) {});
}

void Session::sendLive(const Json& message) {
    if (!isWelcomed) return;
    channel->send(jsonText(message));
}

int64_t Session::enqueue(Json&& message, Kind kind, Take take) {
    constexpr size_t Numbers = 80; // bytes that `send` adds
    auto members = membersOf(message);
    auto* refusal = members.size() + Numbers > Protocol::LargestRequest ? "too large"
                    : requests.size() >= MostWaiting                    ? "too many requests are waiting"
                                                                        : nullptr;
    if (refusal && take) {
        app().post([me = Ref(this), take, refusal] {
            if (me) take(Snapshot::failure(refusal));
        });
        return 0;
    }
    requests.push_back({++lastNumber, std::move(members), kind, std::move(take), clock()});
    sendRequests();
    return lastNumber;
}

void Session::sendRequests() {
    for (; !requests.empty() && requests.front().isAnswered; requests.pop_front()) sent -= sent > 0;
    for (; isWelcomed && sent < std::min(requests.size(), Protocol::MostUnanswered); ++sent)
        if (auto& request = requests[sent]; !request.isAnswered)
            send(request.number, request.members, std::exchange(request.wasSent, true));
}

void Session::send(int64_t number, const std::string& members, bool isAgain) {
    auto had = requests.empty() ? lastNumber : requests.front().number - 1;
    channel->send("{\"n\":" + std::to_string(number) + ",\"had\":" + std::to_string(had) +
                  (isAgain ? ",\"again\":true," : ",") + members);
}

Session::Request* Session::waiting(int64_t number) {
    auto found = std::ranges::lower_bound(requests, number, {}, &Request::number);
    return found != requests.end() && found->number == number && !found->isAnswered ? &*found : nullptr;
}

void Session::settle(Request& request, const Snapshot& answer) {
    request.isAnswered = true;
    if (auto take = std::exchange(request.take, nullptr)) take(answer);
}

void Session::giveUp(const std::function<bool(const Request&)>& which, const char* why) {
    std::vector<int64_t> numbers;
    for (auto& request : requests)
        if (!request.isAnswered && which(request)) numbers.push_back(request.number);
    for (auto number : numbers)
        if (auto* request = waiting(number)) settle(*request, Snapshot::failure(why));
    // Removes answered requests anywhere in the list. `sent` needs no update: it is 0 here, because `giveUp`
    // runs only while the session isn't connected.
    if (!numbers.empty()) std::erase_if(requests, [](auto& request) { return request.isAnswered; });
}

// --- Listeners

Listening Session::add(int64_t number, Listener listener) {
    listeners.emplace(number, std::move(listener));
    Listening handle;
    handle.session = this;
    handle.number = number;
    return handle;
}

Listening Session::listen(const Path& place, Object* owner, Take take) {
    auto number = place.isValid() ? enqueue(listenTo(place.text()), Kind::Write, {}) : ++lastNumber;
    auto handle = add(number, {place.text(), false, owner, std::move(take)});
    if (!place.isValid()) deliver(number, listeners.at(number), Snapshot::failure("no such path"));
    return handle;
}

Listening Session::listenToInfo(std::string_view name, Object* owner, Take take) {
    auto handle = add(++lastNumber, {std::string(name), true, owner, std::move(take)});
    if (auto known = info.find(name); known != info.end() && known->second.exists())
        deliver(lastNumber, listeners.at(lastNumber), known->second);
    return handle;
}

Listening Session::whenConnected(Object* owner, std::function<void()> then) {
    return listenToInfo("connected", owner, [then](const Snapshot& isUp) {
        if (isUp.as<bool>() == true) then();
    });
}

void Session::unlisten(int64_t number) {
    auto listener = listeners.extract(number);
    if (!listener || listener.mapped().isInfo) return;
    if (auto* request = waiting(number)) request->isAnswered = true;
    if (isWelcomed) channel->send(jsonText({{"op", "unlisten"}, {"listener", number}}));
}

void Session::deliver(int64_t number, Listener& listener, const Snapshot& value) {
    auto text = value.json();
    if (listener.hasEnded || (value.ok() && listener.last == text)) return;
    listener.last = std::move(text);
    listener.hasEnded = !value.ok();
    app().post([me = Ref(this), number, value] {
        if (!me) return;
        auto found = me->listeners.find(number);
        if (found == me->listeners.end() || !found->second.owner) return;
        auto take = found->second.take; // a copy, because the callback may remove its own listener
        take(value);
    });
}

void Session::inform(const std::string& name, Snapshot value) {
    for (auto& [number, listener] : listeners)
        if (listener.isInfo && listener.place == name) deliver(number, listener, value);
    info[name] = std::move(value);
}
