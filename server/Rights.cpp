/*
 * Decides which places of the table a signed-in caller may read or write. Each path is matched
 * against a list of patterns, where a row without a check allows reading and a row with one allows
 * writing values that pass it. `Rights::write` first puts all values into the change, then checks
 * the result at the place of each row involved, and finally runs the rows' follow-up actions.
 * Every refusal is thrown as a `Refusal`. Values set before it stay in the change, so a refused
 * change must not be used.
 */
#include "server/Rights.h"

#include "server/account/Accounts.h"
#include "shared/Seats.h"
#include "shared/records/AuthUser.h"
#include "shared/records/DbSchema.h"

#include <algorithm>

namespace {

/// A place of the table after a write, wherever under it that was.
struct Written {
    Change& change;
    const Caller& caller;
    // The place that the row's pattern covers, which can be shorter than the written path. The
    // checks index its pieces from 0.
    const Path& place;
    const Json& value;
};

// --- Values

bool isWhole(const Json& value, int64_t least, int64_t most = INT32_MAX) {
    // A number such as 3.0 is refused, because it is stored as a float. Comparing as double keeps
    // a huge unsigned value huge, whereas a conversion to `int64_t` could turn it into -1.
    return value.is_number_integer() && value.get<double>() >= double(least) &&
           value.get<double>() <= double(most);
}

// `longest` counts bytes, so a name with accents or emoji may have fewer characters. Without an
// `alphabet`, all characters except control characters below the space are accepted.
bool isText(const Json& value, size_t longest, std::string_view alphabet = {}) {
    if (!value.is_string()) return false;
    auto& text = value.get_ref<const std::string&>();
    if (!alphabet.empty() && text.find_first_not_of(alphabet) != text.npos) return false;
    // `unsigned char` matters here: where `char` is signed, the bytes of non-ASCII letters would
    // be negative and count as control characters.
    return text.size() <= longest && std::ranges::none_of(text, [](unsigned char c) { return c < ' '; });
}

// Missing members are fine, and so is an empty object, but a single unknown key fails the whole
// value. Null isn't an object, so a check that relies on this alone also refuses a deletion.
template <class Fits> bool hasOnly(const Json& object, Fits fits) {
    return object.is_object() &&
           std::ranges::all_of(object.get_ref<const Json::object_t&>(),
                               [&](auto& member) { return fits(member.first, member.second); });
}

constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

bool nothing(const Written& w) { return w.value.is_null(); }
bool count(const Written& w) { return isWhole(w.value, 0); }
bool presence(const Written& w) { return isWhole(w.value, 0, 2); }
bool name(const Written& w) { return nothing(w) || isText(w.value, 96); }
bool country(const Written& w) { return nothing(w) || isText(w.value, 3, Letters); }
bool avatar(const Written& w) { return nothing(w) || isText(w.value, 6, "0123456789"); }
bool providers(const Written& w) { return nothing(w) || isText(w.value, 8, "012,"); }

bool pushToken(const Written& w) {
    return nothing(w) ||
           hasOnly(w.value, [](auto& key, auto& value) { return key == "t" && isText(value, 256); });
}

bool soloStats(const Written& w) {
    return hasOnly(w.value, [](auto& key, auto& value) {
        // Only "s" may be -1. The other three start at 0.
        return key == "s" ? isWhole(value, -1)
                          : (key == "t" || key == "p" || key == "w") && isWhole(value, 0);
    });
}

bool campaign(const Written& w) {
    return hasOnly(w.value, [](auto& key, auto& value) {
        if (key == "m")
            return value.is_array() &&
                   std::ranges::all_of(value, [](auto& stars) { return isWhole(stars, 0, 3); });
        return (key == "c" || key == "s" || key == "l" || key == "sc" || key == "a") && isWhole(value, 0);
    });
}

/// Nothing can be bought yet: everybody owns the standard striker, board, tokens, avatar and frame.
bool ownedAssets(const Written& w) {
    // A kind may have several rows: "a2" passes with 75 or 76, but not with 73.
    static constexpr std::pair<std::string_view, int> standard[] = {{"a0", 73}, {"a1", 74}, {"a2", 75},
                                                                    {"a2", 76}, {"a3", 78}, {"a4", 77}};
    return nothing(w) || hasOnly(w.value, [](auto& kind, auto& id) {
               return std::ranges::any_of(standard,
                                          [&](auto& one) { return one.first == kind && id == one.second; });
           });
}

bool ownSocialId(const Written& w) {
    return nothing(w) || w.value == "" ||
           w.value == Accounts::userOf(w.change, w.caller.uid).idAt(AuthUser::SocialNetwork);
}

bool ownMapping(const Written& w) {
    return w.value == w.caller.uid &&
           std::ranges::any_of(Accounts::userOf(w.change, w.caller.uid).providers,
                               [&](auto& provider) { return providerKey(provider.userId) == w.place[2]; });
}

bool claimOfALinkedAccount(const Written& w) {
    return w.value == "1" && !Accounts::userOf(w.change, w.caller.uid).providers.empty();
}

// --- What the players of a match send each other

/// The seat of the match around a place that the caller has; none without one.
std::string seatOf(const Written& w) {
    using Match = DbSchema::Match;
    // The first three pieces, "default/A" and the match's key, lead to the match. The seats are
    // read from the change, and the first one that holds the caller's id wins.
    for (int seat = 0; seat < 4; ++seat)
        if (w.change.get(w.place.first(3) / Match::USER[seat]) == w.caller.uid)
            return Seats::getPlayerId_ToString(seat, true);
    return {};
}

bool ownEmoji(const Written& w) { return w.place[4] == seatOf(w) && isText(w.value, 16, "0123456789-ijkl"); }
bool ownGift(const Written& w) {
    return Seats::getPlayerIdFromPlayerKey(w.place[4]) == seatOf(w) && isText(w.value, 16, "0123456789pc#~");
}
bool ownReplay(const Written& w) {
    return Seats::getPlayerIdFromPlayerKey(w.place[4]) == seatOf(w) && w.value == 1;
}
bool ownCount(const Written& w) { return w.place[5] == seatOf(w); }
bool ownLine(const Written& w) {
    return hasOnly(w.value, [&](auto& key, auto& value) {
        return key == "s" ? value == seatOf(w) : key == "m" && isText(value, 200);
    });
}

// --- The table

/// "*" fits any piece and "$me" the caller's id. A row counts for all under its place too.
struct Right {
    std::string_view pattern;
    bool (*write)(const Written&) = nullptr; ///< null: the row lets read
    // Runs only after all values of the write have passed their checks.
    void (*then)(Change&, const Caller&) = nullptr;
};

// clang-format off
constexpr Right rights[] = {
    {"default/E/*"},
    {"default/E/$me/a", avatar},
    {"default/E/$me/c", country},
    {"default/E/$me/n", name},
    {"default/E/$me/p", providers},
    {"default/E/$me/f", ownSocialId},
    {"default/E/$me/ap", providers},
    {"default/Y/*"},
    {"default/Y/$me/s", soloStats},
    {"default/Y/$me/c", campaign},
    {"default/Y/$me/a", ownedAssets},
    {"default/Y/$me/wn", count},
    {"default/Y/$me/P/sf/fc", count},
    {"default/Y/$me/P/sf/bc", count},
    {"lobby/S/$me"},
    {"lobby/S/$me", nothing},
    {"command/C/$me", claimOfALinkedAccount, Accounts::grantSignInGems},
    {"economy/F/$me"},
    {"economy/S/$me"},
    {"economy/S/$me/b/f", count},
    {"buddy/F/*"},
    {"buddy/F/*", ownMapping},
    {"presence/P/*"},
    {"presence/P/$me", presence},
    {"event/E/$me"},
    {"event/E/$me/p", nothing},
    {"configuration/league_status"},
    {"levels/LV"},
    {"default/A/*"},
    {"default/A/*/C/*", ownEmoji},
    {"default/A/*/Gi/*", ownGift},
    {"default/A/*/Re/*", ownReplay},
    {"default/A/*/DT/*/*", ownCount},
    {"default/A/*/PC/*", ownLine},
    {"documents/T/*"},
    {"documents/T/$me", pushToken},
    {"push/I/$me"},
    {"push/I/$me/*", nothing},
};
// clang-format on

/// The row that lets the caller read or write there, with its place.
std::pair<const Right*, Path> rowOf(const Caller& caller, const Path& place, bool writes) {
    if (!place.isValid()) throw Refusal("no such path");
    if (caller.uid.empty()) throw Refusal("nobody is signed in");
    // The first fitting row decides, even if its check then refuses the value. Reading and writing
    // are looked up separately, so neither right implies the other. A write to "default/Y/$me/c/m"
    // fits the row "default/Y/$me/c", and the place returned is that of the whole "c".
    for (auto& right : rights)
        if (size_t pieces = bool(right.write) == writes ? Tree::fits(right.pattern, place, caller.uid) : 0)
            return {&right, place.first(pieces)};
    throw Refusal(place.text() + (writes ? " may not be written" : " may not be read"));
}

} // namespace

// The row itself isn't needed, because `rowOf` throws if there is none.
void Rights::checkRead(const Caller& caller, const Path& place) { rowOf(caller, place, false); }

void Rights::write(Change& change, const Caller& caller, std::vector<std::pair<Path, Json>> values) {
    std::vector<std::pair<const Right*, Path>> rows;
    for (auto& [place, value] : values) {
        // Several values under the same place share one entry. Writing "s" and "l" of the same
        // campaign leads to one check of the whole campaign.
        if (auto row = rowOf(caller, place, true); std::ranges::find(rows, row) == rows.end())
            rows.push_back(std::move(row));
        change.set(place, std::move(value));
    }
    // This needs its own loop after all values are set, so that each check sees the combined
    // result, whatever the order of `values`.
    for (auto& [right, place] : rows)
        if (!right->write({change, caller, place, change.get(place)}))
            throw Refusal(place.text() + " may not have that value");
    // A third loop keeps an action such as `grantSignInGems` from running when a later row would
    // still be refused.
    for (auto& [right, place] : rows)
        if (right->then) right->then(change, caller);
}
