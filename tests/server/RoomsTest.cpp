#include "backend/cloud/Cloud.h"
#include "backend/hub/OwnPresence.h"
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

constexpr const char* Id = "12345678";

/// Fixture with players in private rooms. They send the same requests as the real app.
struct RoomsTest : Players {
    std::string placeOf(int kind, const char* id = Id) {
        return std::string("lobby/") + Room::nodeOf(kind) + "/" + id;
    }
    Room room(int kind, const char* id = Id) { return read<Room>(placeOf(kind, id)); }

    /// Changes a room with `edit`, on behalf of this player. Returns whether the server accepts the change.
    bool write(Player& who, int kind, const std::function<void(Json&)>& edit, const char* id = Id) {
        Game::In in(*who.game);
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
    bool write(Player& who, int kind, const std::function<void(Room&)>& edit, const char* id = Id) {
        return write(
            who, kind,
            [&](Json& value) {
                auto room = value.is_null() ? Room() : readRecord<Room>(value).value();
                edit(room);
                value = recordJson(room);
            },
            id);
    }
    bool make(Player& who, int kind, int bet = Small, const char* id = Id) {
        return write(
            who, kind,
            [&](Room& room) {
                room = {.creator = who.uid, .betId = bet, .variant = 0};
                enter(room, who, 0);
            },
            id);
    }
    bool join(Player& who, int kind, int slot = 1, const char* id = Id) {
        return write(
            who, kind, [&](Room& room) { enter(room, who, size_t(slot)); }, id);
    }
    static void enter(Room& room, const Player& who, size_t slot) {
        room.uids[slot] = who.uid;
        room.versions[slot] = 749;
        room.chatAllowed[slot] = 1;
        room.names[slot] = "somebody else";
        room.streaks[slot] = 99;
    }
    bool leave(Player& who, int kind, const char* id = Id) {
        return write(
            who, kind, [&](Room& room) { room.uids[size_t(room.slotOf(who.uid))].clear(); }, id);
    }
    void setPresence(Player& who, int presence) {
        {
            Game::In in(*who.game);
            ownPresence().Current_Presence(presence);
        }
        wait(0.2);
    }
    void playOut(std::vector<Player> all);
    bool start(Player& who, int kind) {
        return write(who, kind, [](Room& room) { room.state = Room::Started; });
    }
};

/// Starts the match with all players. Then one side leaves, which ends the match.
void RoomsTest::playOut(std::vector<Player> all) {
    for (auto& one : all) {
        takeSeat(one);
        EXPECT_TRUE(Players::join(one));
    }
    EXPECT_EQ(serverValue(at(all[0], "s")), 2);
    recordEnoughShots(all[0]);
    for (size_t i = 1; i < all.size(); i += 2) EXPECT_TRUE(Players::write(all[i], "P/T/" + all[i].key, 1));
    EXPECT_EQ(serverValue(at(all[0], "s")), 4);
}

TEST_F(RoomsTest, FriendsPlayInARoomForCoinsOnly) {
    auto creator = player(), guest = player(), late = player();
    EXPECT_TRUE(make(creator, Room::Duel));
    EXPECT_TRUE(join(guest, Room::Duel));
    EXPECT_TRUE(join(guest, Room::Duel)) << "the guest is already in the room";
    auto seen = room(Room::Duel);
    EXPECT_EQ(seen.memberCount(), 2);
    EXPECT_EQ(seen.slotOf(guest.uid), 1);
    EXPECT_EQ(seen.names[1], read<AuthUser>("default/E/" + guest.uid).name)
        << "the name comes from the account, not from the game";
    EXPECT_EQ(seen.streaks[1], 0);
    EXPECT_EQ(seen.versions[1], 749);

    EXPECT_FALSE(start(guest, Room::Duel)) << "only the creator can start the match";
    EXPECT_TRUE(start(creator, Room::Duel));
    EXPECT_EQ(status(creator).ownSeat, "i");
    EXPECT_EQ(status(guest).ownSeat, "j");
    EXPECT_EQ(status(guest).matchId, status(creator).matchId);
    EXPECT_EQ(status(guest).opponentOrPartner.value().name, seen.names[0]);
    EXPECT_EQ(status(guest).isPrivateMatch, 1);
    EXPECT_EQ(status(guest).gameType, int(GameTypeEnum::PRIVATE));
    EXPECT_EQ(coins(guest), 25000) << "players pay when all have joined the match";
    EXPECT_FALSE(join(late, Room::Duel)) << "the match has already started";

    auto before = read<MultiplayerStats_Node>("default/Y/" + creator.uid + "/m");
    playOut({creator, guest});
    takeSeat(creator);
    before.totalCoins += 800;
    EXPECT_EQ(read<MultiplayerStats_Node>("default/Y/" + creator.uid + "/m"), before);
    EXPECT_EQ(coins(guest), 24000);

    EXPECT_TRUE(make(creator, Room::Duel, Classic)) << "the same room once more";
    EXPECT_TRUE(join(late, Room::Duel));
    EXPECT_EQ(room(Room::Duel).betId, Classic);
}

TEST_F(RoomsTest, RoomOfAMatchThatNeverBeganIsDeleted) {
    auto creator = player(), guest = player();
    make(creator, Room::Duel);
    join(guest, Room::Duel);
    start(creator, Room::Duel);
    wait(70); // no player has joined the match
    EXPECT_TRUE(status(creator).matchId.empty());
    setPresence(creator, 1);
    EXPECT_TRUE(serverValue(placeOf(Room::Duel)).is_null());
}

TEST_F(RoomsTest, InvalidWritesAreRejected) {
    auto creator = player(), guest = player(), other = player(), poor = player();
    setServerValue("default/Y/" + poor.uid + "/m/c", 999);
    EXPECT_TRUE(make(creator, Room::Teams));
    EXPECT_TRUE(join(guest, Room::Teams));
    struct Case {
        const char* what;
        Player& who;
        int kind;
        std::function<void(Room&)> edit;
        const char* id = Id;
    };
    auto asNew = [&](const Player& who, int bet = Small) {
        return [&, bet](Room& room) {
            room = {.creator = who.uid, .betId = bet};
            room.uids[0] = who.uid;
        };
    };
    const Case cases[] = {
        {"takes the creator's slot", other, Room::Teams, [&](Room& room) { enter(room, other, 0); }},
        {"takes a guest's slot", other, Room::Teams, [&](Room& room) { enter(room, other, 1); }},
        {"brings somebody", other, Room::Teams, [&](Room& room) { enter(room, poor, 2); }},
        {"puts somebody out", other, Room::Teams, [](Room& room) { room.uids[1].clear(); }},
        {"can't pay", poor, Room::Teams, [&](Room& room) { enter(room, poor, 2); }},
        {"can't pay his own", poor, Room::Duel, asNew(poor)},
        {"starts another's", guest, Room::Teams, [](Room& room) { room.state = Room::Started; }},
        {"starts too early", creator, Room::Teams, [](Room& room) { room.state = Room::Started; }},
        {"makes one for another", other, Room::Duel, asNew(creator)},
        {"makes one without a bet", other, Room::Duel, asNew(other, 12345)},
        {"makes one for a letter", other, Room::Teams, asNew(other), "12345678A"},
        {"makes one for a name", other, Room::Duel, asNew(other), "room1234"},
    };
    auto before = serverValue(placeOf(Room::Teams));
    for (auto& [what, who, kind, edit, id] : cases) {
        EXPECT_FALSE(write(who, kind, edit, id)) << what;
        EXPECT_EQ(serverValue(placeOf(Room::Teams)), before) << what;
        EXPECT_TRUE(serverValue(placeOf(Room::Duel)).is_null()) << what;
    }
    EXPECT_FALSE(write(other, Room::Teams, [](Json& room) { room = nullptr; }));

    // The server accepts that this player enters the room, but ignores all other changes in the same write.
    EXPECT_TRUE(write(other, Room::Teams, [&](Room& room) {
        room.uids[1] = poor.uid;
        room.creator = other.uid;
        room.betId = Classic;
        enter(room, other, 2);
    }));
    auto now = room(Room::Teams);
    EXPECT_THAT(now.uids, testing::ElementsAre(creator.uid, guest.uid, other.uid, ""));
    EXPECT_EQ(now.creator, creator.uid);
    EXPECT_EQ(now.betId, Small);
}

TEST_F(RoomsTest, OneOfTwoGetsTheLastSlot) {
    auto creator = player(), first = player(), second = player();
    make(creator, Room::Duel);
    int in = 0, full = 0;
    for (auto* who : {&first, &second}) {
        Game::In entered(*who->game);
        (cloud().database("lobby") / "R" / Id)
            .transaction(
                &cloud(),
                [uid = who->uid](Json& value) {
                    auto room = readRecord<Room>(value).value();
                    int slot = room.freeSlot(Room::Duel);
                    if (slot > 0) room.uids[size_t(slot)] = uid;
                    value = recordJson(room);
                    return slot > 0;
                },
                [&](bool done, auto&) { ++(done ? in : full); });
    }
    wait(1);
    EXPECT_EQ(in, 1);
    EXPECT_EQ(full, 1);
}

TEST_F(RoomsTest, PlayersWhoHaveGoneAreRemovedFromTheirRoom) {
    auto creator = player(), guest = player(), other = player();
    auto gather = [&] {
        for (auto* one : {&creator, &guest}) setPresence(*one, 2);
        EXPECT_TRUE(make(creator, Room::Duel));
        EXPECT_TRUE(join(guest, Room::Duel));
    };
    auto members = [&] { return room(Room::Duel).memberCount(); };

    gather();
    EXPECT_TRUE(leave(guest, Room::Duel));
    EXPECT_EQ(members(), 1);
    EXPECT_TRUE(join(guest, Room::Duel));
    EXPECT_TRUE(make(guest, Room::Duel, Small, "87654321")) << "the guest now has another room";
    EXPECT_EQ(members(), 1);
    EXPECT_TRUE(join(guest, Room::Duel));
    EXPECT_TRUE(serverValue(placeOf(Room::Duel, "87654321")).is_null());
    EXPECT_EQ(search(guest)["s"], true);
    EXPECT_EQ(members(), 1);

    gather();
    setPresence(guest, 1);
    EXPECT_EQ(members(), 1) << "the guest has gone home";
    setPresence(creator, 1);
    EXPECT_TRUE(serverValue(placeOf(Room::Duel)).is_null());

    // While the room isn't full, its creator can be away for ten minutes, for example to send the room's
    // number.
    setPresence(creator, 2);
    EXPECT_TRUE(make(creator, Room::Duel));
    setPresence(creator, 0);
    wait(8 * 60);
    gather();
    setPresence(creator, 0);
    wait(60);
    EXPECT_EQ(members(), 2);
    setPresence(creator, 2);
    wait(60);
    EXPECT_EQ(members(), 2);
    restart(*creator.game);
    wait(125);
    EXPECT_TRUE(serverValue(placeOf(Room::Duel)).is_null());

    EXPECT_TRUE(make(guest, Room::Duel));
    server->change(
        [&](Change& change) { change.setDeadline(Path::parse(placeOf(Room::Duel)), change.now + 1); });
    wait(1);
    EXPECT_TRUE(serverValue(placeOf(Room::Duel)).is_null()) << "rooms are deleted after a day";
    EXPECT_TRUE(serverValue("system/rooms/" + guest.uid).is_null());
}

TEST_F(RoomsTest, MatchStartsOnlyIfAllPlayersCanPay) {
    auto creator = player(), guest = player();
    for (int kind : {int(Room::Duel), int(Room::Pair)}) {
        make(creator, kind);
        join(guest, kind);
        setServerValue("default/Y/" + guest.uid + "/m/c", 999);
        EXPECT_TRUE(start(creator, kind));
        EXPECT_EQ(status(creator).matchId, "-1");
        EXPECT_EQ(status(guest).matchId, "-1");
        EXPECT_EQ(coins(creator), 25000);
        EXPECT_EQ(room(kind).state, Room::Open);
        for (auto* one : {&guest, &creator}) setPresence(*one, 1);
        EXPECT_TRUE(serverValue(placeOf(kind)).is_null()) << "they have gone home";
        setServerValue("default/Y/" + guest.uid + "/m/c", 25000);
        EXPECT_TRUE(make(creator, kind));
        EXPECT_TRUE(status(creator).matchId.empty()) << "otherwise the old status would end the new room";
    }
}

TEST_F(RoomsTest, FourFriendsPlaySlotsOneAndThreeAgainstTheOthers) {
    std::vector<Player> all;
    for (int i = 0; i < 4; ++i) all.push_back(player());
    make(all[0], Room::Teams);
    for (int slot : {2, 3, 1}) EXPECT_TRUE(join(all[size_t(slot)], Room::Teams, slot));
    EXPECT_TRUE(start(all[0], Room::Teams));
    for (size_t i = 0; i < 4; ++i) {
        auto told = status(all[i]);
        EXPECT_EQ(told.ownSeat, std::string(1, "ijkl"[i]));
        EXPECT_EQ(told.privateRoomType(), 2);
        EXPECT_EQ(told.otherPlayers.size(), 3u);
    }
    playOut(all);
    EXPECT_EQ(coins(all[2]), 25000 - 1000 + 1800);
    EXPECT_EQ(coins(all[3]), 25000 - 1000);
}

TEST_F(RoomsTest, OnlyTheHoursOfClassicCarromLimitAPair) {
    data->configured->carromCnf2vs2.Live = data->configured->freestyleCnf2vs2.Live = false;
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE}) { // the test runs at midnight
        auto creator = player(), guest = player();
        write(creator, Room::Pair, [&](Room& room) {
            room = {.creator = creator.uid, .betId = Classic, .variant = int(variant)};
            enter(room, creator, 0);
        });
        join(guest, Room::Pair);
        start(creator, Room::Pair);
        EXPECT_EQ(status(creator).isPairing, variant != GameModeEnum::BW);
        leave(creator, Room::Pair);
    }
}

TEST_F(RoomsTest, PairMeetsAnotherPairOrTwoSinglePlayers) {
    auto pair = [&](const char* id) {
        std::vector<Player> two{player(), player()};
        make(two[0], Room::Pair, Small, id);
        join(two[1], Room::Pair, 1, id);
        EXPECT_TRUE(write(
            two[0], Room::Pair, [](Room& room) { room.state = Room::Started; }, id));
        return two;
    };
    auto side = [&](const Player& who) { return std::string("ijkl").find(status(who).ownSeat) % 2; };
    auto friends = pair("10000000");
    for (auto& one : friends) {
        auto told = status(one);
        EXPECT_TRUE(told.isPairing && told.pairingState == 2 && told.matchId.empty());
        EXPECT_EQ(told.privateRoomType(), 1);
        EXPECT_FALSE(told.opponentOrPartner.value().name.empty());
    }
    server->change([&](Change& change) {
        auto lonely = Search::incompleteMatches(change);
        ASSERT_EQ(lonely.size(), 1u);
        EXPECT_EQ(lonely[0].missingPlayers, 2) << "automatic players may come too";
    });
    auto single = player();
    search(single, 4);
    EXPECT_TRUE(status(single).matchId.empty());
    auto others = pair("20000000");
    EXPECT_EQ(status(others[0]).matchId, status(friends[0]).matchId) << "three and one more wouldn't fit";
    EXPECT_EQ(side(friends[0]), side(friends[1]));
    EXPECT_NE(side(friends[0]), side(others[0]));
    EXPECT_FALSE(status(friends[0]).isPairing || status(friends[0]).opponentOrPartner);
    EXPECT_EQ(status(friends[0]).privateRoomType(), 1);

    auto third = pair("30000000");
    auto last = player();
    search(last, 4);
    EXPECT_EQ(status(last).matchId, status(third[0]).matchId);
    EXPECT_EQ(side(last), side(single));
    EXPECT_EQ(status(last).privateRoomType(), 0);
    std::vector<Player> all{third[0], third[1], single, last};
    std::ranges::sort(all, {}, [&](auto& one) { return status(one).ownSeat; });
    auto isFriend = [&](const Player& who) { return who.uid == third[0].uid || who.uid == third[1].uid; };
    playOut(all);
    for (auto& one : all) {
        auto stats = read<MultiplayerStats_Node>("default/Y/" + one.uid + "/m");
        EXPECT_EQ(stats.totalPlayed, 1);
        EXPECT_EQ(stats.xp == 0, isFriend(one)) << "with a friend there is no experience";
    }

    auto parted = pair("40000000");
    setPresence(parted[0], 1);
    EXPECT_EQ(status(parted[1]).matchId, "-1") << "a player without the friend gets no match";

    auto halved = pair("50000000"), whole = pair("60000000");
    for (auto* one : {&halved[0], &whole[0], &whole[1]}) {
        takeSeat(*one);
        EXPECT_TRUE(Players::join(*one));
    }
    wait(21);
    EXPECT_EQ(status(halved[0]).matchId, "-1") << "the friend hasn't joined the match";
    EXPECT_EQ(status(halved[1]).matchId, "-1") << "otherwise the friend would later wait alone";

    EXPECT_TRUE(status(whole[1]).matchId.empty()) << "the complete pair is searching again";
    setPresence(whole[1], 0);
    setPresence(whole[1], 2);
    EXPECT_EQ(status(whole[1]).matchId, "-1") << "but not while one of them is away";
}

TEST_F(RoomsTest, AbsentFriendIsNotifiedThatTheSearchIsOver) {
    auto creator = player(), guest = player();
    make(creator, Room::Pair);
    join(guest, Room::Pair);
    setPresence(guest, 0);
    start(creator, Room::Pair);
    setPresence(guest, 2);
    EXPECT_TRUE(status(guest).isPairing) << "the player can join the search";
    setPresence(guest, 0);
    setPresence(guest, 2);
    EXPECT_EQ(status(guest).matchId, "-1");
}

TEST_F(RoomsTest, PlayersGetTheirRematchAlthoughOthersWait) {
    for (int seats : {2, 4}) {
        std::vector<Player> all;
        for (int i = 0; i < seats; ++i) search(all.emplace_back(player()), seats);
        auto wish = [&](size_t i) { return Players::write(all[i], "Re/p" + std::to_string(i + 1), 1); };
        auto play = [&] {
            for (auto& one : all) takeSeat(one);
            std::ranges::sort(all, {}, &Player::key);
            playOut(all);
        };
        play();
        for (size_t i = 0; i < all.size(); ++i) EXPECT_TRUE(wish(i));
        auto waiting = player(), next = player();
        search(waiting, seats);
        for (auto& one : all) {
            EXPECT_TRUE(status(one).matchId.empty() || status(one).matchState == 4)
                << "the search waits for the others who want a rematch";
            search(one, seats);
        }
        EXPECT_EQ(status(all[0]).matchId, status(all[1]).matchId);
        EXPECT_FALSE(status(all[0]).matchId.empty());
        EXPECT_TRUE(status(waiting).matchId.empty());
        if (seats == 4) continue;

        play();
        EXPECT_TRUE(wish(0) && wish(1));
        search(all[0]);
        wait(4);
        EXPECT_TRUE(status(waiting).matchId.empty());
        wait(2);
        EXPECT_EQ(status(waiting).matchId, status(all[0]).matchId) << "the wait for a rematch is short";
        search(all[1]);
        search(next);
        EXPECT_EQ(status(next).matchId, status(all[1]).matchId)
            << "there is no wait for a player who has gone";
    }
}

/// `carrom-duel rooms` runs the same test for longer.
TEST_F(RoomsTest, CoinsAreCorrectAfterRandomActionsInRooms) {
    for (uint64_t seed : {5, 7}) {
        auto outcome = RoomsTrial({.rooms = 160, .seed = seed}, data).run();
        EXPECT_EQ(outcome.fault, "") << seed;
        EXPECT_GT(outcome.matchesEnded, 10);
        EXPECT_GT(outcome.falseMessages, 10);
        // In the second run, some winners reach the daily limit.
        data->account->coins = data->matches->wonCoins = 3000;
    }
}

} // namespace
