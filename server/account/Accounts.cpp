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

Path accountOf(const std::string& uid) { return {"system", "accounts", uid}; }

Path loginOf(const CloudUser::Provider& login) {
    return {"system", "logins", login.providerId + "-" + providerKey(login.userId)};
}

/// Checks a credential, and returns its provider and the user's id there. The id is empty if the credential
/// is invalid.
CloudUser::Provider loginProvedBy(Change& change, const Credential& proof) {
    CloudUser::Provider login{proof.providerId};
    if (proof.providerId == AuthUser::SocialNetwork)
        login.userId = change.read<std::string>(Accounts::socialTokenPlace(proof.token));
    if (proof.providerId == AuthUser::Apple && change.data.appleIdOf)
        login.userId = change.data.appleIdOf(proof.token, proof.rawNonce);
    return login;
}

std::string makeAccount(Change& change, bool isOneOfMany = false) {
    auto uid = change.freeKey({"system", "accounts"}, 20);
    auto start = *change.data.account;
    if (isOneOfMany) {
        for (auto& city : change.data.cities)
            start.coins = std::min<int64_t>(start.coins, findBet(change.data.bets, city.bet)->fee);
        start.gems = 0;
    }
    change.set(accountOf(uid), {{"uid", uid}, {"made", change.now}});
    change.set(Accounts::statsOf({uid}),
               recordJson(UserStats_Node{
                   .multiplayerStats = {.level = 1, .totalCoins = start.coins, .totalGems = start.gems},
                   .version = "1",
                   .extras = PurchaseableItems{.friendSlots = start.slots},
                   .league = CurrentLeagueData{.tier = 1}}));
    return uid;
}

void addLogin(Change& change, const std::string& uid, const CloudUser::Provider& login) {
    auto providers = Accounts::userOf(change, uid).providers;
    providers.push_back(login);
    change.set(accountOf(uid) / "providers", recordJson(providers));
    change.set(loginOf(login), uid);
}

} // namespace

CloudUser Accounts::userOf(Change& change, const std::string& uid) {
    return change.read<CloudUser>(accountOf(uid));
}

int64_t Accounts::beginOf(Change& change, const std::string& uid) {
    return change.read<int64_t>(accountOf(uid) / "made");
}

Path Accounts::socialTokenPlace(const std::string& token) {
    return {"system", "socialTokens", sha256Text(token)};
}

Accounts::Outcome Accounts::signInAsGuest(Change& change, const Caller& caller) {
    if (!caller.uid.empty() && userOf(change, caller.uid).providers.empty()) return {caller.uid};
    if (caller.address.empty()) return {makeAccount(change)};
    Path made{"system", "newcomers", sha256Text(caller.address)}; // deleted after a day
    if (!change.due(made)) change.setDue(made, change.now + Span::Day);
    auto guests = change.add(made / "n", 1);
    bool isOneOfMany = guests > change.data.account->mostADay;
    if (isOneOfMany && change.read<int64_t>(made / "told") + Span::Hour <= change.now) {
        change.set(made / "told", change.now);
        change.appendToLog("newcomers", {{"time", change.now}, {"from", caller.address}, {"guests", guests}});
    }
    return {makeAccount(change, isOneOfMany)};
}

Accounts::Outcome Accounts::signIn(Change& change, const Credential& proof) {
    auto login = loginProvedBy(change, proof);
    if (login.userId.empty()) return {.refused = Protocol::InvalidCredential};
    auto uid = change.read<std::string>(loginOf(login));
    if (uid.empty()) addLogin(change, uid = makeAccount(change), login);
    return {uid};
}

Accounts::Outcome Accounts::link(Change& change, const Caller& caller, const Credential& proof) {
    if (caller.uid.empty()) throw Refusal("nobody is signed in");
    auto login = loginProvedBy(change, proof);
    if (login.userId.empty()) return {.refused = Protocol::InvalidCredential};
    auto owner = change.read<std::string>(loginOf(login));
    if (!owner.empty() && owner != caller.uid) return {.refused = Protocol::CredentialAlreadyInUse};
    if (!userOf(change, caller.uid).idAt(login.providerId).empty())
        return {.refused = Protocol::ProviderAlreadyLinked};
    addLogin(change, caller.uid, login);
    return {caller.uid};
}

void Accounts::pay(Change& change, const Caller& caller, const char* purse, int64_t amount) {
    if (change.add(statsOf(caller) / "m" / purse, -amount) < 0) throw Refusal("the player can't pay that");
}

int64_t Accounts::prolong(Change& change, const Path& end, int64_t days) {
    auto until = std::max(change.read<int64_t>(end), change.now) + days * Span::Day;
    change.set(end, until);
    return until;
}

std::pair<int, int> Accounts::experienceOf(Change& change, const std::string& uid) {
    auto stats = change.read<MultiplayerStats_Node>(statsOf({uid}) / "m");
    return {stats.level, stats.xp};
}

bool Accounts::takeFromRateLimit(Change& change, const std::string& uid, const std::string& what) {
    bool hasPlayed = experienceOf(change, uid) > std::pair(1, 0);
    return change.takeFromRateLimit(hasPlayed ? what + " " + uid : what);
}

void Accounts::makeAutomatic(Change& change, const std::string& uid) {
    change.set(accountOf(uid) / "automatic", true);
}

bool Accounts::isAutomatic(Change& change, const std::string& uid) {
    return change.get(accountOf(uid) / "automatic") == true;
}

void Accounts::grantSignInGems(Change& change, const Caller& caller) {
    Path received{"economy", "F", caller.uid};
    if (change.get(received) == "1") return;
    change.add(statsOf(caller) / "m" / "u", change.data.configured->fbGem);
    change.set(received, "1");
}
