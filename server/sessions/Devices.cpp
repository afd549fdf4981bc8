#include "server/sessions/Devices.h"

#include "server/requests/Rights.h"
#include "server/sessions/Answers.h"
#include "time/Spans.h"

namespace {

/// After this time without a connection, the server deletes most of a device's data. It keeps little more
/// than the account and the numbers of processed requests, because scripts can create any number of devices.
constexpr int64_t RetentionTime = Span::Hour;

/// Key of the write that the server makes when the session ends.
constexpr const char* PendingWriteKey = "gone";

Path presenceOf(const Caller& caller) { return {"presence", "P", caller.uid}; }

} // namespace

bool Devices::connect(Change& change, const Path& device, const std::string& runId,
                      int64_t connectionNumber) {
    bool isNewRun = change.get(device / RunKey) != runId;
    if (isNewRun) { // the previous run can't continue its session
        endSession(change, device);
        change.set(device / RunKey, runId);
        // If this value changes, the client knows that the server has deleted its stored answers to the
        // client.
        change.set(device / MemoryKey, connectionNumber);
    }
    change.set(device / ConnectionKey, connectionNumber);
    return isNewRun;
}

void Devices::signIn(Change& change, const Path& device, const std::string& uid) {
    if (callerOf(change, device).uid == uid) return;
    endSession(change, device);
    change.set(device / "uid", uid.empty() ? Json() : Json(uid));
}

Caller Devices::callerOf(Change& change, const Path& device) {
    return {.uid = change.read<std::string>(device / "uid"), .device = std::string(device[2])};
}

void Devices::writeAtSessionEnd(Change& change, const Path& device, const Path& path, const Json* value) {
    if (!value) return change.set(device / PendingWriteKey, nullptr);
    auto caller = callerOf(change, device);
    // The server writes `value` after the client has left, when the client's rate limits no longer apply. So
    // the client may only set its player's presence (online status).
    if (path != presenceOf(caller)) throw Refusal("only the presence is written when a session ends");
    Rights::write(change, caller, {{path, *value}}); // a trial, so that the client gets a refusal now
    change.discard();
    // Stored as a list, because earlier versions allowed several paths.
    change.set(device / PendingWriteKey, Json::array({{{"at", path.text()}, {"value", jsonText(*value)}}}));
}

bool Devices::scheduleSessionEnd(Change& change, const Path& device, int64_t connectionNumber,
                                 double seconds) {
    bool hasNewerConnection = change.get(device / ConnectionKey) != connectionNumber;
    if (hasNewerConnection) return false;
    bool hasPendingWrite = !change.get(device / PendingWriteKey).is_null();
    int64_t timeLeft = hasPendingWrite ? int64_t(seconds * 1000) : RetentionTime;
    // At this deadline, `handleDeadline` writes the presence. If no write is pending, it deletes old data.
    change.setDeadline(device, change.now + timeLeft);
    return hasPendingWrite;
}

/// Writes the player's presence, as their client has requested for the end of the session.
void Devices::endSession(Change& change, const Path& device) {
    auto& pendingWrites = change.get(device / PendingWriteKey);
    if (pendingWrites.is_null()) return;
    auto value = Json::parse(Tree::member(pendingWrites.back(), "value").get_ref<const std::string&>());
    auto caller = callerOf(change, device);
    // If the write isn't allowed any more, it is dropped.
    change.attempt([&] { Rights::write(change, caller, {{presenceOf(caller), value}}); });
    change.set(device / PendingWriteKey, nullptr);
    change.add(device / SessionKey, 1); // by this number, the client notices that its session has ended
    change.setDeadline(device, change.now + RetentionTime);
}

void Devices::handleDeadline(Change& change, const Path& device) {
    if (!change.get(device / PendingWriteKey).is_null()) return endSession(change, device);
    Path answers{"system", "answers", device[2]};
    bool isSignedIn = !callerOf(change, device).uid.empty();
    if (isSignedIn) return change.set(answers, Answers::shortened(change.get(answers)));
    for (auto& record : {device, answers}) change.set(record, nullptr); // a device without an account
}
