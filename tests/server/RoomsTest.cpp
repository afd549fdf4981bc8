#include "backend/cloud/Cloud.h"
#include "duel/RoomsTrial.h"
#include "records/AuthUser.h"
#include "records/GameTypes.h"
#include "records/Room.h"
#include "server/Players.h"
#include "server/match/Search.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/MatchesData.h"
#include "server/records/Change.h"

namespace {

constexpr const char* RoomId = "12345678";

/// `PlayerStatus::matchId` if the match that a player waits for won't take place.
constexpr const char* NoMatch = "-1";

/// Fixture with players in private rooms. They send the same requests as the real app.
struct RoomsTest : Players {
    static constexpr int64_t Fee = 1000, Prize = 1800; ///< of the bet `SmallBet`

    std::string roomPath(int kind, const char* id = RoomId) {
        return std::string("lobby/") + Room::nodeOf(kind) + "/" + id;
    }
    Room room(int kind, const char* id = RoomId) { return read<Room>(roomPath(kind, id)); }
    bool roomExists(int kind, const char* id = RoomId) { return !serverValue(roomPath(kind, id)).is_null(); }

    /// Changes a room with `edit`, on behalf of this player. Returns whether the server accepts the change.
    bool editRoomJson(Player& player, int kind, const std::function<void(Json&)>& edit,
                      const char* id = RoomId) {
        Game::In in(*player.game);
        Replies<bool> written;
        (cloud().database("lobby") / Room::nodeOf(kind) / id)
            .transaction(
                &cloud(),
                [&](Json& value) {
                    edit(value);
                    return true;
                },
                [&](bool done, auto&) { written.all->push_back(done); });
        return waitForReply(written);
    }
    bool editRoom(Player& player, int kind, const std::function<void(Room&)>& edit, const char* id = RoomId) {
        return editRoomJson(
            player, kind,
            [&](Json& value) {
                auto room = value.is_null() ? Room() : readRecord<Room>(value).value();
                edit(room);
                value = recordJson(room);
            },
            id);
    }
    bool createRoom(Player& player, int kind, int bet = SmallBet, const char* id = RoomId) {
        return editRoom(
            player, kind,
            [&](Room& room) {
                room = {.creator = player.uid, .betId = bet, .variant = 0};
                takeSlot(room, player, 0);
            },
            id);
    }
    bool joinRoom(Player& player, int kind, int slot = 1, const char* id = RoomId) {
        return editRoom(
            player, kind, [&](Room& room) { takeSlot(room, player, size_t(slot)); }, id);
    }
    /// Writes the player into a slot, with a false name and false statistics.
    static void takeSlot(Room& room, const Player& player, size_t slot) {
        room.uids[slot] = player.uid;
        room.versions[slot] = 749;
        room.chatAllowed[slot] = 1;
        room.names[slot] = "somebody else";
        room.streaks[slot] = 99;
    }
    bool leaveRoom(Player& player, int kind) {
        return editRoom(player, kind,
                        [&](Room& room) { room.uids[size_t(room.slotOf(player.uid))].clear(); });
    }
    bool startMatch(Player& creator, int kind, const char* id = RoomId) {
        return editRoom(
            creator, kind, [](Room& room) { room.state = Room::Started; }, id);
    }

    /// All players join their match, which then begins. The second and the fourth player leave, so the others
    /// win.
    void playMatch(std::vector<Player> players) {
        for (auto& player : players) {
            takeSeat(player);
            EXPECT_TRUE(join(player));
        }
        EXPECT_EQ(matchState(players[0]), MatchIsRunning);
        recordEnoughShots(players[0]);
        for (size_t i = 1; i < players.size(); i += 2) EXPECT_TRUE(leaveMatch(players[i]));
        EXPECT_EQ(matchState(players[0]), MatchIsOver);
    }
};

// Friends meet in a private room, until its creator starts their match. A `Duel` is a room for two players.
TEST_F(RoomsTest, FriendsPlayInARoomForCoinsOnly) {
    auto creator = newPlayer(), guest = newPlayer(), late = newPlayer();
    EXPECT_TRUE(createRoom(creator, Room::Duel));
    EXPECT_TRUE(joinRoom(guest, Room::Duel));
    EXPECT_TRUE(joinRoom(guest, Room::Duel)) << "the guest is already in the room";
    auto seen = room(Room::Duel);
    EXPECT_EQ(seen.memberCount(), 2);
    EXPECT_EQ(seen.slotOf(guest.uid), 1);
    EXPECT_EQ(seen.names[1], read<AuthUser>("default/E/" + guest.uid).name)
        << "the name comes from the account, not from the game";
    EXPECT_EQ(seen.streaks[1], 0) << "and so does the number of wins in a row";
    EXPECT_EQ(seen.versions[1], 749);

    EXPECT_FALSE(startMatch(guest, Room::Duel)) << "only the creator can start the match";
    EXPECT_TRUE(startMatch(creator, Room::Duel));
    EXPECT_EQ(status(creator).ownSeat, "i");
    EXPECT_EQ(status(guest).ownSeat, "j");
    EXPECT_EQ(status(guest).matchId, status(creator).matchId);
    EXPECT_EQ(status(guest).opponentOrPartner.value().name, seen.names[0]);
    EXPECT_EQ(status(guest).isPrivateMatch, 1);
    EXPECT_EQ(status(guest).gameType, int(GameTypeEnum::PRIVATE));
    EXPECT_EQ(coins(guest), StartCoins) << "players pay when all have joined the match";
    EXPECT_FALSE(joinRoom(late, Room::Duel)) << "the match has already started";

    auto expected = stats(creator);
    playMatch({creator, guest});
    expected.totalCoins += Prize - Fee;
    EXPECT_EQ(stats(creator), expected) << "a match of friends brings no experience, and no streak";
    EXPECT_EQ(coins(guest), StartCoins - Fee);

    EXPECT_TRUE(createRoom(creator, Room::Duel, ClassicBet)) << "the creator can open the room again";
    EXPECT_TRUE(joinRoom(late, Room::Duel));
    EXPECT_EQ(room(Room::Duel).betId, ClassicBet);
}

// When all friends are in a private room, its creator starts the match. Then they have to join it.
TEST_F(RoomsTest, RoomOfAMatchThatNeverBeganIsDeleted) {
    auto creator = newPlayer(), guest = newPlayer();
    createRoom(creator, Room::Duel);
    joinRoom(guest, Room::Duel);
    startMatch(creator, Room::Duel);
    wait(70); // no player joins the match within its time limit of a minute
    EXPECT_TRUE(status(creator).matchId.empty());
    setPresence(creator, AtHome);
    EXPECT_FALSE(roomExists(Room::Duel)) << "a room ends when its creator leaves it";
}

// Players can only add and remove themselves, and must have the coins for the fee. Only the creator can start
// the match, and only in a full room.
TEST_F(RoomsTest, InvalidWritesAreRejected) {
    auto creator = newPlayer(), guest = newPlayer(), other = newPlayer(), poor = newPlayer();
    setCoins(poor, Fee - 1);
    EXPECT_TRUE(createRoom(creator, Room::Teams));
    EXPECT_TRUE(joinRoom(guest, Room::Teams));

    auto startTheMatch = [](Room& room) { room.state = Room::Started; };
    auto createRoomOf = [](const Player& owner, int bet = SmallBet) {
        return [uid = owner.uid, bet](Room& room) {
            room = {.creator = uid, .betId = bet};
            room.uids[0] = uid;
        };
    };
    struct Case {
        const char* what;
        Player& player;
        int kind; ///< the test's only room is of the kind `Teams`
        std::function<void(Room&)> edit;
        const char* id = RoomId;
    };
    const Case cases[] = {
        {"takes the creator's slot", other, Room::Teams, [&](Room& room) { takeSlot(room, other, 0); }},
        {"takes a guest's slot", other, Room::Teams, [&](Room& room) { takeSlot(room, other, 1); }},
        {"brings another player", other, Room::Teams, [&](Room& room) { takeSlot(room, poor, 2); }},
        {"removes another player", other, Room::Teams, [](Room& room) { room.uids[1].clear(); }},
        {"joins, but can't pay", poor, Room::Teams, [&](Room& room) { takeSlot(room, poor, 2); }},
        {"creates a room, but can't pay", poor, Room::Duel, createRoomOf(poor)},
        {"starts the creator's match", guest, Room::Teams, startTheMatch},
        {"starts with two of four players", creator, Room::Teams, startTheMatch},
        {"creates a room for another player", other, Room::Duel, createRoomOf(creator)},
        {"creates a room with an unknown bet", other, Room::Duel, createRoomOf(other, 12345)},
        {"uses a letter in the room's number", other, Room::Teams, createRoomOf(other), "12345678A"},
        {"uses a name instead of a number", other, Room::Duel, createRoomOf(other), "room1234"},
    };
    auto before = serverValue(roomPath(Room::Teams));
    for (auto& [what, player, kind, edit, id] : cases) {
        EXPECT_FALSE(editRoom(player, kind, edit, id)) << what;
        EXPECT_EQ(serverValue(roomPath(Room::Teams)), before) << what;
        EXPECT_FALSE(roomExists(Room::Duel)) << what;
    }
    EXPECT_FALSE(editRoomJson(other, Room::Teams, [](Json& room) { room = nullptr; })) << "deletes it";

    // The server accepts that this player enters the room, but ignores all other changes in the same write.
    EXPECT_TRUE(editRoom(other, Room::Teams, [&](Room& room) {
        room.uids[1] = poor.uid;
        room.creator = other.uid;
        room.betId = ClassicBet;
        takeSlot(room, other, 2);
    }));
    auto now = room(Room::Teams);
    EXPECT_THAT(now.uids, testing::ElementsAre(creator.uid, guest.uid, other.uid, ""));
    EXPECT_EQ(now.creator, creator.uid);
    EXPECT_EQ(now.betId, SmallBet);
}

TEST_F(RoomsTest, OneOfTwoGetsTheLastSlot) {
    auto creator = newPlayer(), first = newPlayer(), second = newPlayer();
    createRoom(creator, Room::Duel);
    int joined = 0, rejected = 0;
    for (auto* player : {&first, &second}) { // both send their request before the server has answered
        Game::In in(*player->game);
        (cloud().database("lobby") / "R" / RoomId) // "R" has the rooms for two players
            .transaction(
                &cloud(),
                [uid = player->uid](Json& value) {
                    auto room = readRecord<Room>(value).value();
                    int slot = room.freeSlot(Room::Duel);
                    if (slot > 0) room.uids[size_t(slot)] = uid;
                    value = recordJson(room);
                    return slot > 0;
                },
                [&](bool done, auto&) { ++(done ? joined : rejected); });
    }
    wait(1);
    EXPECT_EQ(joined, 1);
    EXPECT_EQ(rejected, 1);
}

TEST_F(RoomsTest, PlayersWhoHaveGoneAreRemovedFromTheirRoom) {
    auto creator = newPlayer(), guest = newPlayer();
    constexpr const char* OtherRoom = "87654321";
    auto gather = [&] {
        for (auto* one : {&creator, &guest}) setPresence(*one, InAMatch);
        EXPECT_TRUE(createRoom(creator, Room::Duel));
        EXPECT_TRUE(joinRoom(guest, Room::Duel));
    };
    auto members = [&] { return room(Room::Duel).memberCount(); };

    gather();
    EXPECT_TRUE(leaveRoom(guest, Room::Duel));
    EXPECT_EQ(members(), 1);
    EXPECT_TRUE(joinRoom(guest, Room::Duel));
    EXPECT_TRUE(createRoom(guest, Room::Duel, SmallBet, OtherRoom));
    EXPECT_EQ(members(), 1) << "a player can be in only one room";
    EXPECT_TRUE(joinRoom(guest, Room::Duel));
    EXPECT_FALSE(roomExists(Room::Duel, OtherRoom));
    EXPECT_EQ(search(guest)["s"], true);
    EXPECT_EQ(members(), 1) << "a player who searches for an opponent leaves the room";

    gather();
    setPresence(guest, AtHome);
    EXPECT_EQ(members(), 1) << "on the home screen, a player isn't in a room";
    setPresence(creator, AtHome);
    EXPECT_FALSE(roomExists(Room::Duel)) << "a room ends when its creator leaves it";

    // While the room isn't full, its creator can be away for ten minutes, for example to send the room's
    // number.
    setPresence(creator, InAMatch);
    EXPECT_TRUE(createRoom(creator, Room::Duel));
    setPresence(creator, Away);
    wait(8 * 60);
    gather();

    // In a full room, each player can be away for ninety seconds.
    setPresence(creator, Away);
    wait(60);
    EXPECT_EQ(members(), 2);
    setPresence(creator, InAMatch);
    wait(60);
    EXPECT_EQ(members(), 2);
    restart(*creator.game); // a killed game counts as away after thirty seconds
    wait(30 + 90 + 5);
    EXPECT_FALSE(roomExists(Room::Duel));

    EXPECT_TRUE(createRoom(guest, Room::Duel));
    server->change(
        [&](Change& change) { change.setDeadline(Path::parse(roomPath(Room::Duel)), change.now + 1); });
    wait(1);
    EXPECT_FALSE(roomExists(Room::Duel)) << "the room's deadline, usually a day, is over";
    EXPECT_TRUE(serverValue("system/rooms/" + guest.uid).is_null());
}

TEST_F(RoomsTest, PlayersOfALostRoomCanEnterAnotherOne) {
    auto creator = newPlayer(), guest = newPlayer();
    createRoom(creator, Room::Duel);
    joinRoom(guest, Room::Duel);
    EXPECT_EQ(serverValue("system/rooms/" + guest.uid), roomPath(Room::Duel))
        << "earlier versions of the server must be able to read this value, too";
    setServerValue(roomPath(Room::Duel), nullptr);
    EXPECT_TRUE(createRoom(guest, Room::Duel, SmallBet, "87654321"));
}

// In a room of the kind `Duel`, two friends play against each other. In a `Pair`, they search for opponents.
TEST_F(RoomsTest, MatchStartsOnlyIfAllPlayersCanPay) {
    auto creator = newPlayer(), guest = newPlayer();
    for (int kind : {int(Room::Duel), int(Room::Pair)}) {
        createRoom(creator, kind);
        joinRoom(guest, kind);
        setCoins(guest, Fee - 1);
        EXPECT_TRUE(startMatch(creator, kind)) << "the request is valid, but it starts no match";
        EXPECT_EQ(status(creator).matchId, NoMatch);
        EXPECT_EQ(status(guest).matchId, NoMatch);
        EXPECT_EQ(coins(creator), StartCoins);
        EXPECT_EQ(room(kind).state, Room::Open);

        for (auto* one : {&guest, &creator}) setPresence(*one, AtHome);
        EXPECT_FALSE(roomExists(kind));
        setCoins(guest, StartCoins);
        EXPECT_TRUE(createRoom(creator, kind));
        EXPECT_TRUE(status(creator).matchId.empty()) << "otherwise the old status would end the new room";
    }
}

// Partners sit across from each other. The seats around the board are "i", "j", "k" and "l".
TEST_F(RoomsTest, FourFriendsPlaySlotsOneAndThreeAgainstTheOthers) {
    std::vector<Player> friends;
    for (int i = 0; i < 4; ++i) friends.push_back(newPlayer());
    createRoom(friends[0], Room::Teams);
    for (int slot : {2, 3, 1}) EXPECT_TRUE(joinRoom(friends[size_t(slot)], Room::Teams, slot));
    EXPECT_TRUE(startMatch(friends[0], Room::Teams));
    for (size_t slot = 0; slot < 4; ++slot) {
        auto match = status(friends[slot]);
        EXPECT_EQ(match.ownSeat, std::string(1, "ijkl"[slot]));
        EXPECT_EQ(match.privateRoomType(), Room::Teams);
        EXPECT_EQ(match.otherPlayers.size(), 3u);
    }
    playMatch(friends); // the first and the third player win
    EXPECT_EQ(coins(friends[2]), StartCoins - Fee + Prize);
    EXPECT_EQ(coins(friends[3]), StartCoins - Fee);
}

// Matches of four can have opening hours. For pairs of friends, only those of classic carrom count. The test
// runs at midnight, when all are closed.
TEST_F(RoomsTest, OnlyTheHoursOfClassicCarromLimitAPair) {
    auto& hours = *data->configured;
    hours.carromCnf2vs2.Live = hours.freestyleCnf2vs2.Live = false; // `Live` means "always open"
    constexpr auto ClassicCarrom = GameModeEnum::BW;
    for (auto variant : {ClassicCarrom, GameModeEnum::FREESTYLE}) {
        auto creator = newPlayer(), guest = newPlayer();
        editRoom(creator, Room::Pair, [&](Room& room) {
            room = {.creator = creator.uid, .betId = ClassicBet, .variant = int(variant)};
            takeSlot(room, creator, 0);
        });
        joinRoom(guest, Room::Pair);
        startMatch(creator, Room::Pair);
        bool isSearching = status(creator).isPairing;
        EXPECT_EQ(isSearching, variant != ClassicCarrom);
        leaveRoom(creator, Room::Pair);
    }
}

TEST_F(RoomsTest, PairMeetsAnotherPairOrTwoSinglePlayers) {
    // Returns two friends who search for opponents.
    auto newPair = [&](const char* id) {
        std::vector<Player> two{newPlayer(), newPlayer()};
        createRoom(two[0], Room::Pair, SmallBet, id);
        joinRoom(two[1], Room::Pair, 1, id);
        EXPECT_TRUE(startMatch(two[0], Room::Pair, id));
        return two;
    };
    auto newSinglePlayer = [&] {
        auto single = newPlayer();
        search(single, {.seats = 4});
        return single;
    };
    auto sideOf = [&](const Player& player) { return std::string("ijkl").find(status(player).ownSeat) % 2; };

    auto first = newPair("10000000");
    for (auto& one : first) {
        auto pair = status(one);
        constexpr int PairIsComplete = 2;
        EXPECT_TRUE(pair.isPairing && pair.pairingState == PairIsComplete && pair.matchId.empty())
            << "the pair is still searching";
        EXPECT_EQ(pair.privateRoomType(), Room::Pair);
        EXPECT_FALSE(pair.opponentOrPartner.value().name.empty()) << "the friend's name";
    }
    server->change([&](Change& change) {
        auto waiting = Search::incompleteMatches(change);
        ASSERT_EQ(waiting.size(), 1u);
        EXPECT_EQ(waiting[0].missingPlayers, 2) << "automatic players may come too";
    });

    auto single = newSinglePlayer();
    EXPECT_TRUE(status(single).matchId.empty());
    auto second = newPair("20000000");
    EXPECT_EQ(status(second[0]).matchId, status(first[0]).matchId)
        << "next to the single player, there was only one free seat";
    EXPECT_EQ(sideOf(first[0]), sideOf(first[1])) << "friends are partners";
    EXPECT_NE(sideOf(first[0]), sideOf(second[0]));
    EXPECT_FALSE(status(first[0]).isPairing || status(first[0]).opponentOrPartner);
    EXPECT_EQ(status(first[0]).privateRoomType(), Room::Pair);

    auto third = newPair("30000000");
    auto otherSingle = newSinglePlayer();
    EXPECT_EQ(status(otherSingle).matchId, status(third[0]).matchId) << "a pair, and two single players";
    EXPECT_EQ(sideOf(otherSingle), sideOf(single));
    EXPECT_EQ(status(otherSingle).privateRoomType(), 0) << "the player doesn't come from a room";
    std::vector<Player> players{third[0], third[1], single, otherSingle};
    std::ranges::sort(players, {}, [&](auto& one) { return status(one).ownSeat; });
    playMatch(players);
    for (auto& one : players) {
        bool isInPair = one.uid == third[0].uid || one.uid == third[1].uid;
        EXPECT_EQ(stats(one).totalPlayed, 1);
        EXPECT_EQ(stats(one).xp == 0, isInPair) << "with a friend there is no experience";
    }

    auto parted = newPair("40000000");
    setPresence(parted[0], AtHome);
    EXPECT_EQ(status(parted[1]).matchId, NoMatch) << "a player without the friend gets no match";

    // Of these two pairs, one player doesn't join the match.
    auto incomplete = newPair("50000000"), complete = newPair("60000000");
    for (auto* one : {&incomplete[0], &complete[0], &complete[1]}) {
        takeSeat(*one);
        EXPECT_TRUE(join(*one));
    }
    wait(21); // players have 20 seconds to join
    EXPECT_EQ(status(incomplete[0]).matchId, NoMatch) << "the friend hasn't joined the match";
    EXPECT_EQ(status(incomplete[1]).matchId, NoMatch) << "otherwise the friend would later wait alone";
    EXPECT_TRUE(status(complete[1]).matchId.empty()) << "the complete pair is searching again";
    setPresence(complete[1], Away);
    setPresence(complete[1], InAMatch);
    EXPECT_EQ(status(complete[1]).matchId, NoMatch) << "but not while one of them is away";
}

// Two friends search for opponents together. The search ends if one of them goes offline.
TEST_F(RoomsTest, AbsentFriendIsNotifiedThatTheSearchIsOver) {
    auto creator = newPlayer(), guest = newPlayer();
    createRoom(creator, Room::Pair);
    joinRoom(guest, Room::Pair);
    setPresence(guest, Away);
    startMatch(creator, Room::Pair);
    setPresence(guest, InAMatch);
    EXPECT_TRUE(status(guest).isPairing) << "the player can join the search";
    setPresence(guest, Away);
    setPresence(guest, InAMatch);
    EXPECT_EQ(status(guest).matchId, NoMatch);
}

// For five seconds, players who want a rematch can only meet the players of their last match.
TEST_F(RoomsTest, PlayersGetTheirRematchAlthoughOthersWait) {
    for (int seats : {2, 4}) {
        std::vector<Player> players;
        const WantedMatch sameMatch{.seats = seats};
        for (int i = 0; i < seats; ++i) search(players.emplace_back(newPlayer()), sameMatch);
        auto requestRematch = [&](size_t i) { // the players of a match are "p1" to "p4"
            return writeInMatch(players[i], "Re/p" + std::to_string(i + 1), 1);
        };
        auto playFoundMatch = [&] {
            for (auto& one : players) takeSeat(one);
            std::ranges::sort(players, {}, &Player::seat);
            playMatch(players);
        };
        playFoundMatch();
        for (size_t i = 0; i < players.size(); ++i) EXPECT_TRUE(requestRematch(i));

        auto waiting = newPlayer(), next = newPlayer();
        search(waiting, sameMatch);
        for (auto& one : players) {
            EXPECT_TRUE(status(one).matchId.empty() || status(one).matchState == MatchIsOver)
                << "the search waits for the others who want a rematch";
            search(one, sameMatch);
        }
        EXPECT_EQ(status(players[0]).matchId, status(players[1]).matchId);
        EXPECT_FALSE(status(players[0]).matchId.empty());
        EXPECT_TRUE(status(waiting).matchId.empty());
        if (seats == 4) continue;

        // Both want another rematch, but only one of them searches for it.
        playFoundMatch();
        EXPECT_TRUE(requestRematch(0) && requestRematch(1));
        search(players[0]);
        wait(4);
        EXPECT_TRUE(status(waiting).matchId.empty());
        wait(2);
        EXPECT_EQ(status(waiting).matchId, status(players[0]).matchId) << "the five seconds are over";
        search(players[1]);
        search(next);
        EXPECT_EQ(status(next).matchId, status(players[1]).matchId)
            << "there is no wait for a player who has gone";
    }
}

/// `carrom-duel rooms` runs the same test for longer.
TEST_F(RoomsTest, CoinsAreCorrectAfterRandomActionsInRooms) {
    for (uint64_t seed : {5, 7}) {
        auto outcome = RoomsTrial({.rooms = 160, .seed = seed}, data).run();
        EXPECT_EQ(outcome.fault, "") << seed;
        // With fewer matches and invalid messages, the run would test little.
        EXPECT_GT(outcome.matchesEnded, 10);
        EXPECT_GT(outcome.falseMessages, 10);
        // In the second run, players begin with few coins, and some winners reach the daily limit.
        data->account->coins = data->matches->wonCoins = 3000;
    }
}

} // namespace
