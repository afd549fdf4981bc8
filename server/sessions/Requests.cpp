#include "server/sessions/Requests.h"

#include "platform/Crypto.h"
#include "server/account/Accounts.h"
#include "server/numbers/ServerData.h"
#include "server/requests/Functions.h"
#include "server/requests/Plain.h"
#include "server/requests/Rights.h"
#include "server/sessions/Devices.h"
#include "server/sessions/Peer.h"

const std::string& Asked::text(std::string_view key) const {
    static const std::string none;
    auto* text = (*this)[key].get_ptr<const std::string*>();
    return text ? *text : none;
}

Json userJson(Change& change, const Caller& caller) {
    return caller.uid.empty() ? Json() : recordJson(Accounts::userOf(change, caller.uid));
}

// The lease is twice as long as a game may be without a connection. So if this server is killed just before
// it renews the lease, the game still has the full time to connect again.
int64_t renewSession(Change& change, const Path& device, int64_t line) {
    bool waits = Devices::endIn(change, device, line, 2 * Protocol::AbsenceSeconds);
    return waits ? change.now + int64_t(Protocol::AbsenceSeconds * 1000) : 0;
}

namespace {

// --- Records

Json get(Asked& asked) {
    auto place = asked.place();
    Rights::checkRead(asked.change, asked.peer.caller, place);
    return asked.change.get(place);
}

Json write(Asked& asked) {
    auto& given = asked.message["values"];
    if (!given.is_object()) throw Refusal("nothing to write");
    // A game writes the members of one record at a time. The number is limited because the whole request runs
    // again for each record that isn't loaded.
    constexpr size_t MostPlaces = 64;
    if (given.size() > MostPlaces) throw Refusal("too much to write at once");
    std::vector<std::pair<Path, Json>> values;
    for (auto& [at, value] : given.get_ref<Json::object_t&>()) values.emplace_back(Path::parse(at), value);
    Rights::write(asked.change, asked.peer.caller, std::move(values));
    return {};
}

Json tryWrite(Asked& asked) {
    bool fits = get(asked) == asked["expected"];
    if (fits) Rights::write(asked.change, asked.peer.caller, {{asked.place(), asked["value"]}});
    return {{"done", fits}, {"value", get(asked)}};
}

Json gone(Asked& asked) {
    auto& peer = asked.peer;
    Devices::writeWhenGone(asked.change, peer.device, asked.place(),
                           asked.message.contains("value") ? &asked["value"] : nullptr);
    peer.renewAt = renewSession(asked.change, peer.device, peer.line);
    return {};
}

// --- Functions, plain requests, configuration

Json call(Asked& asked) {
    if (asked.peer.caller.uid.empty()) throw Refusal("nobody is signed in");
    auto* function = findFunction(asked.text("name"));
    if (!function) throw Refusal("no function is called " + asked.text("name").substr(0, 80));
    return function(asked.change, asked.peer.caller, asked["arguments"]);
}

Json plain(Asked& asked) {
    auto& path = asked.text("path");
    auto mark = std::min(path.find('?'), path.size());
    auto [status, body, isBinary] =
        answerPlain(asked.change, asked.peer.caller,
                    {asked.text("op") == "post", path.substr(0, mark),
                     path.substr(std::min(mark + 1, path.size())), asked.text("body"), asked.devicesOnline});
    return {{"status", status}, {isBinary ? "base64" : "body", isBinary ? toBase64(body) : std::move(body)}};
}

Json config(Asked& asked) { return recordJson(asked.change.data.configuration); }

// --- Accounts

Json enter(Asked& asked, const Accounts::Outcome& outcome) {
    if (outcome.refused) return {{"refused", outcome.refused}};
    Devices::signIn(asked.change, asked.peer.device, outcome.uid);
    return {{"user", userJson(asked.change, {outcome.uid})}};
}

Json signIn(Asked& asked) {
    return enter(asked, asked["proof"].is_null()
                            ? Accounts::signInAsGuest(asked.change, asked.peer.caller)
                            : Accounts::signIn(asked.change, readOrRefuse<Credential>(asked["proof"])));
}

Json link(Asked& asked) {
    return enter(asked,
                 Accounts::link(asked.change, asked.peer.caller, readOrRefuse<Credential>(asked["proof"])));
}

Json signOut(Asked& asked) { return enter(asked, {}); }

constexpr Request requests[] = {
    {"get", get, false},
    {"fetch", plain, false},
    {"config", config, false},
    {"write", write, true},
    {"try", tryWrite, true},
    {"gone", gone, true},
    {"call", call, true},
    {"post", plain, true},
    {"signIn", signIn, true, true},
    {"link", link, true},
    {"signOut", signOut, true, true},
};

} // namespace

const Request* findRequest(std::string_view op) {
    for (auto& request : requests)
        if (request.op == op) return &request;
    return nullptr;
}
