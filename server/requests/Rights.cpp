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

bool isRemoval(const WriteRequest& w) { return w.value.is_null(); }
bool isCount(const WriteRequest& w) { return isWholeNumber(w.value, 0); }
/// 0 means offline, 1 on the home screen, and 2 in a match.
bool isPresence(const WriteRequest& w) { return isWholeNumber(w.value, 0, 2); }

/// Returns whether the name is valid. Removes unwanted characters from it.
bool acceptName(const WriteRequest& w) {
    if (isRemoval(w)) return true;
    if (!isText(w.value, 96)) return false;
    auto name = cleanLine(w.value.get_ref<const std::string&>());
    bool isFine = !name.empty();
    w.change.set(w.path, std::move(name));
    return isFine;
}

bool isCountry(const WriteRequest& w) { return isRemoval(w) || isText(w.value, 3, Letters); }
bool isAvatar(const WriteRequest& w) { return isRemoval(w) || isText(w.value, 6, "0123456789"); }
bool isProviderList(const WriteRequest& w) { return isRemoval(w) || isText(w.value, 8, "012,"); }

bool isPushToken(const WriteRequest& w) {
    return isRemoval(w) ||
           hasOnly(w.value, [](auto& key, auto& value) { return key == "t" && isText(value, 256); });
}

bool areDeviceMarks(const Json& marks) {
    return marks.size() <= DeviceMarks::MaxDevices && hasOnly(marks, [](auto& device, auto& number) {
               return device.size() <= DeviceMarks::NameLength && isWholeNumber(number, 1);
           });
}

/// Returns whether the value is a valid `SoloStats_Node`.
bool soloStats(const WriteRequest& w) {
    constexpr const char *PowerAims = "s", *PottedTokens = "t", *PlayedMatches = "p", *WonMatches = "w";
    return hasOnly(w.value, [&](auto& key, auto& value) {
        if (key == DeviceMarks::Key) return areDeviceMarks(value); // number of each device's last write
        if (key == PowerAims) return isWholeNumber(value, -1);     // -1 also means none
        bool isCounter = key == PottedTokens || key == PlayedMatches || key == WonMatches;
        return isCounter && isWholeNumber(value, 0);
    });
}

/// Returns whether the value is a valid `ChallengeStats_Node`.
bool isCampaign(const WriteRequest& w) {
    constexpr const char *StarsOfLevels = "m", *PottedTokens = "c", *Shots = "s", *Level = "l",
                         *StarCount = "sc", *Praises = "a";
    return hasOnly(w.value, [&](auto& key, auto& value) {
        if (key == DeviceMarks::Key) return areDeviceMarks(value); // number of each device's last write
        if (key == StarsOfLevels)
            return value.is_array() && value.size() <= w.change.data.mostLevels &&
                   std::ranges::all_of(value, [](auto& stars) { return isWholeNumber(stars, 0, 3); });
        bool isCounter =
            key == PottedTokens || key == Shots || key == Level || key == StarCount || key == Praises;
        return isCounter && isWholeNumber(value, 0);
    });
}

bool canEquipAssets(const WriteRequest& w) {
    return isRemoval(w) || hasOnly(w.value, [&](auto& key, auto& id) {
               for (auto type : AssetTypes)
                   if (key == equippedKey(type))
                       return isWholeNumber(id, 0) && OwnedAssets::canEquip(w.change, w.caller.uid, type, id);
               return false;
           });
}

bool isOwnSocialId(const WriteRequest& w) {
    return isRemoval(w) || w.value == "" ||
           w.value == Accounts::userOf(w.change, w.caller.uid).idAt(AuthUser::SocialNetwork);
}

/// Returns whether the value is a valid `AuthUser`.
bool acceptUser(const WriteRequest& w) {
    constexpr std::pair<std::string_view, bool (*)(const WriteRequest&)> checks[] = {
        {"a", isAvatar},       {"c", isCountry},     {"n", acceptName},
        {"p", isProviderList}, {"f", isOwnSocialId}, {"ap", isProviderList}};
    const Json user = w.value; // a copy, because `acceptName` changes the record
    return hasOnly(user, [&](auto& key, auto& value) {
        auto check = std::ranges::find(checks, key, [](auto& row) { return row.first; });
        return check != std::end(checks) && check->second({w.change, w.caller, w.path / key, value});
    });
}

bool isOwnMapping(const WriteRequest& w) {
    auto providersKey = w.path[2]; // made from the player's id at the provider
    return w.value == w.caller.uid &&
           std::ranges::any_of(Accounts::userOf(w.change, w.caller.uid).providers,
                               [&](auto& provider) { return providerKey(provider.userId) == providersKey; });
}

bool canClaimSignInGems(const WriteRequest& w) {
    return w.value == "1" && !Accounts::userOf(w.change, w.caller.uid).providers.empty();
}

/// Returns whether the list of recent players is valid. Discards a guest's list: it is only needed on other
/// devices, where guests can't sign in.
bool acceptRecentPlayers(const WriteRequest& w) {
    bool isFine =
        hasOnly(w.value, [](auto& key, auto& list) { return key == "r" && isText(list, 32 << 10); });
    if (Accounts::userOf(w.change, w.caller.uid).providers.empty()) w.change.set(w.path, nullptr);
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
    /// Allows all players to read. If `canRead` is given, allows only callers for whom it returns true.
    constexpr Right(std::string_view pattern, bool (*canRead)(Change&, const Caller&, const Path&) = nullptr)
        : pattern(pattern), canRead(canRead) {}
    /// Allows writing if `isAllowed` returns true for the new value. `afterWrite` runs after all checks of
    /// the request.
    constexpr Right(std::string_view pattern, bool (*isAllowed)(const WriteRequest&),
                    void (*afterWrite)(Change&, const Caller&) = nullptr)
        : pattern(pattern), isAllowed(isAllowed), afterWrite(afterWrite) {}
    /// Passes the written value to `handleWrite`, which processes it instead of storing it.
    constexpr Right(std::string_view pattern, void (*handleWrite)(const WriteRequest&))
        : pattern(pattern), handleWrite(handleWrite) {}

    std::string_view pattern;
    bool (*canRead)(Change&, const Caller&, const Path&) = nullptr;
    bool (*isAllowed)(const WriteRequest&) = nullptr;
    void (*afterWrite)(Change&, const Caller&) = nullptr;
    void (*handleWrite)(const WriteRequest&) = nullptr;
};

// clang-format off
constexpr Right rights[] = {
    {"default/E/*"},
    {"default/E/$me", acceptUser},
    {"default/Y/$me"},
    {"default/Y/$me/s", soloStats},
    {"default/Y/$me/c", isCampaign},
    {"default/Y/$me/a", canEquipAssets},
    {"default/Y/$me/wn", isCount},
    {"default/Y/$me/P/sf/fc", isCount},
    {"default/Y/$me/P/sf/bc", isCount},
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
    {"command/C/$me", canClaimSignInGems, Accounts::grantSignInGems},
    {"economy/F/$me"},
    {"economy/S/$me"},
    {"economy/S/$me/b/f", isCount},
    {"buddy/R/$me"},
    {"buddy/R/$me", acceptRecentPlayers},
    {"buddy/F/*"},
    {"buddy/F/*", isOwnMapping},
    {"buddy/B/$me"},
    {"buddy/N/$me"},
    {"presence/P/*"},
    {"presence/P/$me", isPresence, followPresence},
    {"tasks/U/$me"},
    {"event/E/$me"},
    {"event/E/$me/p", isRemoval},
    {"event/E/$me/r", isRemoval},
    {"event/E/$me/W", HotWheelLobbies::dismissBet},
    {"hotwheel/*", HotWheelLobbies::canRead},
    {"configuration/league_status"},
    {"levels/LV"},
    {"documents/T/*"},
    {"documents/T/$me", isPushToken},
    {"push/I/$me"},
    {"push/I/$me/*", isRemoval},
};
// clang-format on

/// Returns the row that allows the caller to read or write at `path`, and the part of `path` that matches
/// its pattern. Throws a `Refusal` if there is no such row.
std::pair<const Right*, Path> findRight(const Caller& caller, const Path& path, bool isWrite) {
    if (!path.isValid()) throw Refusal("no such path");
    if (caller.uid.empty()) throw Refusal("nobody is signed in");
    for (auto& right : rights) {
        bool isForWriting = right.isAllowed || right.handleWrite;
        if (isForWriting != isWrite) continue;
        size_t matchingPieces = Tree::matches(right.pattern, path, caller.uid); // 0 if the path doesn't match
        if (matchingPieces) return {&right, path.first(matchingPieces)};
    }
    throw Refusal(path.text() + (isWrite ? " may not be written" : " may not be read"));
}

} // namespace

void Rights::checkRead(Change& change, const Caller& caller, const Path& path) {
    constexpr bool IsWrite = false;
    auto [right, matchedPath] = findRight(caller, path, IsWrite);
    if (right->canRead && !right->canRead(change, caller, path))
        throw Refusal(path.text() + " may not be read");
}

void Rights::write(Change& change, const Caller& caller, std::vector<std::pair<Path, Json>> values,
                   bool isLive) {
    constexpr bool IsWrite = true;
    // The rows whose checks must run after all values are written. Each row is in the list once, even if
    // several values belong to it.
    std::vector<std::pair<const Right*, Path>> rows;
    for (auto& [path, value] : values) {
        auto match = findRight(caller, path, IsWrite);
        if (auto handleWrite = match.first->handleWrite) { // processes the value instead of storing it
            if (path != match.second) throw Refusal(match.second.text() + " can only be written as a whole");
            // One invalid value makes the whole request fail. So a player could undo a bad shot by adding an
            // invalid value.
            if (values.size() > 1) throw Refusal(path.text() + " must be the only value of a request");
            Tree::normalize(value, path.size(), change.now);
            handleWrite({change, caller, path, value, isLive});
            continue;
        }
        if (std::ranges::find(rows, match) == rows.end()) rows.push_back(std::move(match));
        change.set(path, std::move(value));
    }
    for (auto& [right, path] : rows)
        if (!right->isAllowed({change, caller, path, change.get(path)}))
            throw Refusal(path.text() + " may not have that value");
    for (auto& [right, path] : rows)
        if (right->afterWrite) right->afterWrite(change, caller);
}
