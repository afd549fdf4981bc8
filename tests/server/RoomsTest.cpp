#include "server/Players.h"
#include "shared/GameTypes.h"
#include "shared/records/Room.h"

namespace {

constexpr const char* Id = "12345678";

/// Friends in private rooms, by requests as games send them.
struct RoomsTest : Players {
    std::string placeOf(int kind, const char* id = Id) {
        return std::string("lobby/") + Room::nodeOf(kind) + "/" + id;
    }
    Room room(int kind, const char* id = Id) { return read<Room>(placeOf(kind, id)); }

    /// Has him write what `edit` makes of the room. Says whether it was let.
    bool write(Player& who, int kind, const std::function<void(Json&)>& edit, const char* id = Id) {
        Game::In in(*who.game);
        Heard<bool> written;
        (cloud().database("lobby") / Room::nodeOf(kind) / id)
            .transaction(
                &cloud(),
                [&](Json& value) {
                    edit(value);
                    return true;
                },
                [&](bool done, auto&) { written.all->push_back(done); });
        return answered(written);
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
                room = {.c = who.uid, .b = bet, .gm = 0};
                enter(room, who, 0);
            },
            id);
    }
    bool join(Player& who, int kind, int slot = 1, const char* id = Id) {
        return write(
            who, kind, [&](Room& room) { enter(room, who, size_t(slot)); }, id);
    }
    static void enter(Room& room, const Player& who, size_t slot) {
        room.p[slot] = who.uid;
        room.v[slot] = 749;
        room.ch[slot] = 1;
        room.n[slot] = "somebody else";
        room.w[slot] = 99;
    }
    bool leave(Player& who, int kind, const char* id = Id) {
        return write(
            who, kind, [&](Room& room) { room.p[size_t(room.slotOf(who.uid))].clear(); }, id);
    }
    bool start(Player& who, int kind) {
        return write(who, kind, [](Room& room) { room.s = Room::Started; });
    }
};

TEST_F(RoomsTest, FriendsMeetAndPlay) {
    auto creator = player(), guest = player();
    EXPECT_TRUE(make(creator, Room::Duel));
    EXPECT_TRUE(join(guest, Room::Duel));
    auto seen = room(Room::Duel);
    EXPECT_EQ(seen.slotOf(guest.uid), 1);
    EXPECT_EQ(seen.n[1], read<AuthUser>("default/E/" + guest.uid).name) << "not what his game says";
    EXPECT_EQ(seen.w[1], 0);
    EXPECT_EQ(seen.v[1], 749);
    EXPECT_FALSE(start(guest, Room::Duel));
    EXPECT_TRUE(start(creator, Room::Duel));
    EXPECT_EQ(status(creator).w, "i");
    EXPECT_EQ(status(guest).w, "j");
    EXPECT_EQ(status(guest).id, status(creator).id);
    EXPECT_EQ(status(guest).tt, 1);
    EXPECT_EQ(status(guest).t, int(GameTypeEnum::PRIVATE));
}

} // namespace
