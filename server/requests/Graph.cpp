#include "server/requests/Graph.h"

#include "server/account/Accounts.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/SocialAccount.h"

namespace {

const SocialAccount* accountOf(const Change& change, std::string_view id) {
    auto found = std::ranges::find(change.data.social, id, &SocialAccount::id);
    return found == change.data.social.end() ? nullptr : &*found;
}

template <class Fits> PlainReply listOf(const Change& change, Fits isIncluded) {
    auto list = Json::array();
    for (auto& account : change.data.social)
        if (isIncluded(account.id)) list.push_back({{"id", account.id}, {"name", account.name}});
    return {.body = jsonText({{"data", list}})};
}

std::string textIn(const Json& body, const char* key) {
    return readOrRefuse<std::string>(Tree::member(body, key));
}

} // namespace

/// Answers a request to the simulated social network, such as "/graph/me/friends".
PlainReply Graph::read(Change& change, const Caller&, const PlainRequest& request) {
    if (change.data.social.empty()) return {404};
    auto path = request.path.substr(std::string_view("/graph/").size());
    if (path == "accounts") return listOf(change, [](auto&) { return true; });

    auto accountId = path.substr(0, path.find('/')), subpath = path.substr(accountId.size());
    bool isOwn = accountId == "me";
    if (isOwn)
        accountId = change.read<std::string>(Accounts::socialTokenPath(request.parameter("access_token")));
    auto* account = accountOf(change, accountId);
    if (!account) return {isOwn ? 401 : 404};

    if (subpath == "/picture") return {.body = account->picture, .isBinary = true};
    if (isOwn && subpath == "/friends")
        return listOf(change, [&](auto& id) { return std::ranges::count(account->friends, id) > 0; });
    if (isOwn && subpath.empty())
        return {.body = jsonText(
                    {{"id", accountId}, {"first_name", account->name.substr(0, account->name.find(' '))}})};
    return {404};
}

/// Logs in to a test account, which needs no password. The device chooses the token for its later requests.
PlainReply Graph::login(Change& change, const Caller&, const PlainRequest& request) {
    constexpr size_t ShortestToken = 32;
    auto body = request.json();
    auto id = textIn(body, "id"), token = textIn(body, "token");
    if (!accountOf(change, id)) return {404};
    if (token.size() < ShortestToken) return {400};
    change.set(Accounts::socialTokenPath(token), id);
    return {};
}

PlainReply Graph::logout(Change& change, const Caller&, const PlainRequest& request) {
    if (change.data.social.empty()) return {404};
    change.set(Accounts::socialTokenPath(textIn(request.json(), "token")), nullptr);
    return {};
}
