#include "server/sessions/Requests.h"

#include "platform/Crypto.h"
#include "server/account/Accounts.h"
#include "server/numbers/ServerData.h"
#include "server/requests/Functions.h"
#include "server/requests/Plain.h"
#include "server/requests/Rights.h"
#include "server/sessions/Devices.h"
#include "server/sessions/Peer.h"

const std::string& CurrentRequest::text(std::string_view key) const {
    static const std::string none;
    auto* text = (*this)[key].get_ptr<const std::string*>();
    return text ? *text : none;
}

Json userJson(Change& change, const Caller& caller) {
    return caller.uid.empty() ? Json() : recordJson(Accounts::userOf(change, caller.uid));
}

// The lease lasts twice `AbsenceSeconds`, and is renewed when half of it has passed. So if this server is
// killed, the client still has `AbsenceSeconds` to connect again.
int64_t renewLease(Change& change, const Path& device, int64_t connectionNumber) {
    bool hasPendingWrite =
        Devices::scheduleSessionEnd(change, device, connectionNumber, 2 * Protocol::AbsenceSeconds);
    return hasPendingWrite ? change.now + int64_t(Protocol::AbsenceSeconds * 1000) : 0;
}

namespace {

// --- Records

Json get(CurrentRequest& current) {
    auto path = current.path();
    Rights::checkRead(current.change, current.peer.caller, path);
    return current.change.get(path);
}

/// Writes all values of the request, or none.
Json write(CurrentRequest& current) {
    auto& valuesByPath = current.message["values"];
    if (!valuesByPath.is_object()) throw Refusal("nothing to write");
    // Limits the paths in one request, because the request is processed from the beginning again after each
    // record that has to be loaded.
    constexpr size_t MostPaths = 64;
    if (valuesByPath.size() > MostPaths) throw Refusal("too much to write at once");
    std::vector<std::pair<Path, Json>> values;
    for (auto& [path, value] : valuesByPath.get_ref<Json::object_t&>())
        values.emplace_back(Path::parse(path), value);
    Rights::write(current.change, current.peer.caller, std::move(values));
    return {};
}

/// Writes a value only if the old value is as the client expects. Returns the current value in any case.
Json tryWrite(CurrentRequest& current) {
    bool isExpected = get(current) == current["expected"];
    if (isExpected) Rights::write(current.change, current.peer.caller, {{current.path(), current["value"]}});
    return {{"done", isExpected}, {"value", get(current)}};
}

Json writeAtSessionEnd(CurrentRequest& current) {
    auto& peer = current.peer;
    Devices::writeAtSessionEnd(current.change, peer.devicePath, current.path(),
                               current.message.contains("value") ? &current["value"] : nullptr);
    peer.renewLeaseAt = renewLease(current.change, peer.devicePath, peer.connectionNumber);
    return {};
}

// --- Functions, plain requests, configuration

Json call(CurrentRequest& current) {
    if (current.peer.caller.uid.empty()) throw Refusal("nobody is signed in");
    auto* function = findFunction(current.text("name"));
    if (!function) throw Refusal("no function is called " + current.text("name").substr(0, 80));
    return function(current.change, current.peer.caller, current["arguments"]);
}

/// Answers a request in the style of HTTP. Binary data is sent as base64, because JSON can't contain it.
Json answerPlainRequest(CurrentRequest& current) {
    auto& target = current.text("path"); // such as "/page?name=value"
    auto queryMark = target.find('?');
    bool hasQuery = queryMark != target.npos;
    auto path = target.substr(0, queryMark), query = hasQuery ? target.substr(queryMark + 1) : "";
    bool isPost = current.text("op") == "post";
    auto [status, body, isBinary] =
        answerPlain(current.change, current.peer.caller,
                    {isPost, path, query, current.text("body"), current.devicesOnline});
    return {{"status", status}, {isBinary ? "base64" : "body", isBinary ? toBase64(body) : std::move(body)}};
}

Json config(CurrentRequest& current) { return recordJson(current.change.data.configuration); }

// --- Accounts

/// Signs the device in to the account in `outcome`, or returns why this was refused.
Json changeAccount(CurrentRequest& current, const Accounts::Outcome& outcome) {
    if (outcome.refusal) return {{"refused", outcome.refusal}};
    Devices::signIn(current.change, current.peer.devicePath, outcome.uid);
    return {{"user", userJson(current.change, {outcome.uid})}};
}

Json signIn(CurrentRequest& current) {
    auto& proof = current["proof"];
    if (proof.is_null())
        return changeAccount(current, Accounts::signInAsGuest(current.change, current.peer.caller));
    return changeAccount(current, Accounts::signIn(current.change, readOrRefuse<Credential>(proof)));
}

Json link(CurrentRequest& current) {
    return changeAccount(current, Accounts::link(current.change, current.peer.caller,
                                                 readOrRefuse<Credential>(current["proof"])));
}

Json signOut(CurrentRequest& current) {
    Accounts::Outcome noAccount;
    return changeAccount(current, noAccount);
}

constexpr Request requests[] = {
    {.op = "get", .run = get},
    {.op = "fetch", .run = answerPlainRequest},
    {.op = "config", .run = config},
    {.op = "write", .run = write, .changesData = true},
    {.op = "try", .run = tryWrite, .changesData = true},
    {.op = "gone", .run = writeAtSessionEnd, .changesData = true},
    {.op = "call", .run = call, .changesData = true},
    {.op = "post", .run = answerPlainRequest, .changesData = true},
    {.op = "signIn", .run = signIn, .changesData = true, .changesAccount = true},
    {.op = "link", .run = link, .changesData = true},
    {.op = "signOut", .run = signOut, .changesData = true, .changesAccount = true},
};

} // namespace

const Request* findRequest(std::string_view op) {
    for (auto& request : requests)
        if (request.op == op) return &request;
    return nullptr;
}
