#pragma once

#include "platform/Record.h"

#include <string_view>

/// A private room, in which friends meet until its creator starts their match. Its path on the server is
/// "lobby/<kind>/<room id>".
///
/// To join, leave, start or delete the room, a player's app writes the whole record. The server checks
/// whether the player may do this. It ignores names and avatars in the written record, and uses those of the
/// player's account.
struct Room {
    /// `Duel` is one against one. `Pair` is a pair that searches for two opponents. `Teams` is two against
    /// two. `ChosenMatch::PrivateRoomType` has the same values.
    enum Kind { Duel, Pair, Teams };
    static const char* nodeOf(int kind);
    static int kindOf(std::string_view node);
    static int slotsOf(int kind) { return kind == Teams ? 4 : 2; }

    enum State { Open = 1, Started };
    int s = Open;
    std::string c; ///< user id of the creator
    int b = 0;     ///< bet id
    int gm = 0;    ///< variant, a GameModeEnum

    /// Invited friends, each with the time until which an answer is expected. An invitation doesn't reserve a
    /// slot.
    TextMap<int64_t> called;

    // Arrays have one entry for each slot. The creator has the first slot.

    std::array<std::string, 4> p;         ///< user id; empty for a free slot
    std::array<std::string, 4> na, a;     ///< id of the equipped avatar; the account's own avatar
    std::array<std::string, 4> n, cu, f;  ///< name; country; sign-in provider
    std::array<int, 4> v{}, w{}, st{};    ///< version of the app; matches won in a row; striker id
    std::array<int, 4> ch{}, nfr{}, vc{}; ///< allows chat; id of the frame, 0: none; voice-chat status

    /// Returns the slot of a player, or -1 if the player isn't in the room.
    int slotOf(std::string_view uid) const;
    int members() const;
    bool isComplete(int kind) const { return members() == slotsOf(kind); }
    /// Returns a free slot, or -1 if the room is full. In a room of two teams, prefers a slot in `team`: 'A'
    /// is the creator's team, and 'B' the other one.
    int freeSlot(int kind, char team = 0) const;

    // clang-format off
    template <class Me>
    static inline const Field<Me> fields[] = {
        {"s", &Me::s}, {"c", &Me::c}, {"b", &Me::b}, {"gm", &Me::gm}, {"cd", &Me::called, WhenEmpty::LeftOut},
        {"p1", &Me::p, 0}, {"p2", &Me::p, 1}, {"p3", &Me::p, 2}, {"p4", &Me::p, 3},
        {"a1", &Me::a, 0}, {"a2", &Me::a, 1}, {"a3", &Me::a, 2}, {"a4", &Me::a, 3},
        {"na1", &Me::na, 0}, {"na2", &Me::na, 1}, {"na3", &Me::na, 2}, {"na4", &Me::na, 3},
        {"n1", &Me::n, 0}, {"n2", &Me::n, 1}, {"n3", &Me::n, 2}, {"n4", &Me::n, 3},
        {"c1", &Me::cu, 0}, {"c2", &Me::cu, 1}, {"c3", &Me::cu, 2}, {"c4", &Me::cu, 3},
        {"f1", &Me::f, 0}, {"f2", &Me::f, 1}, {"f3", &Me::f, 2}, {"f4", &Me::f, 3},
        {"v1", &Me::v, 0}, {"v2", &Me::v, 1}, {"v3", &Me::v, 2}, {"v4", &Me::v, 3},
        {"w1", &Me::w, 0}, {"w2", &Me::w, 1}, {"w3", &Me::w, 2}, {"w4", &Me::w, 3},
        {"s1", &Me::st, 0}, {"s2", &Me::st, 1}, {"s3", &Me::st, 2}, {"s4", &Me::st, 3},
        {"ch1", &Me::ch, 0}, {"ch2", &Me::ch, 1}, {"ch3", &Me::ch, 2}, {"ch4", &Me::ch, 3},
        {"nfr1", &Me::nfr, 0}, {"nfr2", &Me::nfr, 1}, {"nfr3", &Me::nfr, 2}, {"nfr4", &Me::nfr, 3},
        {"vc1", &Me::vc, 0}, {"vc2", &Me::vc, 1}, {"vc3", &Me::vc, 2}, {"vc4", &Me::vc, 3},
    };
    // clang-format on
};
