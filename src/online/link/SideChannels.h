#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "platform/Object.h"
#include "platform/Signal.h"

struct Users_Node;

/// A line that somebody has typed in a match.
struct PrivateChat {
    std::string s; ///< seat key of the sender
    std::string m; ///< the text

    template <class Me> static inline const Field<Me> fields[] = {{"s", &Me::s}, {"m", &Me::m}};
};

/// What the players of an online match send each other beside their turns, and what the server counts of it.
///
/// It lives as long as the match's scene: players still talk over the result.
class SideChannels : public Object {
public:
    explicit SideChannels(Object& link) : Object(link) {}

    // --- For the link that it belongs to

    /// The match has started, or is found again: its node, and the own seat key.
    void open(const DatabaseReference& match, const std::string& seatKey);
    /// It is over. Only what the result shows goes on.
    void matchOver();
    void close();
    /// Remembers who played, for the list of recent players.
    void Set_RecentList(const Users_Node& users);

    // --- Emoji and quick messages, by their common index: 13 to 30 are messages

    void sendChatUpdates(int index);
    /// The index, and the seat that it comes from.
    Event<int, int> onChat;

    // --- Typed lines

    void sendPrivateMessage(const std::string& message);
    /// One line, and whether it is new: after a reconnection the older ones come too.
    Event<const PrivateChat&, bool> onPMReceived;

    // --- Gifts

    /// `message` as the gifts write it; `coins` is its price, for the statistics.
    void sendGift(const std::string& message, int64_t coins);
    /// The message, and the sender as "p1" to "p4". Own gifts come too.
    Event<const std::string&, const std::string&> onGift;

    // --- Another match with the same opponent, in a match of two

    void MarkReplay();
    Event<> onReplayCall;

    // --- Counted for the tasks of the day

    void AddTokenPotted(int count);
    void AddEmojiData(const std::string& index);
    /// `receiver` as "p1" to "p4".
    void AddGiftData(const std::string& receiver, const std::string& giftId);

private:
    DatabaseReference match;
    std::string playerKey;
};
