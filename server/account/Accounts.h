#pragma once

#include "server/records/Change.h"
#include "wire/Protocol.h"

/// Accounts, and their logins at other providers, such as Apple.
namespace Accounts {

/// The result of a sign-in or of linking a login: the account, or the reason for the refusal.
struct Outcome {
    std::string uid;
    const char* refusal = nullptr;
};

/// Returns the caller's account if they are already signed in as a guest. Otherwise creates a new account. If
/// too many guests come from one address in a day, new guests there start with fewer coins.
Outcome signInAsGuest(Change& change, const Caller& caller);
/// Returns the account that the login belongs to. Creates an account if there is none yet.
Outcome signIn(Change& change, const Credential& proof);
/// Adds the login to the caller's account.
Outcome link(Change& change, const Caller& caller, const Credential& proof);

CloudUser userOf(Change& change, const std::string& uid);
/// Returns the time at which the account was created.
int64_t creationTime(Change& change, const std::string& uid);
/// Returns the path that stores the social network's user id for an access token. The path contains only a
/// hash of the token.
Path socialTokenPath(const std::string& token);

inline Path statsPath(const Caller& caller) { return {"default", "Y", caller.uid}; }
/// Returns the path of the player's balances, whose keys are `Coins` and `Gems`. The same record has the
/// player's level, and the statistics of online matches.
inline Path balancesOf(const Caller& caller) { return statsPath(caller) / "m"; }
inline constexpr const char *Coins = "c", *Gems = "u";
/// Returns the path of the sizes and limits of the player's lists of friends and recent players, a
/// `SocialBuddies`.
inline Path friendSlotsOf(const Caller& caller) { return statsPath(caller) / "P" / "sf"; }
/// Counts the changes of what the player owns besides the balances, such as items and chests. The player's
/// devices listen to this number, and then request the data again.
inline void countChange(Change& change, const Caller& caller) {
    change.add(statsPath(caller) / "P" / "ic", 1);
}
/// Subtracts an amount from a balance. Throws a `Refusal` if the player has less.
void pay(Change& change, const Caller& caller, const char* balance, int64_t amount);

/// Extends a purchase, such as the booster, by some days. `end` is the path of its end time. Returns the new
/// end time.
int64_t extend(Change& change, const Path& end, int64_t days);

/// Returns the player's level, and the experience points towards the next level. Players gain both only by
/// playing.
std::pair<int, int> experienceOf(Change& change, const std::string& uid);
/// Applies the rate limit of `Change::takeFromRateLimit` to a player's action. Returns false if the limit is
/// exceeded. All players who haven't played yet share one limit, because a script can create any number of
/// guests.
bool takeFromRateLimit(Change& change, const std::string& uid, const std::string& action);

/// Marks a player as automatic. Automatic players join matches if no people are available. They pay fees and
/// win prizes like people.
void makeAutomatic(Change& change, const std::string& uid);
bool isAutomatic(Change& change, const std::string& uid);

/// Gives the player the gems for signing in with another provider, such as Apple. Each account gets them only
/// once.
void grantSignInGems(Change& change, const Caller& caller);

} // namespace Accounts
