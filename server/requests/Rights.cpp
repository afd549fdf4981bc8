#include "server/requests/Rights.h"

#include "platform/CleanLine.h"
#include "records/AuthUser.h"
#include "records/DeviceMarks.h"
#include "server/account/Accounts.h"
#include "server/account/OwnedAssets.h"
#include "server/match/CallMarks.h"
#include "server/match/Matches.h"
#include "server/match/Rooms.h"
#include "server/match/Search.h"
#include "server/match/Talk.h"
#include "server/numbers/ServerData.h"
#include "server/records/Values.h"
#include "server/rewards/HotWheelLobbies.h"

#include <algorithm>

namespace {

// --- Values

constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

bool nothing(const WriteRequest& w) { return w.value.is_null(); }
bool count(const WriteRequest& w) { return isWhole(w.value, 0); }
bool presence(const WriteRequest& w) { return isWhole(w.value, 0, 2); }

bool name(const WriteRequest& w) {
    if (nothing(w)) return true;
    if (!isText(w.value, 96)) return false;
    auto name = cleanLine(w.value.get_ref<const std::string&>());
    bool isFine = !name.empty();
    w.change.set(w.place, std::move(name));
    return isFine;
}

bool country(const WriteRequest& w) { return nothing(w) || isText(w.value, 3, Letters); }
bool avatar(const WriteRequest& w) { return nothing(w) || isText(w.value, 6, "0123456789"); }
bool providers(const WriteRequest& w) { return nothing(w) || isText(w.value, 8, "012,"); }

bool pushToken(const WriteRequest& w) {
    return nothing(w) ||
           hasOnly(w.value, [](auto& key, auto& value) { return key == "t" && isText(value, 256); });
}

bool deviceMarks(const Json& marks) {
    return marks.size() <= DeviceMarks::MaxDevices && hasOnly(marks, [](auto& device, auto& number) {
               return device.size() <= DeviceMarks::NameLength && isWhole(number, 1);
           });
}

bool soloStats(const WriteRequest& w) {
    return hasOnly(w.value, [](auto& key, auto& value) {
        return key == DeviceMarks::Key ? deviceMarks(value)
               : key == "s"            ? isWhole(value, -1)
                                       : (key == "t" || key == "p" || key == "w") && isWhole(value, 0);
    });
}

bool campaign(const WriteRequest& w) {
    return hasOnly(w.value, [&](auto& key, auto& value) {
        if (key == DeviceMarks::Key) return deviceMarks(value);
        if (key == "m")
            return value.is_array() && value.size() <= w.change.data.mostLevels &&
                   std::ranges::all_of(value, [](auto& stars) { return isWhole(stars, 0, 3); });
        return (key == "c" || key == "s" || key == "l" || key == "sc" || key == "a") && isWhole(value, 0);
    });
}

bool ownedAssets(const WriteRequest& w) {
    return nothing(w) || hasOnly(w.value, [&](auto& key, auto& id) {
               for (auto type : AssetTypes)
                   if (key == equippedKey(type))
                       return isWhole(id, 0) && OwnedAssets::canWear(w.change, w.caller.uid, type, id);
               return false;
           });
}

bool ownSocialId(const WriteRequest& w) {
    return nothing(w) || w.value == "" ||
           w.value == Accounts::userOf(w.change, w.caller.uid).idAt(AuthUser::SocialNetwork);
}

bool ownMapping(const WriteRequest& w) {
    return w.value == w.caller.uid &&
           std::ranges::any_of(Accounts::userOf(w.change, w.caller.uid).providers,
                               [&](auto& provider) { return providerKey(provider.userId) == w.place[2]; });
}

bool claimOfALinkedAccount(const WriteRequest& w) {
    return w.value == "1" && !Accounts::userOf(w.change, w.caller.uid).providers.empty();
}

/// Returns whether the list of recent players is valid. Discards a guest's list: it is only needed on other
/// devices, where guests can't sign in.
bool recentPlayers(const WriteRequest& w) {
    bool isFine =
        hasOnly(w.value, [](auto& key, auto& list) { return key == "r" && isText(list, 32 << 10); });
    if (Accounts::userOf(w.change, w.caller.uid).providers.empty()) w.change.set(w.place, nullptr);
    return isFine;
}

// --- Effects of writes

void followPresence(Change& change, const Caller& caller) {
    Search::followPresence(change, caller);
    Rooms::followPresence(change, caller);
}

// --- The table

/// A row of the table of rights. In `pattern`, "*" matches any piece of a path and "$me" the caller's id. A
/// row also applies to all paths below its pattern.
struct Right {
    /// Allows all players to read. If `read` is given, allows only callers for whom it returns true.
    constexpr Right(std::string_view pattern, bool (*read)(Change&, const Caller&, const Path&) = nullptr)
        : pattern(pattern), read(read) {}
    /// Allows writing if `check` returns true for the new value. `then` runs after all checks of the request.
    constexpr Right(std::string_view pattern, bool (*check)(const WriteRequest&),
                    void (*then)(Change&, const Caller&) = nullptr)
        : pattern(pattern), check(check), then(then) {}
    /// Passes the written value to `handleWrite`, which processes it instead of storing it.
    constexpr Right(std::string_view pattern, void (*take)(const WriteRequest&))
        : pattern(pattern), take(take) {}

    std::string_view pattern;
    bool (*read)(Change&, const Caller&, const Path&) = nullptr;
    bool (*check)(const WriteRequest&) = nullptr;
    void (*then)(Change&, const Caller&) = nullptr;
    void (*take)(const WriteRequest&) = nullptr;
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
    {"default/Y/$me"},
    {"default/Y/$me/s", soloStats},
    {"default/Y/$me/c", campaign},
    {"default/Y/$me/a", ownedAssets},
    {"default/Y/$me/wn", count},
    {"default/Y/$me/P/sf/fc", count},
    {"default/Y/$me/P/sf/bc", count},
    {"default/A/*", Match::canRead},
    {"default/A/*/J", Matches::join},
    {"default/A/*/P/T/*", Matches::leave},
    {"default/A/*/Z", Matches::aim},
    {"default/A/*/R", Matches::command},
    {"default/A/*/sp", Matches::olderAim},
    {"default/A/*/M", Matches::olderShot},
    {"default/A/*/T", Matches::olderBoard},
    {"default/A/*/C/*", Talk::acceptEmoji},
    {"default/A/*/Gi/*", Talk::acceptGift},
    {"default/A/*/PC/*", Talk::acceptMessage},
    {"default/A/*/Re/*", Talk::requestRematch},
    {"default/A/*/DT/*/*", Talk::acceptTaskCounter},
    {"default/A/*/O/U/vc/nr/*", CallMarks::ring},
    {"default/A/*/O/U/vc/*/r/*/*", CallMarks::canAnswer},
    {"default/A/*/O/U/vc/*/r/*", CallMarks::canStartCall},
    {"default/A/*/O/U/vc/*/a", CallMarks::canSetCallCount},
    {"default/A/*/O/U/vc/*", CallMarks::canSetStatus},
    {"lobby/S/$me"},
    {"lobby/S/$me", Matches::dismiss},
    {"lobby/R/*"},
    {"lobby/R/*", Rooms::handleWrite},
    {"lobby/T/*"},
    {"lobby/T/*", Rooms::handleWrite},
    {"lobby/TP/*"},
    {"lobby/TP/*", Rooms::handleWrite},
    {"command/C/$me", claimOfALinkedAccount, Accounts::grantSignInGems},
    {"economy/F/$me"},
    {"economy/S/$me"},
    {"economy/S/$me/b/f", count},
    {"buddy/R/$me"},
    {"buddy/R/$me", recentPlayers},
    {"buddy/F/*"},
    {"buddy/F/*", ownMapping},
    {"buddy/B/$me"},
    {"buddy/N/$me"},
    {"presence/P/*"},
    {"presence/P/$me", presence, followPresence},
    {"tasks/U/$me"},
    {"event/E/$me"},
    {"event/E/$me/p", nothing},
    {"event/E/$me/r", nothing},
    {"event/E/$me/W", HotWheelLobbies::dismissBet},
    {"hotwheel/*", HotWheelLobbies::canRead},
    {"configuration/league_status"},
    {"levels/LV"},
    {"documents/T/*"},
    {"documents/T/$me", pushToken},
    {"push/I/$me"},
    {"push/I/$me/*", nothing},
};
// clang-format on

/// Returns the row that allows the caller to read or write at `place`, and the part of `place` that matches
/// its pattern. Throws a `Refusal` if there is no such row.
std::pair<const Right*, Path> rowOf(const Caller& caller, const Path& place, bool writes) {
    if (!place.isValid()) throw Refusal("no such path");
    if (caller.uid.empty()) throw Refusal("nobody is signed in");
    for (auto& right : rights)
        if (bool(right.check || right.take) == writes)
            if (size_t pieces = Tree::fits(right.pattern, place, caller.uid))
                return {&right, place.first(pieces)};
    throw Refusal(place.text() + (writes ? " may not be written" : " may not be read"));
}

} // namespace

void Rights::checkRead(Change& change, const Caller& caller, const Path& place) {
    auto [right, at] = rowOf(caller, place, false);
    if (right->read && !right->read(change, caller, place)) throw Refusal(place.text() + " may not be read");
}

void Rights::write(Change& change, const Caller& caller, std::vector<std::pair<Path, Json>> values,
                   bool isLive) {
    std::vector<std::pair<const Right*, Path>> rows;
    for (auto& [place, value] : values) {
        auto row = rowOf(caller, place, true);
        if (auto take = row.first->take) {
            if (place != row.second) throw Refusal(row.second.text() + " can only be written as a whole");
            // One invalid value makes the whole request fail. So a player could undo a bad shot by adding an
            // invalid value.
            if (values.size() > 1) throw Refusal(place.text() + " must be the only value of a request");
            Tree::tidy(value, place.size(), change.now);
            take({change, caller, place, value, isLive});
            continue;
        }
        if (std::ranges::find(rows, row) == rows.end()) rows.push_back(std::move(row));
        change.set(place, std::move(value));
    }
    for (auto& [right, place] : rows)
        if (!right->check({change, caller, place, change.get(place)}))
            throw Refusal(place.text() + " may not have that value");
    for (auto& [right, place] : rows)
        if (right->then) right->then(change, caller);
}
