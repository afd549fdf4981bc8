#include "duel/Evening.h"

#include "backend/links/DeepLinks.h"
#include "drive/WayHome.h"
#include "platform/Device.h"
#include "platform/PreferenceStore.h"
#include "platform/Scenes.h"
#include "records/DbSchema.h"
#include "records/Room.h"
#include "server/Server.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Friends.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/toasts/ToastManager.h"
#include "time/Spans.h"

#include <cmath>
#include <regex>

namespace {

constexpr double FrameSeconds = 1. / 30;
constexpr int64_t FirstEvening = 1767290400000; // 1 January 2026, 18:00 UTC

/// Buttons of home to which all players feel drawn for a while, so that they meet in matches.
constexpr std::string_view Favourites[] = {".OnlineMatchBtn", ".OnlineMatchBtn", ".PrivateMatchBtn",
                                           ".FriendsTab", ".PracticeBtn"};

/// Refusals of the server that don't show a fault of the game.
struct ExpectedRefusal {
    enum When { Always, MatchIsOver, TurnMissed, TwoDevices };
    std::string_view text;
    When when;
    const char* reason;
};
constexpr ExpectedRefusal ExpectedRefusals[] = {
    {"it isn't this player's shot", ExpectedRefusal::MatchIsOver, "the opponent left during the aim"},
    {"it isn't this player's shot", ExpectedRefusal::TurnMissed, "the player was away until the turn ended"},
    {"it isn't this player's shot", ExpectedRefusal::TwoDevices, "both devices show the match"},
    {"may not be read", ExpectedRefusal::MatchIsOver, "the game has slept until the match was deleted"},
    {"the match isn't waiting for this player", ExpectedRefusal::MatchIsOver, "another player has left"},
    {"connection ended: this device has connected anew", ExpectedRefusal::Always,
     "the device was killed, or has another network"},
    {"the player is in another room, search or match", ExpectedRefusal::Always,
     "a lobby joins its room again after a reconnection, but the player has gone elsewhere"},
    {"the player is in a running match", ExpectedRefusal::Always,
     "the match began when the player left the search; the game opens it"},
    {"vc/v/a may not have that value", ExpectedRefusal::Always,
     "the other player has called meanwhile; the game calls again"},
};

/// Parts of the controls' paths whose texts may differ after a restart, with the reason.
constexpr std::pair<std::string_view, const char*> MayDiffer[] = {
    {"OneTimeSaleIcon", "takes turns with the deals"},
    {"LockedDealsIcon", "takes turns with the one-time offer"},
    {"Friends.", "the names and balances of friends are loaded once a session"},
    {"AssetStoreUI.list", "may have been scrolled"},
    {"chestCities.finds", "the game chooses a city at the first visit, by the balance at that time"},
    {"leagueBtn.note", "the others in the league play on"},
    {".buttonText", "an empty slot keeps the text of its hidden button"},
    {"ChestsTab.callout", "is shown until the page of the chests has been open"},
};

/// Returns the texts that have changed, appeared or disappeared.
std::string differences(const std::map<std::string, std::string>& before,
                        const std::map<std::string, std::string>& after) {
    std::string all;
    auto add = [&](auto& path, const std::string& from, const std::string& to) {
        bool isExpected = std::ranges::any_of(
            MayDiffer, [&](auto& part) { return path.find(part.first) != std::string::npos; });
        if (from != to && !isExpected) all += "\n    " + path + ": \"" + from + "\" -> \"" + to + '"';
    };
    auto textIn = [](auto& texts, auto& path) {
        auto found = texts.find(path);
        return found == texts.end() ? "(nothing)" : found->second;
    };
    for (auto& [path, text] : before) add(path, text, textIn(after, path));
    for (auto& [path, text] : after)
        if (!before.contains(path)) add(path, "(nothing)", text);
    return all;
}

} // namespace

/// What a phone does for its apps.
struct Evening::Phone : Object, DeviceActions {
    Phone(Evening& evening, Player& user) : evening(evening), user(user) { provide<DeviceActions>(*this); }
    void openLink(const std::string&) override {}
    void share(const SharedContent& content) override;
    bool hasApp(const std::string&) const override { return true; }
    void capture(const std::string&, Reply<bool> done) override { done(false); }
    void quit() override;

    Evening& evening;
    Player& user;
};

/// A player's online match, as the server sees it.
struct Evening::Match {
    std::string id; ///< empty if there is none
    int state = 0, turn = 0;
    bool hasMissedTurn = false; ///< true if the time of any player has run out
    bool isRunning() const { return state == DbSchema::Match::Running; }
    bool isOpen() const { return isRunning() || state == DbSchema::Match::Waiting; }
    bool operator==(const Match&) const = default;
};

struct Evening::Player : EveningPlayer {
    using EveningPlayer::EveningPlayer;

    bool isInHand = true; ///< a person with two devices uses only one at a time
    double nextAct = 0, troubleEnd = 0;
    double calmSince = 0; ///< when the last trouble ended; infinite during trouble
    int failures = 0;     ///< exceptions in the app that are already reported

    std::string expectedRoom; ///< path of the room to which the player has accepted an invitation
    double expectedSince = 0;

    Match match;
    double turnSince = 0; ///< when `match` has changed
    double awaySince = 0; ///< since when the player isn't at the board of a running match
};

void Evening::Phone::share(const SharedContent& content) {
    std::smatch link;
    if (std::regex_search(content.text, link, std::regex("https?://\\S+"))) {
        evening.sharedLink = link.str();
        evening.sharedRoom = evening.roomOf(user.uid());
    }
    content.onShared(true);
}

void Evening::Phone::quit() { user.hasQuit = true; }

Evening::Evening(Options given)
    : options(std::move(given)), random(options.seed), games(std::make_unique<Games>(gamesOptions())) {}

Evening::~Evening() = default;

Games::Options Evening::gamesOptions() {
    return {.game = {.data = options.folder,
                     .assets = "assets",
                     .seed = options.seed * 1000,
                     .utc = FirstEvening,
                     .log = [this](auto line) { log(line); }},
            .serverData = "server/data",
            .storesServerRecords = false,
            .hasAutomaticPlayers = chance(0.5),
            .hasVoice = true,
            .prepare = [](App& app) {
                App::Enter in(app);
                Prefs::canShowTutorial = false;
                Prefs::canShowTutorial2 = false;
            }};
}

void Evening::log(std::string_view line) {
    if (constexpr std::string_view Server = "server: "; line.starts_with(Server))
        return void(serverLog.emplace_back(line.substr(Server.size())));
    for (auto& player : players)
        if (currentApp() == &player.app()) player.note("log: " + std::string(line));
}

Evening::Outcome Evening::play() {
    int count = random.range(2, 6);
    for (int number = 1; number <= count; ++number) addPlayer(number, number);
    gather();
    constexpr int Rounds = 3;
    for (int round = 0; round < Rounds; ++round) {
        run(random.between(60, 900));
        settle();
        if (chance(0.3)) sleepLong();
        checkHome();
    }
    for (auto& player : players) outcome.matches += read({"default", "Y", player.uid(), "m"}).value("p", 0);
    return outcome;
}

Evening::Player& Evening::addPlayer(int number, int person) {
    auto& player = players.emplace_back(*games, number, person, random.next(), options.printsStory);
    player.app().make<Phone>(*this, player);
    return player;
}

// --- Time

void Evening::frame() {
    for (auto& player : players) player.play(player.isInHand);
    auto& clock = games->game(1).driver; // also runs the other games and the server
    clock.frameSeconds = FrameSeconds;
    clock.runFrame();
    seconds += FrameSeconds;
    checkServerLog();
    checkCoins();
    for (auto& player : players)
        if (int failures = player.app().failures(); std::exchange(player.failures, failures) < failures)
            report("no exceptions", {&player}, player.screens());
    if (seconds < nextCheck) return;
    nextCheck = seconds + 1;
    for (auto& player : players) checkPlayer(player);
}

void Evening::step(double duration) {
    for (double end = seconds + duration; seconds < end;) frame();
}

/// Lets the players do what they like, while they have good and bad luck.
void Evening::run(double duration) {
    for (double end = seconds + duration; seconds < end;) {
        frame();
        constexpr double FavouriteSeconds = 100; // on average
        if (chance(FrameSeconds / FavouriteSeconds)) {
            auto favourite = Favourites[random.range(0, std::size(Favourites))];
            for (auto& player : players) player.favourite = favourite;
        }
        constexpr double DeviceSeconds = 100; // on average, until a person takes their other device
        bool hasSecondDevice = players.back().person != players.back().number;
        if (hasSecondDevice && chance(FrameSeconds / DeviceSeconds))
            for (auto* player : {&players.front(), &players.back()}) player->isInHand = !player->isInHand;
        for (auto& player : players) {
            if (seconds >= player.troubleEnd) changeTrouble(player);
            if (!player.isInHand || seconds < player.nextAct || player.driver().isAsleep()) continue;
            player.nextAct = seconds + random.between(0.1, 3);
            if (player.expectedRoom.empty()) // otherwise the player waits until the room opens
                player.act();
            else if (player.app().scenes().active() == "LoginScene")
                goTowardsHome(player.driver());
            if (std::exchange(player.hasQuit, false)) restart(player);
            if (auto uid = std::exchange(player.acceptedFriend, ""); !uid.empty()) {
                player.expectedRoom = roomOf(uid);
                player.expectedSince = seconds;
            }
        }
    }
}

/// Kills the game and starts it again, by tapping a link if there is one.
void Evening::restart(Player& player, const std::string& link) {
    player.note("starts the game again " + link);
    player.app().preferences().flush(); // another thread may be writing, at a time that no seed determines
    games->kill(player.number);
    player.failures = 0;
    player.app().make<Phone>(*this, player);
    player.expectedRoom.clear();
    if (link.empty()) return;
    App::Enter in(player.app());
    find<DeepLinks>()->open(link);
    player.expectedRoom = sharedRoom;
    player.expectedSince = seconds;
}

// --- Parts of the evening

/// All players sign in, and become friends. One of them may have a second device.
void Evening::gather() {
    step(0.1);
    for (auto& player : players) player.press("Login.LanguageSelector.En_Button");
    step(8);
    for (auto& player : players)
        if (player.uid().empty()) throw std::runtime_error(player.name + " has no account");
    for (auto& player : players)
        for (auto& other : players)
            if (player.number < other.number) befriend(player, other);
    step(3);
    if (chance(0.4)) addSecondDevice(players.front());
}

void Evening::addSecondDevice(Player& owner) {
    auto& second = addPlayer(Driver::MostGames, owner.person);
    second.isInHand = false;
    step(0.1);
    second.press("Login.LanguageSelector.En_Button");
    step(8);
    for (auto* player : {&owner, &second}) {
        player->signIn();
        step(1);
        player->press(player->ownSocialAccount());
        step(5);
        player->press("StatsComparisonPopup.otherAccount.ProfileBtn"); // if the game asks which one to keep
        player->press("StatsComparisonPopup.ContinueBtn");
        step(5);
    }
    if (owner.uid() != second.uid()) throw std::runtime_error("the second device has another account");
}

void Evening::befriend(Player& player, Player& other) {
    auto uid = player.uid(), otherUid = other.uid();
    {
        App::Enter in(other.app());
        auto otherName = PlayerIdentity::MyName();
        App::Enter inPlayer(player.app());
        find<BuddyRequests>()->Send_Buddy_Request(otherUid, otherName, "1", {});
    }
    step(1);
    App::Enter in(other.app());
    find<BuddyRequests>()->Buddy_Request_Accept_Reject(uid, true, {});
}

/// All trouble ends, and all players return home.
void Evening::settle() {
    for (auto& player : players) endTrouble(player);
    // An answer that is still on its way may open a screen, so the players must stay at home for a while.
    constexpr int LongestWay = 180, LongEnough = 8; // seconds
    std::vector<Player*> away;
    for (int secondsAtHome = 0, left = LongestWay; left > 0 && secondsAtHome < LongEnough; --left) {
        away.clear();
        for (auto& player : players) {
            App::Enter in(player.app());
            if (!isHome()) away.push_back(&player);
        }
        for (auto* player : away) goTowardsHome(player->driver());
        step(1);
        secondsAtHome = away.empty() ? secondsAtHome + 1 : 0;
    }
    for (auto* player : away) report("there is always a way home", {player}, player->screens());
}

/// All phones sleep for up to ten hours. Only the server runs, with one step a second.
void Evening::sleepLong() {
    for (auto& player : players) player.driver().sleep();
    auto& clock = games->game(1).driver;
    clock.frameSeconds = 1;
    double duration = std::floor(random.between(600, 36000));
    clock.step(duration);
    seconds += duration;
    for (auto& player : players) player.driver().wake();
    settle();
}

// --- Bad luck

void Evening::endTrouble(Player& player) {
    auto& network = player.game().network;
    auto& connector = *player.app().find<ServerConnector>();
    if (player.driver().isAsleep()) {
        player.note("wakes the phone");
        player.driver().wake();
    }
    if (connector.isOffline || network.isStalled || network.latency > 0) player.note("has a good connection");
    connector.isOffline = network.isStalled = false;
    network.latency = 0;
    if (player.calmSince > seconds) player.calmSince = seconds;
}

void Evening::changeTrouble(Player& player) {
    endTrouble(player);
    player.troubleEnd = seconds + random.between(5, 120);
    if (chance(0.5)) return; // a good time
    player.calmSince = INFINITY;
    auto& network = player.game().network;
    double soon = seconds + random.between(0.5, 20);
    switch (random.range(0, 7)) {
    case 0:
        player.note("has no network");
        player.app().find<ServerConnector>()->isOffline = true;
        ++network.cuts;
        player.troubleEnd = soon;
        break;
    case 1:
        player.note("has no reception");
        network.isStalled = true;
        player.troubleEnd = soon;
        break;
    case 2:
        network.latency = random.between(0.1, 2);
        player.note("has a slow connection: " + std::to_string(network.latency) + " s");
        break;
    case 3:
        player.note("puts the phone away");
        player.driver().sleep();
        break;
    case 4:
        player.note("gets a call, and then has another network");
        player.driver().sleep();
        ++network.address;
        break;
    case 5:
        restart(player);
        player.driver().sleep(); // the player starts the game later
        player.troubleEnd = soon;
        break;
    default:
        if (!sharedLink.empty()) restart(player, sharedLink);
        player.calmSince = seconds;
    }
}

// --- Rules

void Evening::report(const std::string& rule, std::vector<Player*> players, const std::string& what) {
    ++outcome.brokenRules;
    std::printf("seed %llu, after %.1f s: broken rule: %s: %s\n", (unsigned long long)options.seed, seconds,
                rule.c_str(), what.c_str());
    for (auto* player : players) {
        std::printf("  %s, at %s:\n", player->name.c_str(), player->screens().c_str());
        for (auto& event : player->story) std::printf("    %s\n", event.c_str());
    }
    std::fflush(stdout);
}

// The server logs in the middle of a step, so its lines are checked after the frame.
void Evening::checkServerLog() {
    for (auto& line : std::exchange(serverLog, {})) {
        auto uid = line.substr(0, line.find(':')); // of a friend or an automatic player, or another word
        auto match = matchOf(uid);
        bool isExpected = std::ranges::any_of(ExpectedRefusals, [&](auto& refusal) {
            if (line.find(refusal.text) == line.npos) return false;
            switch (refusal.when) {
            case ExpectedRefusal::MatchIsOver:
                return !match.isOpen();
            case ExpectedRefusal::TurnMissed:
                return match.hasMissedTurn;
            case ExpectedRefusal::TwoDevices:
                return std::ranges::count(players, uid, &Player::uid) > 1;
            default:
                return true;
            }
        });
        if (!isExpected) report("the server refuses nothing", playersOf(uid), line);
    }
}

void Evening::checkCoins() {
    std::vector<std::string> uids;
    for (auto& player : players)
        if (auto uid = player.uid(); !uid.empty()) uids.push_back(uid);
    for (auto& [uid, fault] : coinWatch.check(*games->server(), uids))
        report("no coins appear from nowhere", playersOf(uid), fault);
}

void Evening::checkPlayer(Player& player) {
    auto match = matchOf(player.uid());
    if (match != player.match) {
        player.match = match;
        player.turnSince = seconds;
        player.note("match " + match.id + ", state " + std::to_string(match.state) + ", turn " +
                    std::to_string(match.turn));
    }
    checkMatch(player);
    checkInvitation(player);
}

/// After a player has accepted an invitation, the room soon opens, or the game says why not.
void Evening::checkInvitation(Player& player) {
    if (player.expectedRoom.empty()) return;
    auto room = read(Path::parse(player.expectedRoom));
    bool isWaiting = room.is_object() && room.value("s", 0) == Room::Open;
    bool isThere = roomOf(player.uid()) == player.expectedRoom;
    bool isTold = player.hasScreen("ShopCard") || // the player can't pay the fee
                  player.hasScreen("PopupUi") ||  // links wait until a question is answered
                  std::ranges::any_of(player.app().screens(),
                                      [](auto* screen) { return dynamic_cast<Toast*>(screen); });
    bool hadTrouble = player.calmSince > player.expectedSince;
    if (!isWaiting || isThere || isTold || hadTrouble || player.match.isOpen()) // a match comes first
        return player.expectedRoom.clear();
    constexpr double LongestWay = 20;
    if (seconds < player.expectedSince + LongestWay) return;
    report("an invited player arrives, or is told why not", {&player},
           player.name + " is at " + player.screens());
    player.expectedRoom.clear();
}

/// With a good connection, a running match goes on, and its players are at the board.
void Evening::checkMatch(Player& player) {
    constexpr double LongestTurn = 90, LongestWay = 20;
    // Other scenes open the match later. A match that is open on the player's other device stays there.
    bool isAtHome = std::ranges::all_of(players, [&](auto& other) {
        return other.person != player.person || other.app().scenes().active() == "MainMenu_NewUI";
    });
    if (!player.match.isRunning() || !isAtHome) player.awaySince = seconds;
    if (player.match.isRunning() && seconds > player.turnSince + LongestTurn) {
        report("a match goes on", playersOf(player.uid()), player.name);
        player.turnSince = seconds;
    }
    if (seconds > std::max(player.awaySince, player.calmSince) + LongestWay) {
        report("a player in a match is at its board", playersOf(player.uid()), player.name);
        player.awaySince = INFINITY; // reported once
    }
}

/// At home and with a good connection, all players see what the server knows, and the same after a restart.
void Evening::checkHome() {
    auto today = [&] { return games->game(1).driver.utc() / Span::Day; };
    auto dayBefore = today();
    for (auto& player : players) {
        auto stats = read({"default", "Y", player.uid(), "m"});
        App::Enter in(player.app());
        auto& shown = onlineStats();
        if (shown.totalCoins != stats.value("c", int64_t(0)) ||
            shown.totalGems != stats.value("u", int64_t(0)))
            report("the shown balance is the server's", {&player},
                   std::to_string(shown.totalCoins) + " coins and " + std::to_string(shown.totalGems) +
                       " gems, but on the server " + stats.dump());
    }
    auto before = lookRound();
    for (auto& player : players) restart(player);
    step(3);
    settle();
    auto after = lookRound();
    if (today() != dayBefore) return; // midnight brings new tasks and gifts
    for (auto& player : players)
        if (auto change = differences(before[player.number], after[player.number]); !change.empty())
            report("a restarted game shows the same", {&player}, player.name + change);
}

/// All players open each page of home. Returns what each has seen, by the numbers of
/// their games.
std::map<int, Evening::Texts> Evening::lookRound() {
    std::map<int, Texts> seen;
    for (std::string tab :
         {"ShopTab", "RewardTab", "FriendsTab", "Friends.tabs[0].btn", "Friends.tabs[1].btn",
          "Friends.tabs[2].btn", "ChestsTab", "StrikersTab", "HomeTab"}) {
        for (auto& player : players) { // closes popups that have opened meanwhile, such as a prize
            App::Enter in(player.app());
            if (!isHome()) goTowardsHome(player.driver());
        }
        step(1);
        for (auto& player : players) player.press("MainMenuUI." + tab);
        step(2);
        for (auto& player : players)
            for (auto& [path, text] : player.textsAtHome()) seen[player.number][tab + ": " + path] = text;
    }
    return seen;
}

// --- What the server knows

/// Returns the path of the private room in which a player is, or an empty text.
std::string Evening::roomOf(const std::string& uid) {
    auto room = read({"system", "rooms", uid}); // the room's path, and then the player's device
    return room.is_string() ? Path::parse(room.get<std::string>()).first(3).text() : "";
}

Evening::Match Evening::matchOf(const std::string& uid) {
    constexpr size_t ShortestUid = 10;
    if (uid.size() < ShortestUid) return {};
    auto status = read({"lobby", "S", uid});
    Match match{.id = status.is_object() ? status.value("id", "") : ""};
    auto record = match.id.size() > 2 ? read({"default", "A", match.id}) : Json(); // "-1" is no match
    if (!record.is_object()) return match;
    match.state = record.value("s", 0);
    match.turn = record.value("/T/c"_json_pointer, 0);
    for (auto& seat : record.value("P", Json::object()))
        match.hasMissedTurn |= seat.is_object() && seat.value("c", 0) > 0;
    return match;
}

/// Returns this player and all others in the same match, if they aren't automatic players.
std::vector<Evening::Player*> Evening::playersOf(const std::string& uid) {
    std::vector<Player*> all;
    auto match = matchOf(uid);
    for (auto& player : players)
        if (player.uid() == uid || (!match.id.empty() && player.match.id == match.id)) all.push_back(&player);
    return all;
}
