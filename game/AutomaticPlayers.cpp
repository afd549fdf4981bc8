#include "AutomaticPlayers.h"

#include "ServerInGame.h"
#include "match/GameManager.h"
#include "platform/Crypto.h"
#include "platform/PreferenceStore.h"
#include "records/MultiplayerStats_Node.h"
#include "records/PushMessage.h"
#include "records/Room.h"
#include "rules/ConstantsMp.h"
#include "server/account/Accounts.h"
#include "server/account/OwnedAssets.h"
#include "server/competition/Rivals.h"
#include "server/match/Search.h"
#include "server/numbers/AutomaticData.h"
#include "server/numbers/ServerData.h"
#include "server/sessions/Devices.h"
#include "shared/AvatarsList.h"
#include "shared/Portrait.h"
#include "shared/services/Cosmetics.h"
#include "shared/services/Friends.h"
#include "shared/session/PlayerStats.h"

namespace {

/// Returns the skill tier of suitable opponents: as strong as the player, or slightly weaker. The player must
/// win more than half of the matches to gain coins, because a prize is less than two entry fees.
int suitableTier() {
    auto& online = onlineStats();
    // The player's win rate. Adds 3 wins in 6 matches, so that the first few matches don't decide it.
    double won = (online.totalWon + 3.) / (online.totalPlayed + 6.);
    // After hundreds of matches, the win rate hardly changes. A winning streak still leads to stronger
    // opponents.
    int stronger = std::max((won >= 0.6) + (won >= 0.65) + (won >= 0.7), online.streak / 3);
    return std::min(int(AITier::OLD) + stronger, int(AITier::HARD));
}

/// Returns the portrait that other players see.
std::string faceOf(const AutomaticData::Player& one) {
    auto* looks = find<Cosmetics>();
    for (int id : one.wears)
        if (auto face = looks ? looks->avatar(std::to_string(id)) : ""; !face.empty()) return face;
    return AvatarsList::getImage(one.avatar);
}

/// Gives an automatic player the statistics of a simulated competitor (`Rival`), as if it had played many
/// matches.
void playElsewhere(Change& change, const std::string& uid, const AutomaticData::Player& who) {
    auto& all = change.data.automatic->players;
    auto place = std::ranges::find(all, who.name, &AutomaticData::Player::name) - all.begin();
    auto done = Rival::inGroup(change.data, 0, who.tier, int(place)).card(change.now).stats;
    auto own = Accounts::statsOf({uid});
    if (done.multiplayerStats.totalPlayed <= change.read<int>(own / "m" / "p")) return;
    change.set(own / "m", recordJson(done.multiplayerStats));
    change.set(own / "s", recordJson(done.soloStats));
    change.set(own / "c", recordJson(done.challengeStats));
}

/// Returns the secret with which an automatic player signs in.
std::string secretOf(const std::string& common, const std::string& name) { return sha256Text(common + name); }

/// Returns whether a player is waiting for this automatic player in a private room.
bool isChallenged(Change& change, const std::string& uid) {
    for (auto& [id, message] : change.read<TextMap<PushMessage>>({"push", "I", uid})) {
        if (!message.isChallenge()) continue;
        auto* kind = Room::nodeOf(message.privateRoomType());
        auto room = change.read<Room>({"lobby", kind, message.roomId.substr(0, 8)});
        if (auto* until = room.invited.find(uid); until && *until > change.now) return true;
    }
    return false;
}

/// Shows an automatic player as online although it isn't running, if it has enough coins for a match. It is
/// started when it is challenged.
void showPresence(Change& change, const std::string& uid) {
    Path place{"presence", "P", uid};
    auto coins = change.read<int64_t>(Accounts::statsOf({uid}) / "m" / Accounts::Coins);
    bool wouldCome = std::ranges::any_of(change.data.bets, [&](auto& bet) { return bet.fee <= coins; });
    int state = wouldCome ? ConstantsMp::PRESENCE_AT_HOME : 0;
    if (change.get(place) != state) change.set(place, state);
}

} // namespace

/// The server's answer to `lookAround`. It is complete once `isThere` is true.
struct AutomaticPlayers::Look {
    std::vector<Search::IncompleteMatch> lonely;
    Roster roster;
    Bets bets;
    std::vector<std::string> challenged; ///< names of challenged automatic players that aren't running
    bool isThere = false;
};

struct AutomaticPlayers::Guest {
    Guest(const App::Options& options, const AutomaticPlayer::Character& character,
          const AutomaticPlayer::Wish& wish, std::weak_ptr<Server> server)
        : player(options, character, wish, [server](App& app) { app.make<LocalConnector>(server); }) {}

    AutomaticPlayer player;
    bool isAnnounced = false;
};

AutomaticPlayers::AutomaticPlayers() = default;
AutomaticPlayers::~AutomaticPlayers() = default;

// --- Starting automatic players

void AutomaticPlayers::started() {
    secret = app().preferences().getText("automaticSecret");
    if (secret.empty()) app().preferences().setSecret("automaticSecret", secret = newSecret());
    lookAround();
}

/// Asks the server which players wait alone, and which automatic players are challenged. `frame` handles the
/// answer.
void AutomaticPlayers::lookAround() {
    auto* connector = find<LocalConnector>();
    auto server = connector ? connector->server() : nullptr;
    if (!server) return;
    look = std::make_shared<Look>();
    std::vector<std::string> here;
    for (auto& guest : guests) here.push_back(guest.player.character.name);
    server->later([look = look, here, secret = secret, devices = devices](Change& change) {
        std::vector<std::string> challenged;
        for (auto& one : change.data.automatic->players) {
            auto& name = (*devices)[one.name];
            if (name.empty()) name = sha256Text(secretOf(secret, one.name));
            Path device{"system", "devices", name};
            auto uid = Devices::callerOf(change, device).uid;
            if (uid.empty() || std::ranges::count(here, one.name)) continue;
            Devices::endSession(change, device); // its game no longer runs
            if (isChallenged(change, uid)) challenged.push_back(one.name);
            showPresence(change, uid);
        }
        *look = {Search::incompleteMatches(change), *change.data.automatic, change.data.bets, challenged,
                 true};
    });
}

void AutomaticPlayers::frame() {
    if (look && look->isThere) {
        auto seen = std::exchange(look, nullptr);
        if (!std::exchange(hasCalledBack, true)) callBack(seen->roster);
        for (auto& one : seen->roster.players)
            if (std::ranges::count(seen->challenged, one.name) && !isHere(one.name))
                admit(one, {.seats = 0}, 0);
        for (auto& [kind, seconds, missing] : seen->lonely)
            if (seconds >= patience && missing > expected(kind))
                invite(*seen, kind, missing - expected(kind));
        later("lookAround", 0.5, [this] { lookAround(); });
    }
    bool isAtTable = find<GameManager>() != nullptr;
    for (auto& guest : guests) {
        guest.player.isSeen = isAtTable;
        guest.player.tick(app().frameTime(), app().utc());
    }
    if (std::erase_if(guests, [](auto& guest) { return guest.player.isDone(); })) rememberGuests();
}

int AutomaticPlayers::expected(const MatchKind& kind) const {
    return int(std::ranges::count_if(guests, [&](auto& guest) {
        auto& wish = guest.player.wish;
        return !guest.player.isAtBoard() && wish.seats == kind.seats && wish.variant == kind.variant &&
               wish.bet == kind.bet && wish.gold == kind.gold;
    }));
}

void AutomaticPlayers::invite(const Look& seen, const MatchKind& kind, int count) {
    auto suitable = seen.roster.players;
    // Keep only automatic players of a suitable strength that aren't running yet. An opponent must not have
    // the same portrait as the human player.
    std::erase_if(suitable, [&, own = ownPortrait().avatar](auto& one) {
        return one.tier != suitableTier() || isHere(one.name) || faceOf(one) == own;
    });
    // Excludes the most recent opponents, as long as half of the candidates remain. Otherwise, the player
    // would often meet the same opponent again.
    auto& met = find<FriendLists>()->list(FriendList::Recent);
    size_t enough = std::max(size_t(count), suitable.size() / 2);
    for (auto one = met.end(); one != met.begin() && suitable.size() > enough;)
        std::erase_if(suitable, [&, name = (--one)->second.name](auto& other) { return other.name == name; });
    for (; count > 0 && !suitable.empty(); --count) {
        auto chosen = suitable.begin() + app().random().range(0, int(suitable.size()));
        auto* bet = findBet(seen.bets, kind.bet);
        admit(*chosen, {kind.seats, kind.variant, kind.bet, kind.gold}, bet ? bet->fee : 0);
        suitable.erase(chosen);
    }
    patience = app().random().between(seen.roster.leastWait, seen.roster.mostWait);
}

void AutomaticPlayers::admit(const Roster::Player& who, const AutomaticPlayer::Wish& wish, int64_t fee) {
    auto server = find<LocalConnector>()->server();
    auto& guest = guests.emplace_back(App::Options{.assets = app().options().assets,
                                                   .seed = app().random().next(),
                                                   .utc = app().utc(),
                                                   .log = [](auto) {}},
                                      AutomaticPlayer::Character{secretOf(secret, who.name), who.name,
                                                                 who.country, who.avatar, AITier(who.tier)},
                                      wish, server);
    auto welcome = std::make_shared<bool>();
    guest.player.mayLook = [&guest, welcome, fee, who, server = std::weak_ptr(server)] {
        auto there = server.lock();
        if (there && !std::exchange(guest.isAnnounced, true))
            there->later([uid = guest.player.uid(), welcome, fee, who](Change& change) {
                Accounts::makeAutomatic(change, uid);
                for (int id : who.wears) {
                    OwnedAssets::grant(change, uid, id);
                    OwnedAssets::wear(change, uid, id);
                }
                playElsewhere(change, uid, who);
                // Gives the automatic player more coins if it is short of them, so that it can go on playing.
                auto coins = Accounts::statsOf({uid}) / "m" / "c";
                if (change.read<int64_t>(coins) < 2 * fee) change.set(coins, 20 * fee);
                *welcome = true;
            });
        return *welcome;
    };
    rememberGuests();
}

// --- Matches that continue after a restart of the game

void AutomaticPlayers::callBack(const Roster& roster) {
    auto names = "," + app().preferences().getText("automaticGuests");
    for (auto& one : roster.players)
        if (names.find("," + one.name + ",") != names.npos) admit(one, {.seats = 0}, 0);
}

void AutomaticPlayers::rememberGuests() {
    std::string names;
    for (auto& guest : guests) names += guest.player.character.name + ",";
    app().preferences().setText("automaticGuests", names);
}

bool AutomaticPlayers::isHere(const std::string& name) const {
    return std::ranges::any_of(guests, [&](auto& guest) { return guest.player.character.name == name; });
}

void AutomaticPlayers::paused(bool on) {
    for (auto& guest : guests) guest.player.app.pause(on);
}
