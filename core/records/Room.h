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
    static int slotCount(int kind) { return kind == Teams ? 4 : 2; }

    enum State { Open = 1, Started };
    int state = Open;
    std::string creator; ///< user id of the creator
    int betId = 0;       ///< bet id
    int variant = 0;     ///< variant, a GameModeEnum

    /// Invited friends, each with the time until which an answer is expected. An invitation doesn't reserve a
    /// slot.
    TextMap<int64_t> invited;

    // Arrays have one entry for each slot. The creator has the first slot.

    std::array<std::string, 4> uids; ///< user id; empty for a free slot
    std::array<std::string, 4> equippedAvatars,
        accountAvatars; ///< id of the equipped avatar; the account's own avatar
    std::array<std::string, 4> names, countries, providers; ///< name; country; sign-in provider
    std::array<int, 4> versions{}, streaks{},
        strikerIds{}; ///< version of the app; matches won in a row; striker id
    std::array<int, 4> chatAllowed{}, frameIds{},
        voiceStates{}; ///< allows chat; id of the frame, 0: none; voice-chat status

    /// Returns the slot of a player, or -1 if the player isn't in the room.
    int slotOf(std::string_view uid) const;
    int memberCount() const;
    bool isComplete(int kind) const { return memberCount() == slotCount(kind); }
    /// Returns a free slot, or -1 if the room is full. In a room of two teams, prefers a slot in `team`: 'A'
    /// is the creator's team, and 'B' the other one.
    int freeSlot(int kind, char team = 0) const;

    // clang-format off
    template <class Me>
    static inline const Field<Me> fields[] = {
        {"s", &Me::state}, {"c", &Me::creator}, {"b", &Me::betId}, {"gm", &Me::variant}, {"cd", &Me::invited, WhenEmpty::LeftOut},
        {"p1", &Me::uids, 0}, {"p2", &Me::uids, 1}, {"p3", &Me::uids, 2}, {"p4", &Me::uids, 3},
        {"a1", &Me::accountAvatars, 0}, {"a2", &Me::accountAvatars, 1}, {"a3", &Me::accountAvatars, 2}, {"a4", &Me::accountAvatars, 3},
        {"na1", &Me::equippedAvatars, 0}, {"na2", &Me::equippedAvatars, 1}, {"na3", &Me::equippedAvatars, 2}, {"na4", &Me::equippedAvatars, 3},
        {"n1", &Me::names, 0}, {"n2", &Me::names, 1}, {"n3", &Me::names, 2}, {"n4", &Me::names, 3},
        {"c1", &Me::countries, 0}, {"c2", &Me::countries, 1}, {"c3", &Me::countries, 2}, {"c4", &Me::countries, 3},
        {"f1", &Me::providers, 0}, {"f2", &Me::providers, 1}, {"f3", &Me::providers, 2}, {"f4", &Me::providers, 3},
        {"v1", &Me::versions, 0}, {"v2", &Me::versions, 1}, {"v3", &Me::versions, 2}, {"v4", &Me::versions, 3},
        {"w1", &Me::streaks, 0}, {"w2", &Me::streaks, 1}, {"w3", &Me::streaks, 2}, {"w4", &Me::streaks, 3},
        {"s1", &Me::strikerIds, 0}, {"s2", &Me::strikerIds, 1}, {"s3", &Me::strikerIds, 2}, {"s4", &Me::strikerIds, 3},
        {"ch1", &Me::chatAllowed, 0}, {"ch2", &Me::chatAllowed, 1}, {"ch3", &Me::chatAllowed, 2}, {"ch4", &Me::chatAllowed, 3},
        {"nfr1", &Me::frameIds, 0}, {"nfr2", &Me::frameIds, 1}, {"nfr3", &Me::frameIds, 2}, {"nfr4", &Me::frameIds, 3},
        {"vc1", &Me::voiceStates, 0}, {"vc2", &Me::voiceStates, 1}, {"vc3", &Me::voiceStates, 2}, {"vc4", &Me::voiceStates, 3},
    };
    // clang-format on
};
