#include "server/sessions/Devices.h"

#include "server/requests/Rights.h"
#include "server/sessions/Answers.h"
#include "time/Spans.h"

namespace {

/// Together. They lie in the device's record, which is written with each new line.
constexpr size_t MostBytesWhenGone = 2048;
/// Of a device that has been away so long little more is remembered than its account and what it has done:
/// scripts greet with any number of them.
constexpr int64_t Memory = Span::Hour;

struct LastWrite {
    std::string at, value; ///< as text: the time is put in when it is written

    template <class Me> static inline const Field<Me> fields[] = {{"at", &Me::at}, {"value", &Me::value}};
};
using LastWrites = std::vector<LastWrite>;

} // namespace

bool Devices::greet(Change& change, const Path& device, const std::string& run, int64_t line) {
    bool isNew = change.get(device / "run") != run;
    if (isNew) {
        endSession(change, device);
        change.set(device / "run", run);
        change.set(device / "memory", line);
    }
    change.set(device / "line", line);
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
    if (value) { // tried now, so that the game hears a refusal
        Rights::write(change, callerOf(change, device), {{place, *value}});
        change.discard();
    }
    auto writes = change.read<LastWrites>(device / "gone");
    std::erase_if(writes, [&](auto& write) { return write.at == place.text(); });
    if (value) writes.push_back({place.text(), jsonText(*value)});
    size_t bytes = 0;
    for (auto& write : writes) bytes += write.at.size() + write.value.size();
    if (bytes > MostBytesWhenGone) throw Refusal("too many writes wait for the session's end");
    change.set(device / "gone", writes.empty() ? Json() : recordJson(writes));
}

bool Devices::endIn(Change& change, const Path& device, int64_t line, double seconds) {
    if (change.get(device / "line") != line) return false;
    bool waits = !change.get(device / "gone").is_null();
    change.setDue(device, change.now + (waits ? int64_t(seconds * 1000) : Memory));
    return waits;
}

void Devices::endSession(Change& change, const Path& device) {
    auto writes = change.read<LastWrites>(device / "gone");
    if (writes.empty()) return;
    auto caller = callerOf(change, device);
    for (auto& [at, value] : writes)
        change.attempt([&] { Rights::write(change, caller, {{Path::parse(at), Json::parse(value)}}); });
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
