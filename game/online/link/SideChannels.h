#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "platform/Object.h"
#include "platform/Signal.h"
#include "platform/TextMap.h"

#include <set>

struct Users_Node;

/// A message that a player has typed in a match.
struct PrivateChat {
    std::string senderSeat; ///< seat letter of the sender
    std::string text;       ///< the text

    template <class Me> static inline const Field<Me> fields[] = {{"s", &Me::senderSeat}, {"m", &Me::text}};
};

/// Sends and receives what the players of an online match exchange besides their turns: emoji, messages,
/// gifts and requests for a rematch.
///
/// It exists as long as the match's scene, because players also send emoji on the result screen. Messages
/// from blocked players are ignored.
class SideChannels : public Object {
public:
    explicit SideChannels(Object& link);

    // --- Called by `RealTimeMultiplayer`

    /// Opens the channels of a match. Call this when the match has started, or when the player has rejoined
    /// it. `seatKey` is the local player's seat. Emoji and gifts that were already shown aren't reported
    /// again.
    void open(const DatabaseReference& match, const std::string& seatKey);
    /// Stops all channels that the result screen doesn't need, because the match is over.
    void matchOver();
    void close();
    /// Stores who the other players are, so that they can be blocked, and adds them to the list of recent
    /// players.
    void Set_RecentList(const Users_Node& users);

    /// Returns whether emoji and messages can be sent now.
    bool isConnected() const;

    // --- Emoji and quick messages, by their `TalkIndex`

    /// Returns whether the app versions of all other players know this emoji or message. Older versions have
    /// fewer.
    bool isKnownToAll(int index) const;
    /// Sends an emoji or a quick message. Does nothing without a connection. If another player's app doesn't
    /// know the emoji, it isn't sent.
    void sendChatUpdates(int index);
    /// Emitted for each received emoji or quick message, with its index and the sender's seat.
    Event<int, int> onChat;

    // --- Typed messages

    /// Sends a typed message. The player's own messages are reported by `onPMReceived`, too.
    void sendPrivateMessage(const std::string& message);
    /// Emitted for each typed message. The flag is true for a new message. It is false for older messages,
    /// which are received again after a restart of the app.
    Event<const PrivateChat&, bool> onPMReceived;

    // --- Gifts

    /// Sends a gift to a seat. The gift must be paid already. `coins` is its price, for analytics.
    void sendGift(int receiver, const std::string& giftId, int64_t coins);
    /// Emitted for each gift, with the seats of its sender and its receiver, and the gift's id. The player's
    /// own gifts are reported, too.
    Event<int, int, const std::string&> onGift;

    // --- Rematch with the same opponent, after a match of two

    void MarkReplay();
    Event<> onReplayCall;
    /// True if the opponent wants a rematch. Check this when the result screen opens, because `onReplayCall`
    /// may have been emitted before.
    bool isReplayWanted = false;

    // --- Older counters for the daily tasks. The server counts by itself now, and ignores these values

    void AddTokenPotted(int count);
    void AddEmojiData(const std::string& index);
    void AddGiftData(int receiver, const std::string& giftId);

private:
    void restoreHistory();
    void sendUnsentChat();
    void receiveChat(const std::string& seatKey, const std::string& value);
    void receiveGift(const std::string& giver, const std::string& value);
    void receiveMessages(const Snapshot& messages);
    std::vector<std::string> otherSeats() const;
    int oldestAppVersion() const;
    bool isBlocked(const std::string& seatKey) const;

    DatabaseReference matchNode;
    std::string playerKey;
    Subscription chatListener, giftListener, messageListener, replayListener;

    /// For each seat, the last emoji or message that was shown on this device. Another entry has the path of
    /// the match.
    TextMap<std::string> lastShown;
    std::set<std::string> receivedMessages;
    bool isHistoryReceived = false;
    int msgCount = 0;
    std::string unsentChat;  ///< the latest emoji or quick message, until it is sent
    int unansweredChats = 0; ///< number of emoji and quick messages that the server hasn't answered yet
    std::string lastSentGift;
    int64_t lastMessageTime = 0;
    int pottedTillNow = 0;
    std::set<std::string> knownOpponents;
};
