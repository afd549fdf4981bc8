#include "server/account/Accounts.h"

#include "platform/Crypto.h"
#include "records/AuthUser.h"
#include "records/CurrentLeagueData.h"
#include "records/UserStats_Node.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "time/Spans.h"

#include <algorithm>

namespace {

Path accountPath(const std::string& uid) { return {"system", "accounts", uid}; }

Path loginPath(const CloudUser::Provider& login) {
    return {"system", "logins", login.providerId + "-" + providerKey(login.userId)};
}

/// Checks a credential, and returns its provider and the user's id there. The id is empty if the credential
/// is invalid.
CloudUser::Provider verifyCredential(Change& change, const Credential& proof) {
    CloudUser::Provider login{proof.providerId};
    if (proof.providerId == AuthUser::SocialNetwork)
        login.userId = change.read<std::string>(Accounts::socialTokenPath(proof.token));
    if (proof.providerId == AuthUser::Apple && change.data.appleIdOf)
        login.userId = change.data.appleIdOf(proof.token, proof.rawNonce);
    return login;
}

/// Creates an account, and returns its user id. If `getsLess` is true, the player starts without gems, and
/// with coins for the cheapest bet only. This is for addresses from which too many guests come.
std::string makeAccount(Change& change, bool getsLess = false) {
    constexpr size_t IdLength = 20;
    auto uid = change.newKey({"system", "accounts"}, IdLength);
    auto start = *change.data.account;
    if (getsLess) {
        for (auto& city : change.data.cities)
            start.coins = std::min<int64_t>(start.coins, findBet(change.data.bets, city.betId)->fee);
        start.gems = 0;
    }
    change.set(accountPath(uid), {{"uid", uid}, {"made", change.now}});
    change.set(Accounts::statsPath({uid}),
               recordJson(UserStats_Node{
                   .multiplayerStats = {.level = 1, .totalCoins = start.coins, .totalGems = start.gems},
                   .version = "1", // the current layout, so the record needs no upgrade
                   .extras = PurchaseableItems{.friendSlots = start.slots},
                   .league = CurrentLeagueData{.tier = 1}}));
    return uid;
}

/// Keys in the record of an address: the number of new guests today, and the time of the last line in the
/// log.
constexpr const char *GuestCountKey = "n", *LastLogKey = "told";

void addLogin(Change& change, const std::string& uid, const CloudUser::Provider& login) {
    auto providers = Accounts::userOf(change, uid).providers;
    providers.push_back(login);
    change.set(accountPath(uid) / "providers", recordJson(providers));
    change.set(loginPath(login), uid);
}

} // namespace

CloudUser Accounts::userOf(Change& change, const std::string& uid) {
    return change.read<CloudUser>(accountPath(uid));
}

int64_t Accounts::creationTime(Change& change, const std::string& uid) {
    return change.read<int64_t>(accountPath(uid) / "made");
}

Path Accounts::socialTokenPath(const std::string& token) {
    return {"system", "socialTokens", sha256Text(token)};
}

Accounts::Outcome Accounts::signInAsGuest(Change& change, const Caller& caller) {
    // An account without a sign-in provider is a guest's account.
    if (!caller.uid.empty() && userOf(change, caller.uid).providers.empty()) return {caller.uid};
    if (caller.address.empty()) return {makeAccount(change)}; // the local machine has no limit for guests
    Path newcomers{"system", "newcomers", sha256Text(caller.address)}; // deleted after a day
    if (!change.deadline(newcomers)) change.setDeadline(newcomers, change.now + Span::Day);
    auto guests = change.add(newcomers / GuestCountKey, 1);
    bool isOverLimit = guests > change.data.account->mostADay;
    if (isOverLimit && change.read<int64_t>(newcomers / LastLogKey) + Span::Hour <= change.now) {
        change.set(newcomers / LastLogKey, change.now);
        change.appendToLog("newcomers", {{"time", change.now}, {"from", caller.address}, {"guests", guests}});
    }
    return {makeAccount(change, isOverLimit)};
}

Accounts::Outcome Accounts::signIn(Change& change, const Credential& proof) {
    auto login = verifyCredential(change, proof);
    if (login.userId.empty()) return {.refusal = Protocol::InvalidCredential};
    auto uid = change.read<std::string>(loginPath(login));
    if (uid.empty()) {
        uid = makeAccount(change);
        addLogin(change, uid, login);
    }
    return {uid};
}

Accounts::Outcome Accounts::link(Change& change, const Caller& caller, const Credential& proof) {
    if (caller.uid.empty()) throw Refusal("nobody is signed in");
    auto login = verifyCredential(change, proof);
    if (login.userId.empty()) return {.refusal = Protocol::InvalidCredential};
    auto owner = change.read<std::string>(loginPath(login));
    if (!owner.empty() && owner != caller.uid) return {.refusal = Protocol::CredentialAlreadyInUse};
    if (!userOf(change, caller.uid).idAt(login.providerId).empty())
        return {.refusal = Protocol::ProviderAlreadyLinked};
    addLogin(change, caller.uid, login);
    return {caller.uid};
}

void Accounts::pay(Change& change, const Caller& caller, const char* balance, int64_t amount) {
    if (change.add(balancesOf(caller) / balance, -amount) < 0) throw Refusal("the player can't pay that");
}

int64_t Accounts::extend(Change& change, const Path& end, int64_t days) {
    auto newEnd = std::max(change.read<int64_t>(end), change.now) + days * Span::Day;
    change.set(end, newEnd);
    return newEnd;
}

std::pair<int, int> Accounts::experienceOf(Change& change, const std::string& uid) {
    auto stats = change.read<MultiplayerStats_Node>(balancesOf({uid}));
    return {stats.level, stats.xp};
}

bool Accounts::takeFromRateLimit(Change& change, const std::string& uid, const std::string& action) {
    constexpr std::pair NewAccount(1, 0); // level 1, without experience
    bool hasPlayed = experienceOf(change, uid) > NewAccount;
    return change.takeFromRateLimit(hasPlayed ? action + " " + uid : action);
}

void Accounts::makeAutomatic(Change& change, const std::string& uid) {
    change.set(accountPath(uid) / "automatic", true);
}

bool Accounts::isAutomatic(Change& change, const std::string& uid) {
    return change.get(accountPath(uid) / "automatic") == true;
}

void Accounts::grantSignInGems(Change& change, const Caller& caller) {
    Path received{"economy", "F", caller.uid};
    if (change.get(received) == "1") return;
    change.add(balancesOf(caller) / Gems, change.data.configured->fbGem);
    change.set(received, "1");
}
