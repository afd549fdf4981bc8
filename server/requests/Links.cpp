#include "server/requests/Links.h"

#include "platform/Crypto.h"
#include "records/Invitation.h"
#include "server/account/Accounts.h"
#include "time/Spans.h"

namespace {

/// Short links are deleted after this time. The room that a link leads to is closed long before.
constexpr int64_t Lifetime = 2 * Span::Day;

Path recordPath(std::string_view path) { return {"system", "links", path}; }

/// True if the link has exactly the form in which clients create invite links. The server stores no other
/// links.
bool isInviteLink(std::string_view link) {
    constexpr std::string_view Scheme = "https://", HostLetters = "abcdefghijklmnopqrstuvwxyz0123456789.-:";
    constexpr size_t LongestBase = 128;
    auto base = link.substr(0, link.find('?'));
    auto invitation = Invitation::read(link);
    return invitation && invitation->link(base) == link && base.starts_with(Scheme) &&
           base.size() <= LongestBase && base.find_first_not_of(HostLetters, Scheme.size()) == base.npos;
}

} // namespace

PlainReply shortenLink(Change& change, const Caller& caller, const PlainRequest& request) {
    if (caller.uid.empty()) throw Refusal("nobody is signed in");
    auto link = readOrRefuse<std::string>(Tree::member(request.json(), "link"));
    if (!isInviteLink(link)) throw Refusal("only invite links are stored");

    // Links are stored for days, so their number is limited. Without a link, friends can type the room's
    // number. The IP address is hashed, because the key of a limit can't contain dots.
    if (!Accounts::takeFromRateLimit(change, caller.uid, "links " + sha256Text(caller.address)))
        throw Refusal("too many links");

    constexpr size_t KeyLength = 17;
    auto path = change.newKey({"system", "links"}, KeyLength);
    change.set(recordPath(path), link);
    change.setDeadline(recordPath(path), change.now + Lifetime);
    return {.body = path};
}

PlainReply longLink(Change& change, const Caller&, const PlainRequest& request) {
    auto key = request.path.substr(request.path.find('/', 1) + 1); // the part after "/links/"
    auto record = recordPath(key);
    auto link = record.isValid() ? change.read<std::string>(record) : "";
    return {link.empty() ? 404 : 200, link};
}
