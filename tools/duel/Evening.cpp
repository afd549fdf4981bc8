#include "backend/hub/Addresses.h"
#include "backend/links/DeepLinks.h"
#include "duel/EveningPlayer.h"
#include "duel/Evenings.h"
#include "platform/Device.h"
#include "platform/PreferenceStore.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"
#include "records/WinnerNode.h"
#include "server/Server.h"
#include "server/match/Match.h"
#include "server/rewards/Rewards.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Friends.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/PlayerStats.h"
#include "shell/toasts/ToastManager.h"
#include "social/requests/BuddyRequestPopup.h"
#include "time/Spans.h"

#include <cmath>
#include <filesystem>
#include <list>
#include <map>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {

/// A refusal or a text that looks like a broken rule but isn't.
struct Exception {
    std::string_view what;  ///< a part of the text
    std::string_view state; ///< of the player's match or devices; see `checkRefusal`
    const char* reason;
};
constexpr Exception Exceptions[] = {
    // Refusals of the server
    {"it isn't this player's shot", "the match is over", "the opponent left during the aim"},
    {"it isn't this player's shot", "a turn has timed out", "the player was away until the turn ended"},
    {"it isn't this player's shot", "on two devices",
     "both devices show the match, and the other one has shot"},
    {"may not be read", "the match was deleted", "the game has slept, or has shown the result until now"},
    {"no such emoji", "the match is over", "the result stays open after the match was deleted"},
    {"the match isn't waiting for this player", "",
     "all have joined, or another player has left or hasn't joined in time"},
    {"connection ended: this device has connected anew", "", "the game was killed, and has started again"},
    {"the player is in another room, search or match", "on two devices",
     "a lobby joins its room again after a reconnection, but the player has gone elsewhere"},
    {"the player is in a running match", "",
     "the match began when the player left the search; the game opens it"},
    {"vc/v/a may not have that value", "", "the other player has called meanwhile; the game calls again"},
    {"invalid number of rings", "on two devices", "both devices have called the other player"},
    {"refused: ", "the account has just changed", "the game has sent requests for the previous account"},
    {"the player can't pay the fee", "after bad reception", "the player has also bought something meanwhile"},
    {"the shooter has shot in time", "", "another device hasn't received the shot yet"},
    // Texts that may differ after a restart
    {"icons.OneTimeSaleIcon.", "", "two offers take turns"},
    {"icons.LockedDealsIcon.", "", "two offers take turns"},
    {"topBar.coins", "", "a bet on the hot wheel is paid at any time"},
    {"icons.leagueBtn.note", "", "the others in the league win matches, too"},
    {"contentHolder.Friends.", "", "the data of friends is loaded once for each connection"},
    {"AssetStoreUI.list.", "", "the equipped items come first when the page is opened again"},
    {"ChestsTab.callout", "", "is shown until the page of the chests has been open"},
};

bool isExpected(const std::string& what) {
    return std::ranges::any_of(Exceptions, [&](auto& one) {
        return what.find(one.what) != what.npos && what.find(one.state) != what.npos;
    });
}

/// Bad luck of a player, which lasts for a while.
struct Trouble {
    const char* name;
    const char* line = "up"; ///< the state of the network, see the command `line` of `Driver`
    bool hasNewAddress = false, isKilled = false, isAsleep = false, opensLink = false;
};
constexpr Trouble Troubles[] = {
    {.name = "has no network", .line = "down"},
    {.name = "has no reception", .line = "stall"},
    {.name = "has a slow connection", .line = "slow 0.3"},
    {.name = "has a very slow connection", .line = "slow 2"},
    {.name = "puts the phone away", .isAsleep = true},
    {.name = "gets a call, and then has another network", .hasNewAddress = true, .isAsleep = true},
    {.name = "loses the game, and starts it later", .isKilled = true, .isAsleep = true},
    {.name = "starts the game with an invite link", .isKilled = true, .opensLink = true},
};

/// A player's data on the server.
struct Account {
    int64_t coins = INT64_MAX;     ///< so that the first balance isn't a gain
    Json claims;                   ///< the latest claims of rewards, even if their source isn't used up
    std::vector<Json> usedSources; ///< the records that say which rewards were already paid

    std::string room;    ///< path of the private room in which the player is, or empty
    std::string matchId; ///< of the last online match, or empty
    int matchState = Match::Unknown, turn = 0;
    int64_t prize = 0;          ///< the most coins that the player can get for the match
    bool hasMissedTurn = false; ///< true if the time of any player has run out
    bool hasLeft = false;       ///< true if the match goes on without this player
    double turnSince = 0;       ///< when the turn or the state of the match has changed

    bool isInMatch() const { return matchState == Match::Running && !hasLeft; }
    bool isMatchOpen() const { return isInMatch() || matchState == Match::Waiting; }
    std::string turnOfMatch() const {
        return "match " + matchId + ", state " + std::to_string(matchState) + ", turn " +
               std::to_string(turn);
    }
};

struct Player : EveningPlayer {
    using EveningPlayer::EveningPlayer;

    bool isInHand = true; ///< a person with two devices uses only one at a time
    double nextAct = 0;
    double luckEnd = 0;   ///< when the trouble ends, or the next begins
    double calmSince = 0; ///< when the last trouble ended; infinite during trouble
    double awaySince = 0; ///< since when the player needn't be at the board of a match
    int failures = 0;     ///< exceptions in the app that are already reported
    std::string knownUid; ///< account of the device after the last step
    double signedInSince = 0;

    /// Claims that the server hasn't answered yet: the names of its functions, by the ids of the claims.
    std::map<std::string, std::string> claims;
    uintmax_t fileSize = 0; ///< of the preferences from which the claims were last read

    std::string expectedRoom; ///< path of the room to which the player has accepted an invitation
    double expectedSince = 0;

    /// Takes the device in hand, or puts it on the table. Must be called again after each start of the game.
    void hold(bool on) {
        isInHand = on;
        driver().run(on ? "auto MEDIUM" : "auto off");
    }
};

class Evening {
public:
    Evening(uint64_t seed, const std::string& folder, bool printsStory)
        : seed(seed), printsStory(printsStory), random(seed),
          games({.game = {.data = folder,
                          .assets = "assets",
                          .seed = seed * 1000,
                          .utc = FirstEvening,
                          .log = [this](auto line) { log(line); }},
                 .serverData = "server/data",
                 .storesServerRecords = false,
                 .hasAutomaticPlayers = chance(0.5),
                 .hasVoice = true,
                 .prepare = [this](App& app) {
                     App::Enter in(app);
                     app.make<Phone>(*this);
                     Prefs::canShowTutorial = false;
                     Prefs::canShowTutorial2 = false;
                 }}) {}

    int play() {
        gather();
        constexpr int Rounds = 3;
        for (int round = 0; round < Rounds; ++round) {
            run(random.between(60, 900));
            settle();
            if (chance(0.3)) sleepLong();
            checkHome();
        }
        return brokenRules;
    }

private:
    static constexpr double FrameSeconds = 1. / 30, StepSeconds = 0.1;
    static constexpr double SlowestRequest = 5; ///< longest time until a sent request arrives, in seconds
    static constexpr int64_t FirstEvening = 1767290400000; // 1 January 2026, 18:00 UTC

    /// Implements the functions that the game uses of a phone, such as sharing a link.
    struct Phone : Object, DeviceActions {
        explicit Phone(Evening& evening) : evening(evening) { provide<DeviceActions>(*this); }
        void openLink(const std::string&) override {}
        void share(const SharedContent& content) override {
            // Links to the game itself have no id after the "/".
            if (auto link = content.text.find(addresses().dynamicLinkUrl + "/"); link != std::string::npos) {
                evening.sharedLink = content.text.substr(link);
                evening.sharedRoom = evening.accountOf(hub().getCurrentUserId()).room;
            }
            content.onShared(true);
        }
        bool hasApp(const std::string&) const override { return true; }
        void capture(const std::string&, Reply<bool> done) override { done(false); }
        void quit() override {}

        Evening& evening;
    };

    void log(std::string_view line) {
        if (constexpr std::string_view Server = "server: "; line.starts_with(Server))
            return void(serverLog.emplace_back(line.substr(Server.size())));
        for (auto& player : players)
            if (currentApp() == &player.app()) player.note("log: " + std::string(line));
    }

    bool chance(double probability) { return random.uniform() < probability; }
    /// Returns the seconds since the beginning of the evening.
    double now() { return double(games.game(1).driver.utc() - FirstEvening) / 1000; }

    void step(double seconds) {
        auto& clock = games.game(1).driver; // also runs the other games and the server
        clock.frameSeconds = FrameSeconds;
        for (double end = now() + seconds; now() < end;) {
            for (double checkTime = now() + StepSeconds; now() < checkTime;) clock.runFrame();
            for (auto& line : std::exchange(serverLog, {})) checkRefusal(line);
            for (auto& player : players) {
                checkAccount(player);
                noteClaims(player);
                checkPlayer(player);
                checkInvitation(player);
            }
        }
    }

    // --- Parts of the evening

    /// All players sign in, and become friends. One of them may have a second device.
    void gather() {
        int count = random.range(2, 6);
        for (int number = 1; number <= count; ++number) addPlayer(number, number);
        for (auto& player : players)
            for (auto& other : players)
                if (player.number < other.number) befriend(player, other);
        step(3);
        if (chance(0.4)) addSecondDevice();
    }

    Player& addPlayer(int number, int person) {
        auto& player = players.emplace_back(games, number, person, random.next(), printsStory);
        player.hold(number == person);
        step(StepSeconds);
        player.press("Login.LanguageSelector.En_Button");
        step(8);
        if (player.uid().empty()) throw std::runtime_error(player.name + " has no account");
        return player;
    }

    /// Both devices of the first player sign in to the same account.
    void addSecondDevice() {
        auto& first = players.front();
        auto& second = addPlayer(Driver::MostGames, first.person);
        for (auto* device : {&first, &second}) {
            App::Enter in(device->app());
            find<SocialNetwork>()->loginWithFacebook({});
            step(1);
            device->press(device->ownSocialAccount());
            step(5);
            device->press("StatsComparisonPopup.otherAccount.ProfileBtn"); // if it asks which one to keep
            device->press("StatsComparisonPopup.ContinueBtn");
            step(5);
        }
        if (first.uid() != second.uid()) throw std::runtime_error("the second device has another account");
    }

    void befriend(Player& player, Player& other) {
        auto uid = player.uid(), otherUid = other.uid();
        App::Enter in(player.app());
        find<BuddyRequests>()->Send_Buddy_Request(otherUid, other.name, "1", {});
        step(1);
        App::Enter inOther(other.app());
        find<BuddyRequests>()->Buddy_Request_Accept_Reject(uid, true, {});
    }

    /// Lets the players do what they like, while they have good and bad luck.
    void run(double seconds) {
        for (double end = now() + seconds; now() < end; step(StepSeconds)) {
            constexpr double DeviceSeconds = 100; // on average, until a person takes their other device
            bool hasSecondDevice = players.back().number != players.back().person;
            if (hasSecondDevice && chance(StepSeconds / DeviceSeconds))
                for (auto* device : {&players.front(), &players.back()}) device->hold(!device->isInHand);
            for (auto& player : players) {
                if (now() >= player.luckEnd) changeLuck(player);
                if (player.isInHand && now() >= player.nextAct && !player.driver().isAsleep()) act(player);
            }
        }
    }

    void act(Player& player) {
        player.nextAct = now() + random.between(0.1, 3);
        App::Enter in(player.app());
        auto scene = player.app().scenes().active();
        bool isMatchElsewhere = accounts[player.uid()].isInMatch() && scene == "MainMenu_NewUI";
        if (isMatchElsewhere && chance(0.95)) return; // mostly waits until the match opens again
        if (player.expectedRoom.empty())
            player.act();
        else if (scene != "Game_Multiplayer" && !isHome())
            goTowardsHome(player.driver()); // a popup may cover the invitation
        if (auto uid = std::exchange(player.acceptedFriend, ""); !uid.empty())
            expectRoom(player, accountOf(uid).room);
    }

    void changeLuck(Player& player) {
        bool hadTrouble = player.calmSince > now();
        endTrouble(player);
        player.luckEnd = now() + random.between(5, 120);
        if (hadTrouble) return;
        auto& trouble = Troubles[random.range(0, std::size(Troubles))];
        player.note(trouble.name);
        player.luckEnd = now() + std::pow(100, random.uniform()); // mostly short
        if (!trouble.opensLink) player.calmSince = INFINITY;
        player.driver().run(std::string("line ") + trouble.line);
        if (trouble.hasNewAddress) ++player.driver().network->address;
        if (trouble.isKilled) restart(player);
        if (trouble.isAsleep) player.driver().sleep();
        if (!trouble.opensLink || sharedLink.empty()) return;
        player.app().find<DeepLinks>()->open(sharedLink);
        expectRoom(player, sharedRoom);
    }

    void endTrouble(Player& player) {
        if (player.calmSince <= now()) return;
        player.note("has a phone and a network that work");
        player.driver().run("line up");
        if (player.driver().isAsleep()) player.driver().wake();
        player.calmSince = now();
    }

    /// Kills the game and starts it again.
    void restart(Player& player) {
        // Another thread may be writing the preferences, at a time that no seed determines.
        player.app().preferences().flush();
        games.kill(player.number);
        player.hold(player.isInHand);
        player.failures = 0;
        player.expectedRoom.clear();
    }

    void expectRoom(Player& player, const std::string& room) {
        player.expectedRoom = room;
        player.expectedSince = now();
    }

    /// All trouble ends, and all players return home.
    void settle() {
        for (auto& player : players) endTrouble(player);
        // An answer that is still on its way may open a screen, so the players must stay at home for a while.
        constexpr int LongestWay = 180, LongEnough = 8; // seconds
        std::vector<Player*> away;
        for (int secondsAtHome = 0, left = LongestWay; left > 0 && secondsAtHome < LongEnough; --left) {
            away = sendHome();
            step(1);
            secondsAtHome = away.empty() ? secondsAtHome + 1 : 0;
        }
        for (auto* player : away) report("there is always a way home", player->uid(), player->name);
    }

    /// In each game that doesn't show home, presses one button on the way there. Returns the players of these
    /// games.
    std::vector<Player*> sendHome() {
        std::vector<Player*> away;
        for (auto& player : players) {
            App::Enter in(player.app());
            if (isHome()) continue;
            away.push_back(&player);
            goTowardsHome(player.driver());
        }
        return away;
    }

    /// All phones sleep for up to ten hours. Only the server runs, with one step a second.
    void sleepLong() {
        for (auto& player : players) player.driver().sleep();
        auto& clock = games.game(1).driver;
        clock.frameSeconds = 1;
        clock.step(random.range(600, 36000));
        for (auto& player : players) player.driver().wake();
        settle();
    }

    // --- Rules

    /// Reports a broken rule, with the latest events of the player and all others in the same match.
    void report(const std::string& rule, const std::string& uid, const std::string& what) {
        ++brokenRules;
        std::printf("seed %llu, after %.1f s: broken rule: %s: %s\n", (unsigned long long)seed, now(),
                    rule.c_str(), what.c_str());
        auto matchId = accounts[uid].matchId;
        for (auto& player : players) {
            bool isInSameMatch = !matchId.empty() && accounts[player.uid()].matchId == matchId;
            if (player.uid() != uid && !isInSameMatch) continue;
            std::printf("  %s, at %s:\n", player.name.c_str(), player.screens().c_str());
            for (auto& event : player.story) std::printf("    %s\n", event.c_str());
        }
        std::fflush(stdout);
    }

    Account accountOf(const std::string& uid) {
        Account account;
        games.server()->change([&](Change& change) {
            account = {.matchId = accounts[uid].matchId}; // the player's status may end before the match
            account.coins = change.read<int64_t>(Accounts::balancesOf({uid}) / Accounts::Coins);
            auto rewards = change.get(Rewards::pathOf({uid}));
            if (rewards.is_object()) account.claims = std::exchange(rewards["claims"], {});
            account.usedSources = {rewards,
                                   change.get({"system", "chests", uid}),
                                   change.get({"system", "leaguePast", uid}),
                                   change.get({"tasks", "U", uid}),
                                   change.get({"economy", "S", uid}),
                                   change.get({"event", "E", uid})}; // the bet on the hot wheel
            account.room = change.read<std::string>({"system", "rooms", uid});
            auto status = change.read<PlayerStatus>({"lobby", "S", uid});
            if (status.hasMatch()) account.matchId = status.matchId;
            auto node = Match::nodeOf(account.matchId);
            if (account.matchId.empty() || !Match::exists(change, node)) return;
            Match match(change, node);
            account.matchState = match.state();
            account.turn = match.turn.turnNumber;
            int player = match.playerOf({.uid = uid});
            auto result = change.read<WinnerNode>(node / Match::Node::OTHERS / Match::Node::WINNERS);
            // Partners are two players apart.
            bool hasWon = (match.playerOf(result.winner_id) - player) % 2 == 0;
            account.prize = hasWon ? match.data.prize : match.data.fee; // a loser may get the fee back
            account.hasLeft = match.hasLeft(player);
            for (auto* seat : {"i", "j", "k", "l"})
                account.hasMissedTurn |=
                    change.read<int>(node / Match::Node::PLAYERS / seat / Match::MissedTurnsKey) > 0;
        });
        return account;
    }

    /// The server must not refuse what an honest game sends. Each line of its log begins with a user id.
    void checkRefusal(std::string line) {
        auto uid = line.substr(0, line.find(':'));
        auto account = accountOf(uid);
        const std::pair<bool, const char*> states[] = {
            {!account.isMatchOpen(), "the match is over"},
            {isAboutDeletedMatch(line), "the match was deleted"},
            {account.hasMissedTurn, "a turn has timed out"},
            {std::ranges::count(players, uid, &Player::uid) > 1, "on two devices"},
            {hasJustSignedIn(uid), "the account has just changed"},
            {hasOldRequests(uid), "after bad reception"},
        };
        for (auto& [isTrue, state] : states)
            if (isTrue) line += std::string(", ") + state;
        if (!isExpected(line)) report("the server refuses nothing", uid, line);
    }

    /// Returns whether the line has a path in a match that the server has deleted. A device may still show
    /// it.
    bool isAboutDeletedMatch(const std::string& line) {
        auto path = line.find("default/A/");
        return path != line.npos && games.server()->read(Path::parse(line.substr(path)).first(3)).is_null();
    }

    /// Returns whether requests for the previous account of the same device may still arrive.
    bool hasJustSignedIn(const std::string& uid) {
        bool isSignedOut = uid == "nobody";
        return !isSignedOut && std::ranges::none_of(players, [&](auto& player) {
            return player.knownUid == uid && now() > player.signedInSince + SlowestRequest;
        });
    }

    /// Returns whether requests from a time without reception may still arrive.
    bool hasOldRequests(const std::string& uid) {
        return std::ranges::any_of(players, [&](auto& player) {
            return player.uid() == uid && now() < player.calmSince + SlowestRequest;
        });
    }

    /// Players get coins only from a match that has ended, at most `Account::prize`, or from a source that
    /// the server has marked as used, such as a spin or a chest. Otherwise, the same source could pay again.
    void checkAccount(Player& player) {
        auto uid = player.uid();
        if (uid != std::exchange(player.knownUid, uid)) {
            player.signedInSince = now();
            player.claims.clear(); // the game sends them when the player signs in to the same account again
        }
        if (uid.empty()) return;
        auto account = accountOf(uid), before = accounts[uid];
        bool isSameTurn = account.turnOfMatch() == before.turnOfMatch();
        account.turnSince = isSameTurn ? before.turnSince : now();
        accounts[uid] = account;
        if (!isSameTurn) player.note(account.turnOfMatch());

        int64_t gain = account.coins - before.coins;
        bool hasMatchEnded = !isSameTurn && account.matchState == Match::Over;
        bool isExplained = hasMatchEnded ? gain <= account.prize || account.claims != before.claims
                                         : account.usedSources != before.usedSources;
        if (gain > 0 && !isExplained)
            report("no coins appear from nowhere", uid, player.name + " got " + std::to_string(gain));
    }

    /// Notes the player's claims of rewards until the server has paid them, or has answered why not.
    void noteClaims(Player& player) {
        if (player.knownUid.empty()) return; // perhaps nothing is on disk yet
        // The game writes each claim to disk before it sends it. If the game then forgets the claim, the file
        // still has it for a quarter of a second.
        auto& folder = player.app().dataFolder();
        auto size = fs::file_size(folder + "/preferences.json");
        if (size != std::exchange(player.fileSize, size)) { // otherwise, there is no new claim
            auto stored = PreferenceStore(folder).getText(player.knownUid + "owed_rewards", "[]");
            for (auto& claim : Json::parse(stored)) player.claims[claim["id"]] = claim["f"];
        }
        if (player.claims.empty()) return;
        auto answered = accounts[player.knownUid].claims.dump();
        std::erase_if(player.claims,
                      [&](auto& claim) { return answered.find(claim.first) != answered.npos; });
    }

    /// With a good connection, a running match goes on, and its players are at the board.
    void checkPlayer(Player& player) {
        if (int failures = player.app().failures(); std::exchange(player.failures, failures) < failures)
            report("no exceptions", player.uid(), player.name);

        constexpr double LongestTurn = 90, LongestWay = 20;
        auto& account = accounts[player.uid()];
        if (account.isInMatch() && now() > account.turnSince + LongestTurn) {
            report("a match goes on", player.uid(), player.name);
            account.turnSince = now();
        }
        // Other scenes open the match later. A match that is open on the player's other device stays there,
        // even if that device is in trouble.
        bool isAtHome = std::ranges::all_of(players, [&](auto& other) {
            return other.person != player.person ||
                   (other.app().scenes().active() == "MainMenu_NewUI" && other.calmSince <= now());
        });
        if (!account.isInMatch() || !isAtHome) player.awaySince = now();
        if (now() > std::max(player.awaySince, player.calmSince) + LongestWay) {
            report("a player in a match is at its board", player.uid(), player.name);
            player.awaySince = INFINITY; // reported once
        }
    }

    /// After a player has accepted an invitation, the room soon opens, or the game says why not.
    void checkInvitation(Player& player) {
        if (player.expectedRoom.empty()) return;
        constexpr double LongestWay = 20;
        auto room = games.server()->read(Path::parse(player.expectedRoom));
        bool isWaiting = !room.is_null() && readRecord<Room>(room)->state == Room::Open;
        auto& account = accounts[player.uid()];
        bool isThere = account.room == player.expectedRoom;
        // A toast says what is wrong, or the shop opens because the player can't pay the fee.
        bool isTold = std::ranges::any_of(player.app().screens(), [](auto* screen) {
            return dynamic_cast<Toast*>(screen) || std::string_view(screen->name()) == "ShopCard";
        });
        // A device on the table may show a question first, such as the result of the last match. The
        // invitation waits for the answer.
        bool wasAway = !player.isInHand || player.calmSince > player.expectedSince;
        bool isPlaying = account.isMatchOpen(); // a match comes first
        bool isLost = isWaiting && !isThere && !isTold && !wasAway && !isPlaying;
        if (isLost && now() < player.expectedSince + LongestWay) return; // may still arrive
        // If an earlier match has come first, the game shows the invitation again.
        bool isShownAgain = std::ranges::any_of(player.app().screens(), [](auto* screen) {
            auto* card = dynamic_cast<BuddyRequestPopup*>(screen);
            return card && card->notification.kind == FriendNotification::Kind::Challenge;
        });
        if (isLost && !isShownAgain)
            report("an invited player arrives, or is told why not", player.uid(), player.name);
        player.expectedRoom.clear();
    }

    /// At home, all players see what the server knows, and the same after a restart.
    void checkHome() {
        for (auto& player : players) {
            auto known = games.server()->read(Accounts::balancesOf({player.uid()}));
            App::Enter in(player.app());
            if (onlineStats() != readRecord<MultiplayerStats_Node>(known).value())
                report("the shown balance and level are the server's", player.uid(),
                       recordText(onlineStats()) + " instead of " + known.dump());
            auto friendsOnServer = games.server()->read({"buddy", "B", player.uid()});
            std::set<std::string> friends, knownFriends;
            for (auto& [uid, info] : find<FriendLists>()->list(FriendList::Buddies)) friends.insert(uid);
            for (auto& [uid, since] : friendsOnServer.items()) knownFriends.insert(uid);
            if (friends != knownFriends)
                report("the shown friends are the server's", player.uid(), player.name);
        }
        auto today = [this] { return games.game(1).driver.utc() / Span::Day; };
        auto dayBefore = today();
        auto before = lookRound();
        for (auto& player : players) restart(player);
        step(3);
        settle();
        auto after = lookRound();
        for (auto& player : players)
            for (auto& [id, function] : std::exchange(player.claims, {}))
                report("the server answers each claim", player.uid(), player.name + ": " + function);
        if (today() != dayBefore) return; // midnight brings new tasks and gifts
        // Countdowns run on, and may end during the restart.
        static const std::regex countdown("[0-9]+:[0-9][0-9]|[0-9]+ ?(s|m|h|d|min|sec|days?|hours?)\\b");
        for (auto& player : players) {
            auto &old = before[player.number], &current = after[player.number];
            for (auto& [path, text] : current) old.try_emplace(path); // an empty text if it is new
            std::string changes;
            for (auto& [path, text] : old) {
                if (text == current[path] || isExpected(path)) continue;
                auto change = path + ": " + text + ", then " + current[path];
                if (!std::regex_search(change, countdown)) changes += "\n    " + change;
            }
            if (!changes.empty())
                report("a restarted game shows the same", player.uid(), player.name + changes);
        }
    }

    /// All players open each page of home. Returns the texts that they see, by the numbers of their games and
    /// the paths of the texts.
    std::map<int, std::map<std::string, std::string>> lookRound() {
        std::map<int, std::map<std::string, std::string>> seen;
        for (auto* tab : {"ShopTab", "RewardTab", "FriendsTab", "ChestsTab", "StrikersTab", "HomeTab"}) {
            openPage(tab);
            for (auto& player : players)
                for (auto& [path, text] : player.textsAtHome()) seen[player.number][path] = text;
        }
        return seen;
    }

    void openPage(const std::string& tab) {
        const std::string pages = "MainMenuUI.tabViewScroll.";
        auto pressAll = [this](const std::string& button) {
            bool haveAllPressed = true;
            for (auto& player : players)
                haveAllPressed &= player.driver().run("press " + button)["ok"] == true;
            step(1);
            return haveAllPressed;
        };
        // A popup may open at any time, such as a prize, and cover the button.
        constexpr int MostAttempts = 5;
        for (int attempt = 0; attempt < MostAttempts; ++attempt) {
            pressAll(pages + "buttonHolder.HomeTab"); // on some pages, the back key offers to close the game
            sendHome();
            step(1);
            if (!pressAll(pages + "buttonHolder." + tab)) continue;
            // Until a restart, this page shows the city that the player has chosen.
            if (tab != "ChestsTab" ||
                pressAll(pages + "contentHolder.SlotManager.chestCities.cities[0].button"))
                return;
        }
        throw std::runtime_error("not all players can open " + tab);
    }

    const uint64_t seed;
    const bool printsStory;
    Random random;
    std::vector<std::string> serverLog; ///< lines that `step` hasn't checked yet
    std::string sharedLink, sharedRoom; ///< the last shared invite link, and the path of its room
    std::list<Player> players;
    std::map<std::string, Account> accounts; ///< after the last step, by user ids
    int brokenRules = 0;
    Games games; // the last member, because the other members must exist when it ends
};

} // namespace

int playEvening(uint64_t seed, const std::string& folder, bool printsStory) {
    return Evening(seed, folder, printsStory).play();
}
