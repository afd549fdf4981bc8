#include "duel/RoomsTrial.h"

#include "Game.h"
#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/OwnPresence.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "records/DbSchema.h"
#include "records/Room.h"
#include "records/WinnerNode.h"
#include "rules/ConstantsMp.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Change.h"

#include <algorithm>

namespace {

/// Ids of two bets: `FriendsBet` (1,000 coins) is for matches between friends, `StrangersBet` (2,500) against
/// strangers.
constexpr int FriendsBet = 3, StrangersBet = 5;
constexpr double Frame = 0.1;
/// The number of different room ids. It is small, so that players often find each other's rooms.
constexpr int RoomIdCount = 3;

using MatchNode = DbSchema::Match;

struct TrialConnector : Object, ServerConnector {
    explicit TrialConnector(std::function<std::unique_ptr<Connection>(int shard)> dialServer)
        : dialServer(std::move(dialServer)) {
        provide<ServerConnector>(*this);
    }
    std::string address() const override { return "trial"; }
    std::unique_ptr<Connection> openConnection() override { return dialServer(shard); }
    const std::function<std::unique_ptr<Connection>(int shard)> dialServer;
};

/// Returns whether this is the path of a private room. "lobby/S" has the players' statuses.
bool isRoom(const std::string& path) { return path.starts_with("lobby/") && !path.starts_with("lobby/S/"); }

DatabaseReference referenceTo(const Path& path) {
    return cloud().database(std::string(path[0])) / path[1] / path[2];
}

} // namespace

RoomsTrial::RoomsTrial(Options options, std::shared_ptr<const ServerData> data)
    : options(options), data(data), random(options.seed), servers(data, options.servers, options.seed) {
    faults.random = Random(options.seed + 1);
    // Connections delay messages at random, and deliver every tenth message twice.
    faults.delayRate = 0.2;
    faults.duplicateRate = 0.1;
    for (int i = 0; i < options.players; ++i) {
        auto& player = players.emplace_back(Player{.secret = std::string(40, char('a' + i))});
        startGame(player);
    }
    // Players have no user id until they are signed in.
    while (std::ranges::any_of(players, [](auto& player) { return player.uid.empty(); })) step(1);
}

RoomsTrial::~RoomsTrial() = default;

// --- Connections, apps and time

std::unique_ptr<Connection> RoomsTrial::dial(int shard) {
    return std::make_unique<BadConnection>(servers.dial(shard), faults);
}

// Starts a player's app, and signs in to the player's account.
void RoomsTrial::startGame(Player& player) {
    player.app = std::make_unique<App>(
        App::Options{.assets = "assets", .seed = random.next(), .utc = utc, .log = [](auto) {}});
    installGame(*player.app);
    player.app->make<TrialConnector>([this](int shard) { return dial(shard); });
    App::Enter in(*player.app);
    // With the secret of the same device, the player signs in to the same account again.
    player.app->preferences().setSecret(cloud().session.preferenceKey("secret"), player.secret);
    accountSession().resumeSignIn();
}

// Runs the apps and servers for this time. Also starts apps again whose players have been away.
void RoomsTrial::step(double seconds) {
    for (; seconds > 0; seconds -= Frame) {
        utc += int64_t(Frame * 1000);
        outcome.seconds += Frame;
        for (auto& player : players) {
            if (!player.app && outcome.seconds > player.awayUntil) startGame(player);
            if (!player.app) continue;
            player.app->tick(Frame, utc);
            if (!player.uid.empty()) continue;
            App::Enter in(*player.app);
            player.uid = hub().getCurrentUserId();
        }
        servers.step(utc);
    }
}

/// Returns a record as it is stored, or null if there is none.
Json RoomsTrial::read(const std::string& path) {
    auto row = database->rows.find(path);
    return row == database->rows.end() || row->second.text.empty() ? Json() : Json::parse(row->second.text);
}

// --- Actions of players

// Lets the players act at random until they have created enough rooms, and regularly checks their coins.
RoomsTrial::Outcome RoomsTrial::run() {
    while (outcome.roomsCreated < options.rooms && outcome.fault.empty()) {
        for (int acts = 0; acts < 100; ++acts) {
            auto player = std::next(players.begin(), random.range(0, int(players.size())));
            if (player->app) act(*player);
            causeFaults(*player);
            step(random.between(0, 0.8));
        }
        outcome.fault = checkCoins();
    }
    if (outcome.fault.empty()) outcome.fault = checkEnd();
    return outcome;
}

// Lets the player do something at random that is possible now: in a match, in a private room, or in neither.
void RoomsTrial::act(Player& player) {
    App::Enter in(*player.app); // functions such as `cloud` now use this player's app
    if (onceIn(12)) return sendFalseData(player);
    auto status = read("lobby/S/" + player.uid); // has the id of the player's match
    auto id = status.is_null() ? "" : status.value("id", "");
    auto match = read("default/A/" + id);
    bool isInMatch = !match.is_null() && match[MatchNode::STATE] <= int(MatchNode::Running);
    if (isInMatch) return actInMatch(player, id, match);
    auto ownRoom = read("system/rooms/" + player.uid); // the path of the player's private room
    auto path = Path::parse(ownRoom.is_null() ? "" : ownRoom.get<std::string>());
    constexpr const char* RoomState = "s";
    bool isInOpenRoom = path.isValid() && read(path.text()).value(RoomState, 0) == Room::Open;
    if (isInOpenRoom)
        actInRoom(player, path);
    else
        actAlone(player);
}

void RoomsTrial::actInMatch(Player& player, const std::string& id, const Json& match) {
    auto node = cloud().database("default") / MatchNode::MATCH / id;
    // "u1" to "u4" are the user ids of the players.
    int seat = 0;
    while (match.value("u" + std::to_string(seat + 1), player.uid) != player.uid) ++seat;
    std::string key{"ijkl"[seat]}; // the seats have these letters
    if (match[MatchNode::STATE] == int(MatchNode::Running)) {
        constexpr int HasLeft = 1;
        if (onceIn(3)) (node / MatchNode::PLAYERS / MatchNode::LEFT / key).set(HasLeft);
        return;
    }
    // The key "l" declines the match. So the fourth player, whose seat has this letter, joins with "m".
    bool declines = onceIn(12);
    auto joined = match[MatchNode::JOIN];
    joined[declines ? "l" : key == "l" ? "m" : key] = player.uid;
    (node / MatchNode::JOIN).set(joined);
}

// Lets the player leave their private room, or start its match if they have created the room. The functions
// below return false if the room doesn't change.
void RoomsTrial::actInRoom(Player& player, const Path& path) {
    auto& uid = player.uid;
    int kind = Room::kindOf(path[1]); // the path is "lobby/<kind>/<room id>"
    auto leave = [&uid](Room& room) {
        int slot = room.slotOf(uid);
        if (slot >= 0) room.uids[size_t(slot)].clear();
        return slot >= 0;
    };
    auto start = [&uid, kind](Room& room) {
        bool canStart = room.creator == uid && room.state == Room::Open && room.isComplete(kind);
        if (canStart) room.state = Room::Started;
        return canStart;
    };
    if (onceIn(20))
        write(path, leave, &outcome.left);
    else
        write(path, start, &outcome.started);
}

// Lets the player search for a match against strangers, or create or join a private room.
void RoomsTrial::actAlone(Player& player) {
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH); // required for rooms and matches
    bool wantsStrangers = onceIn(8);
    if (wantsStrangers)
        // "child" is the number of players, and "gm" the variant.
        return cloud().call("MatchRequestFunctions-commandFunc4p",
                            {{"child", random.range(0, 2) ? 2 : 4}, {"betKey", StrangersBet}, {"gm", 0}}, {});
    auto& uid = player.uid;
    auto path = randomRoom();
    bool exists = !read(path.text()).is_null();
    int kind = Room::kindOf(path[1]); // the path is "lobby/<kind>/<room id>"
    auto createOrJoin = [&uid, kind](Room& room) {
        bool isUnused = room.creator.empty() || (room.creator == uid && room.state != Room::Open);
        if (isUnused) {
            room = {.creator = uid, .betId = kind == Room::Pair ? StrangersBet : FriendsBet};
            room.uids[0] = uid;
            return true;
        }
        bool canJoin = room.state == Room::Open && room.slotOf(uid) < 0;
        int slot = canJoin ? room.freeSlot(kind) : -1;
        if (slot > 0) room.uids[size_t(slot)] = uid; // slot 0 is only for the creator
        return slot > 0;
    };
    write(path, createOrJoin, exists ? &outcome.joined : &outcome.roomsCreated);
}

/// Lets the player write false data to a room, for example that other players have joined it.
void RoomsTrial::sendFalseData(Player& player) {
    constexpr int* NotCounted = nullptr;
    ++outcome.falseMessages;
    auto other = std::next(players.begin(), random.range(0, int(players.size())))->uid;
    write(
        randomRoom(),
        [this, &player, other](Room& room) {
            auto slot = size_t(random.range(0, 4));
            switch (random.range(0, 6)) {
            case 0: // another player has joined
                room.uids[slot] = other;
                break;
            case 1: // another player has left
                room.uids[slot].clear();
                break;
            case 2: // this player has created the room
                room.creator = player.uid;
                room.uids[slot] = player.uid;
                break;
            case 3: // the match starts with these players
                room.state = Room::Started;
                room.uids = {player.uid, other, player.uid, other};
                break;
            case 4: // the bet has changed
                room.betId = random.range(0, 20);
                room.uids[slot] = player.uid;
                break;
            default: // there is no room
                room = {};
            }
            return true;
        },
        NotCounted);
}

void RoomsTrial::write(const Path& path, std::function<bool(Room&)> edit, int* count) {
    referenceTo(path).transaction(
        &cloud(),
        [edit](Json& value) {
            auto room = value.is_null() ? Room() : readRecord<Room>(value).value_or(Room());
            bool isWanted = edit(room); // false cancels the transaction
            value = recordJson(room);
            return isWanted;
        },
        [count](bool written, auto&) {
            if (written && count) ++*count;
        });
}

Path RoomsTrial::randomRoom() {
    return {"lobby", Room::nodeOf(random.range(0, 3)),
            std::to_string(10000000 + random.range(0, RoomIdCount))};
}

// --- Faults of connections, servers and apps

void RoomsTrial::causeFaults(Player& player) {
    if (onceIn(30)) {
        ++faults.cuts; // cuts all open connections
        ++outcome.cuts;
    }
    if (onceIn(500)) { // a single server starts again at once
        servers.kill(random.range(0, options.servers) + 1, options.servers > 1 ? random.between(0, 30) : 0);
        ++outcome.kills;
    }
    if (!player.app) return;
    if (onceIn(60)) { // the player returns to the home screen, even from a room or a match
        App::Enter in(*player.app);
        ownPresence().Current_Presence(ConstantsMp::PRESENCE_AT_HOME);
    }
    bool hasCrashed = onceIn(100);
    if (!hasCrashed) return;
    ++outcome.endedApps;
    player.app.reset();
    player.awayUntil = outcome.seconds + random.between(0, 200);
}

// --- Checks

std::string RoomsTrial::checkCoins() {
    servers.restartAll();
    for (auto& server : servers.all) server->finish(); // stores all changes in `database`
    int64_t owned = 0, expected = int64_t(players.size()) * data->account->coins + givenCoins;
    std::map<std::string, int> rooms;
    for (auto& [path, row] : database->rows) {
        if (row.text.empty()) continue;
        if (isRoom(path)) {
            auto room = readRecordText<Room>(row.text).value();
            for (auto& uid : room.uids)
                if (room.state == Room::Open && !uid.empty() && ++rooms[uid] > 1)
                    return "somebody is in two rooms";
        }
        if (!path.starts_with("default/A/")) continue; // not a match
        auto match = Json::parse(row.text);
        // A `Users_Node`: "b" is the bet, and "t" is 1 for a private match.
        auto users = match.value("/O/U"_json_pointer, Json());
        if (users.is_null()) continue; // the match hasn't begun
        auto* bet = findBet(data->bets, users["b"]);
        auto& payments = matches[path] = {};
        auto result = readRecord<WinnerNode>(match["O"].value("W", Json::object())).value();
        int64_t prize = result.winAmount[0];
        size_t seats = match.contains("u4") ? 4 : 2;
        for (size_t seat = 0; seat < seats; ++seat) {
            payments.fees += bet->fee;
            std::string key{"ijkl"[seat]};
            // Players who leave the match early are listed in "/P/T".
            bool isOut = match.value(Json::json_pointer("/P/T/" + key), 0) == 1;
            if (result.winner_id.empty() || isOut) continue;
            bool hasWon = (result.winner_id[0] - key[0]) % 2 == 0; // partners sit opposite each other
            // A winner above the daily limit gets the fee back. In a private match, the loser does, too.
            bool isPrivate = users["t"] == 1;
            size_t opponent = (seat + 3) % seats; // the neighbouring seat
            bool getsFeeBack = isPrivate && (!prize || result.isUnpaid[opponent]);
            if (hasWon && !result.isUnpaid[seat])
                payments.prizes += prize;
            else if (hasWon || getsFeeBack)
                payments.prizes += bet->fee;
        }
    }
    outcome.matchesBegun = int(matches.size());
    outcome.matchesEnded =
        int(std::ranges::count_if(matches, [](auto& one) { return one.second.prizes > 0; }));
    for (auto& [path, payments] : matches) expected += payments.prizes - payments.fees;
    for (auto& player : players) {
        auto coins = read("default/Y/" + player.uid)["m"]["c"].get<int64_t>(); // the player's balance
        owned += coins;
        if (coins < 0) return "somebody owes coins";
        // Give coins to players who have few left, but not to all of them, so that the trial always has
        // players who can't pay.
        if (coins > 2000 || onceIn(4)) continue;
        constexpr int Gift = 10'000;
        servers.all.front()->change([&](Change& change) {
            change.add({"default", "Y", player.uid, "m", "c"}, Gift);
        });
        givenCoins += Gift;
    }
    if (owned != expected)
        return "they own " + std::to_string(owned) + " coins instead of " + std::to_string(expected);
    return {};
}

/// Ends the apps of all players for good. Then checks that the server ends all matches and closes all rooms.
std::string RoomsTrial::checkEnd() {
    for (auto& player : players) {
        player.app.reset();
        player.awayUntil = INFINITY;
    }
    // 15 minutes are enough, because a room waits only 10 minutes for an absent creator.
    for (int minutes = 0; minutes < 15; ++minutes) {
        step(60);
        if (auto fault = checkCoins(); !fault.empty()) return fault;
    }
    if (outcome.matchesEnded != outcome.matchesBegun) return "a match never ends";
    for (auto& [path, row] : database->rows) // the text of a deleted record is empty
        if (isRoom(path) && !row.text.empty() && readRecordText<Room>(row.text)->state == Room::Open)
            return "a room is still open without any players";
    return {};
}
