#include "server/sessions/Devices.h"

#include "server/requests/Rights.h"
#include "server/sessions/Answers.h"
#include "time/Spans.h"

namespace {

/// After this time without a connection, the server deletes most of a device's data. It keeps little more
/// than the account and the numbers of processed requests, because scripts can create any number of devices.
constexpr int64_t Memory = Span::Hour;

Path presenceOf(const Caller& caller) { return {"presence", "P", caller.uid}; }

} // namespace

bool Devices::greet(Change& change, const Path& device, const std::string& run, int64_t connection) {
    bool isNew = change.get(device / "run") != run;
    if (isNew) {
        endSession(change, device);
        change.set(device / "run", run);
        change.set(device / "memory", connection);
    }
    change.set(device / "line", connection);
    return isNew;
}

void Devices::signIn(Change& change, const Path& device, const std::string& uid) {
    if (callerOf(change, device).uid == uid) return;
    endSession(change, device);
    change.set(device / "uid", uid.empty() ? Json() : Json(uid));
}

Caller Devices::callerOf(Change& change, const Path& device) {
    return {.uid = change.read<std::string>(device / "uid"), .device = std::string(device[2])};
}

void Devices::writeWhenGone(Change& change, const Path& device, const Path& place, const Json* value) {
    if (!value) return change.set(device / "gone", nullptr);
    auto caller = callerOf(change, device);
    // The server writes `value` after the client has left, when the client's rate limits no longer apply. So
    // the client may only set its player's presence (online status).
    if (place != presenceOf(caller)) throw Refusal("only the presence is written when a session ends");
    Rights::write(change, caller, {{place, *value}}); // a trial, so that the client gets a refusal now
    change.discard();
    // Stored as a list, because earlier versions allowed several paths.
    change.set(device / "gone", Json::array({{{"at", place.text()}, {"value", jsonText(*value)}}}));
}

bool Devices::endIn(Change& change, const Path& device, int64_t connection, double seconds) {
    if (change.get(device / "line") != connection) return false;
    bool waits = !change.get(device / "gone").is_null();
    change.setDue(device, change.now + (waits ? int64_t(seconds * 1000) : Memory));
    return waits;
}

void Devices::endSession(Change& change, const Path& device) {
    auto& gone = change.get(device / "gone");
    if (gone.is_null()) return;
    auto value = Json::parse(Tree::member(gone.back(), "value").get_ref<const std::string&>());
    auto caller = callerOf(change, device);
    change.attempt([&] { Rights::write(change, caller, {{presenceOf(caller), value}}); });
    change.set(device / "gone", nullptr);
    change.add(device / "session", 1);
    change.setDue(device, change.now + Memory);
}

void Devices::meetDeadline(Change& change, const Path& device) {
    if (!change.get(device / "gone").is_null()) return endSession(change, device);
    Path answers{"system", "answers", device[2]};
    if (!callerOf(change, device).uid.empty())
        return change.set(answers, Answers::shortened(change.get(answers)));
    for (auto& record : {device, answers}) change.set(record, nullptr);
}
