#include "server/requests/Links.h"

#include "records/Invitation.h"

namespace {

/// Of one player. By the time the oldest goes, its room has long gone.
constexpr size_t MostLinks = 50;

Path linkAt(std::string_view path) { return {"system", "links", path}; }

/// Exactly as a game writes it, after a secure address without a path: the server keeps no other text.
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
    if (!isInviteLink(link)) throw Refusal("only invite links are kept");

    Path own{"system", "linksOf", caller.uid};
    auto made = change.read<TextMap<std::string>>(own);
    for (auto& [path, known] : made)
        if (known == link) return {.body = path};
    if (made.size() >= MostLinks) {
        change.set(linkAt(made.begin()->first), nullptr);
        change.set(own / made.begin()->first, nullptr);
    }
    auto path = change.freeKey({"system", "links"}, 17);
    change.set(linkAt(path), link);
    change.set(own / path, link);
    return {.body = path};
}

PlainReply longLink(Change& change, const Caller&, const PlainRequest& request) {
    auto place = linkAt(request.path.substr(request.path.find('/', 1) + 1));
    auto link = place.isValid() ? change.read<std::string>(place) : "";
    return {link.empty() ? 404 : 200, link};
}
