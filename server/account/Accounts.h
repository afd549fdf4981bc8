#pragma once

#include "server/records/Change.h"
#include "wire/Protocol.h"

/// Accounts, and the logins at providers that lead to them.
namespace Accounts {

/// What a sign-in or a link comes to: the account, or the name of what stands in the way.
struct Outcome {
    std::string uid;
    const char* refused = nullptr;
};

/// The caller's own account if that is a guest's, else a new one. Where many have come from his address
/// today, that begins with just enough to play.
Outcome signInAsGuest(Change& change, const Caller& caller);
/// The account that the login leads to, or a new one that it leads to from now on.
Outcome signIn(Change& change, const Credential& proof);
/// Has the login lead to the caller's account.
Outcome link(Change& change, const Caller& caller, const Credential& proof);

CloudUser userOf(Change& change, const std::string& uid);
/// The moment from which there is that account.
int64_t beginOf(Change& change, const std::string& uid);
/// Where the social network's id for an access token stands. The token itself is not kept.
Path socialTokenPlace(const std::string& token);

inline Path statsOf(const Caller& caller) { return {"default", "Y", caller.uid}; }

/// Purses.
inline constexpr const char *Coins = "c", *Gems = "u";
/// Takes so much out of one; refuses who has less.
void pay(Change& change, const Caller& caller, const char* purse, int64_t amount);

/// Adds days to what ends at the moment that stands there; gives its new end.
int64_t prolong(Change& change, const Path& end, int64_t days);

/// His level, and what he has on the way to the next. Nobody gets that without playing.
std::pair<int, int> experienceOf(Change& change, const std::string& uid);
/// Whether he may do that once more, by `Change::isInPace`. A script has any number of guests, so all who
/// have yet to play share one pace.
bool isInPace(Change& change, const std::string& uid, const std::string& what);

/// Automatic players come where nobody else is. They pay and earn like people.
void makeAutomatic(Change& change, const std::string& uid);
bool isAutomatic(Change& change, const std::string& uid);

/// Once for an account, however often it is claimed.
void grantSignInGems(Change& change, const Caller& caller);

} // namespace Accounts
