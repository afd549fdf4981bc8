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

/// For an automatic player that is challenged, or continues a match. It doesn't search for a match itself.
constexpr AutomaticPlayer::WantedMatch NoSearch{.seats = 0};
constexpr int64_t NoFee = 0;

/// Returns the skill tier of suitable opponents: as strong as the player, or slightly weaker. The player must
/// win more than half of the matches to gain coins, because a prize is less than two entry fees.
int suitableTier() {
    auto& online = onlineStats();
    // The player's win rate. Adds 3 wins in 6 matches, so that the first few matches don't decide it.
    double winRate = (online.totalWon + 3.) / (online.totalPlayed + 6.);
    // After hundreds of matches, the win rate hardly changes. A winning streak still leads to stronger
    // opponents.
    int tiersForWinRate = (winRate >= 0.6) + (winRate >= 0.65) + (winRate >= 0.7);
    int extraTiers = std::max(tiersForWinRate, online.streak / 3);
    return std::min(int(AITier::OLD) + extraTiers, int(AITier::HARD)); // `OLD` is the weakest tier
}

/// Returns the portrait that other players see.
std::string portraitOf(const AutomaticData::Player& player) {
    auto* cosmetics = find<Cosmetics>();
    for (int id : player.equippedAssets)
        if (auto portrait = cosmetics ? cosmetics->avatar(std::to_string(id)) : ""; !portrait.empty())
            return portrait;
    return AvatarsList::getImage(player.avatar);
}

/// Gives an automatic player the statistics of a simulated competitor (`Rival`), as if it had played many
/// matches.
void setRivalStats(Change& change, const std::string& uid, const AutomaticData::Player& profile) {
    auto& players = change.data.automatic->players;
    constexpr int AnyWeek = 0; // a fixed week, so that the player always gets the same competitor
    auto index = std::ranges::find(players, profile.name, &AutomaticData::Player::name) - players.begin();
    auto rival = Rival::inGroup(change.data, AnyWeek, profile.tier, int(index));
    auto rivalStats = rival.profile(change.now).stats;
    // Stored keys: "m" for online matches, "s" for offline matches, "c" for the campaign. "p" is the number
    // of matches.
    auto statsPath = Accounts::statsPath({uid});
    int playedMatches = change.read<int>(statsPath / "m" / "p");
    // The statistics must never go back to an earlier state.
    if (rivalStats.multiplayerStats.totalPlayed <= playedMatches) return;
    change.set(statsPath / "m", recordJson(rivalStats.multiplayerStats));
    change.set(statsPath / "s", recordJson(rivalStats.soloStats));
    change.set(statsPath / "c", recordJson(rivalStats.challengeStats));
}

/// Returns the secret with which an automatic player signs in.
std::string secretOf(const std::string& common, const std::string& name) { return sha256Text(common + name); }

/// Returns whether a player is waiting for this automatic player in a private room.
bool isChallenged(Change& change, const std::string& uid) {
    Path messagesPath{"push", "I", uid}; // challenges and other messages from players
    for (auto& [id, message] : change.read<TextMap<PushMessage>>(messagesPath)) {
        if (!message.isChallenge()) continue;
        auto* roomKind = Room::nodeOf(message.privateRoomType()); // the stored key for this kind of room
        auto roomCode = message.roomId.substr(0, 8);              // without the team's letter
        auto room = change.read<Room>({"lobby", roomKind, roomCode});
        if (auto* expiresAt = room.invited.find(uid); expiresAt && *expiresAt > change.now) return true;
    }
    return false;
}

/// Shows an automatic player as online although it isn't running, if it has enough coins for a match. It is
/// started when it is challenged.
void updatePresence(Change& change, const std::string& uid) {
    Path path{"presence", "P", uid}; // the online status that friends see
    auto coins = change.read<int64_t>(Accounts::statsPath({uid}) / "m" / Accounts::Coins);
    bool canPayBet = std::ranges::any_of(change.data.bets, [&](auto& bet) { return bet.fee <= coins; });
    constexpr int Offline = 0;
    int state = canPayBet ? ConstantsMp::PRESENCE_AT_HOME : Offline;
    if (change.get(path) != state) change.set(path, state);
}

} // namespace

/// The server's answer to `requestLobbyState`. It is complete once `isComplete` is true.
struct AutomaticPlayers::LobbyState {
    std::vector<Search::IncompleteMatch> incompleteMatches;
    Roster roster;
    Bets bets;
    std::vector<std::string> challenged; ///< names of challenged automatic players that aren't running
    bool isComplete = false;
};

struct AutomaticPlayers::Guest {
    Guest(const App::Options& options, const AutomaticPlayer::Character& character,
          const AutomaticPlayer::WantedMatch& wantedMatch, std::weak_ptr<Server> server)
        : player(options, character, wantedMatch, [server](App& app) { app.make<LocalConnector>(server); }) {}

    AutomaticPlayer player;
    bool hasRequestedSetup = false;
};

AutomaticPlayers::AutomaticPlayers() = default;
AutomaticPlayers::~AutomaticPlayers() = default;

// --- Starting automatic players

void AutomaticPlayers::started() {
    secret = app().preferences().getText("automaticSecret");
    if (secret.empty()) app().preferences().setSecret("automaticSecret", secret = newSecret());
    requestLobbyState();
}

/// Asks the server which players wait alone, and which automatic players are challenged. `frame` handles the
/// answer.
void AutomaticPlayers::requestLobbyState() {
    auto* connector = find<LocalConnector>();
    auto server = connector ? connector->server() : nullptr;
    if (!server) return;
    pendingLobby = std::make_shared<LobbyState>();
    std::vector<std::string> runningNames;
    for (auto& guest : guests) runningNames.push_back(guest.player.character.name);
    // The server runs this function in one of its next steps.
    server->later([lobby = pendingLobby, runningNames, secret = secret, devices = deviceIds](Change& change) {
        std::vector<std::string> challenged;
        for (auto& player : change.data.automatic->players) {
            // The server knows each automatic player by a device id, which is the hash of its secret.
            auto& deviceId = (*devices)[player.name];
            if (deviceId.empty()) deviceId = sha256Text(secretOf(secret, player.name));
            Path device{"system", "devices", deviceId};
            auto uid = Devices::callerOf(change, device).uid;
            bool hasAccount = !uid.empty();
            if (!hasAccount || std::ranges::count(runningNames, player.name)) continue;
            Devices::endSession(change, device); // its game no longer runs
            if (isChallenged(change, uid)) challenged.push_back(player.name);
            updatePresence(change, uid); // shows the automatic player as online, so that it can be challenged
        }
        *lobby = {.incompleteMatches = Search::incompleteMatches(change),
                  .roster = *change.data.automatic,
                  .bets = change.data.bets,
                  .challenged = challenged,
                  .isComplete = true};
    });
}

void AutomaticPlayers::frame() {
    if (pendingLobby && pendingLobby->isComplete) {
        auto lobby = std::exchange(pendingLobby, nullptr);
        if (!hasResumedMatches) resumeMatches(lobby->roster);
        hasResumedMatches = true;
        for (auto& player : lobby->roster.players)
            if (std::ranges::count(lobby->challenged, player.name) && !isRunning(player.name))
                startPlayer(player, NoSearch, NoFee); // to answer the challenge
        for (auto& [kind, waitedSeconds, missingPlayers] : lobby->incompleteMatches)
            if (waitedSeconds >= joinDelay && missingPlayers > joiningCount(kind))
                invite(*lobby, kind, missingPlayers - joiningCount(kind));
        later("lookAround", 0.5, [this] { requestLobbyState(); });
    }
    // Each automatic player is a complete game client, and needs a step in every frame.
    bool isInMatch = find<GameManager>() != nullptr;
    for (auto& guest : guests) {
        guest.player.isHumanPresent = isInMatch; // if false, the guest may leave the result screen early
        guest.player.tick(app().frameTime(), app().utc());
    }
    auto removedCount = std::erase_if(guests, [](auto& guest) { return guest.player.isDone(); });
    if (removedCount > 0) rememberGuests();
}

int AutomaticPlayers::joiningCount(const MatchKind& kind) const {
    return int(std::ranges::count_if(guests, [&](auto& guest) {
        auto& wantedMatch = guest.player.wantedMatch;
        return !guest.player.isAtBoard() && wantedMatch.seats == kind.seats &&
               wantedMatch.variant == kind.variant && wantedMatch.bet == kind.betId &&
               wantedMatch.gold == kind.isGold;
    }));
}

/// Starts `count` automatic players that search for this kind of match, and so join the waiting player.
void AutomaticPlayers::invite(const LobbyState& lobby, const MatchKind& kind, int count) {
    auto candidates = lobby.roster.players;
    // Keep only automatic players of a suitable strength that aren't running yet. An opponent must not have
    // the same portrait as the human player.
    std::erase_if(candidates, [&, ownAvatar = ownPortrait().avatar](auto& candidate) {
        return candidate.tier != suitableTier() || isRunning(candidate.name) ||
               portraitOf(candidate) == ownAvatar;
    });
    // Excludes the most recent opponents, as long as half of the candidates remain. Otherwise, the player
    // would often meet the same opponent again.
    auto& recentOpponents = find<FriendLists>()->list(FriendList::Recent);
    size_t minimumCount = std::max(size_t(count), candidates.size() / 2);
    for (auto opponent = recentOpponents.end();
         opponent != recentOpponents.begin() && candidates.size() > minimumCount;) {
        --opponent; // the newest is the last one
        auto name = opponent->second.name;
        std::erase_if(candidates, [&](auto& candidate) { return candidate.name == name; });
    }
    for (; count > 0 && !candidates.empty(); --count) {
        auto chosen = candidates.begin() + app().random().range(0, int(candidates.size()));
        auto* bet = findBet(lobby.bets, kind.betId);
        startPlayer(*chosen, {kind.seats, kind.variant, kind.betId, kind.isGold}, bet ? bet->fee : 0);
        candidates.erase(chosen);
    }
    joinDelay = app().random().between(lobby.roster.leastWait, lobby.roster.mostWait);
}

void AutomaticPlayers::startPlayer(const Roster::Player& profile,
                                   const AutomaticPlayer::WantedMatch& wantedMatch, int64_t fee) {
    auto server = find<LocalConnector>()->server();
    auto& guest =
        guests.emplace_back(App::Options{.assets = app().options().assets,
                                         .seed = app().random().next(),
                                         .utc = app().utc(),
                                         .log = [](auto) {}},
                            AutomaticPlayer::Character{secretOf(secret, profile.name), profile.name,
                                                       profile.country, profile.avatar, AITier(profile.tier)},
                            wantedMatch, server);
    // The player may search for a match when the server has prepared its account. `maySearch` is called
    // repeatedly: the first call asks the server to prepare the account, and later calls only return whether
    // the account is ready.
    auto isReady = std::make_shared<bool>(false);
    guest.player.maySearch = [&guest, isReady, fee, profile, server = std::weak_ptr(server)] {
        auto liveServer = server.lock();
        if (liveServer && !guest.hasRequestedSetup) {
            guest.hasRequestedSetup = true;
            liveServer->later([uid = guest.player.uid(), isReady, fee, profile](Change& change) {
                Accounts::makeAutomatic(change, uid);
                for (int id : profile.equippedAssets) {
                    OwnedAssets::grant(change, uid, id);
                    OwnedAssets::equip(change, uid, id);
                }
                setRivalStats(change, uid, profile);
                // Gives the automatic player more coins if it is short of them, so that it can go on playing.
                auto coins = Accounts::statsPath({uid}) / "m" / Accounts::Coins;
                if (change.read<int64_t>(coins) < 2 * fee) change.set(coins, 20 * fee);
                *isReady = true;
            });
        }
        return *isReady;
    };
    rememberGuests();
}

// --- Matches that continue after a restart of the game

/// Starts the automatic players again that were running when the game was closed. They rejoin their matches.
void AutomaticPlayers::resumeMatches(const Roster& roster) {
    // `rememberGuests` has stored a comma after each name. With one more, each name has a comma on both
    // sides.
    auto names = "," + app().preferences().getText("automaticGuests");
    for (auto& player : roster.players) {
        bool wasRunning = names.find("," + player.name + ",") != names.npos;
        if (wasRunning) startPlayer(player, NoSearch, NoFee);
    }
}

void AutomaticPlayers::rememberGuests() {
    std::string names;
    for (auto& guest : guests) names += guest.player.character.name + ",";
    app().preferences().setText("automaticGuests", names);
}

bool AutomaticPlayers::isRunning(const std::string& name) const {
    return std::ranges::any_of(guests, [&](auto& guest) { return guest.player.character.name == name; });
}

void AutomaticPlayers::paused(bool on) {
    for (auto& guest : guests) guest.player.app.pause(on);
}
