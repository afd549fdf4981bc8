#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "platform/Object.h"
#include "platform/Signal.h"
#include "platform/TextMap.h"

#include <set>

struct Users_Node;

/// A line that somebody has typed in a match.
struct PrivateChat {
    std::string s; ///< seat key of the sender
    std::string m; ///< the text

    template <class Me> static inline const Field<Me> fields[] = {{"s", &Me::s}, {"m", &Me::m}};
};

/// What the players of an online match send each other beside their turns, and what the server counts of it.
/// Others reach it by `find<SideChannels>()`.
///
/// It lives as long as the match's scene: players still talk over the result. Who sent something is known by
/// the place where it lies, never by what it says; and nothing comes from players who are blocked.
class SideChannels : public Object {
public:
    explicit SideChannels(Object& link);

    // --- For the link that it belongs to

    /// The match has started, or is found again: its node, and the own seat key. What was shown before isn't
    /// told again.
    void open(const DatabaseReference& match, const std::string& seatKey);
    /// It is over. Only what the result shows goes on.
    void matchOver();
    void close();
    /// Remembers who played: whom to block, and the list of recent players.
    void Set_RecentList(const Users_Node& users);

    /// The match is open, and there is a line.
    bool isConnected() const;

    // --- Emoji and quick messages, by their common index

    static constexpr int FreeEmoji = 12, QuickMessages = 18, PaidEmoji = 6;
    /// The first of each kind. Whatever is no quick message is an emoji.
    static constexpr int FirstMessage = FreeEmoji + 1, FirstPaid = FirstMessage + QuickMessages;
    static constexpr bool isMessage(int index) { return index >= FirstMessage && index < FirstPaid; }

    /// Whether all the others' games know it: older ones have fewer.
    bool canBeSeen(int index) const;
    /// Does nothing without a line; only counts what can't be seen.
    void sendChatUpdates(int index);
    /// The index, and the seat that it comes from.
    Event<int, int> onChat;

    // --- Typed lines

    /// Own lines come back like the others'.
    void sendPrivateMessage(const std::string& message);
    /// One line, and whether it is new: after a restart the older ones come too.
    Event<const PrivateChat&, bool> onPMReceived;

    // --- Gifts

    /// To a seat, when it is paid; `coins` is its price, for the statistics.
    void sendGift(int receiver, const std::string& giftId, int64_t coins);
    /// The seats of who gives and who gets it, and the gift. Own gifts come too.
    Event<int, int, const std::string&> onGift;

    // --- Another match with the same opponent, in a match of two

    void MarkReplay();
    Event<> onReplayCall;
    /// He may have called before anybody here listened: a loser sees his result first.
    bool isReplayWanted = false;

    // --- Counted for the tasks of the day

    void AddTokenPotted(int count);
    void AddEmojiData(const std::string& index);
    void AddGiftData(int receiver, const std::string& giftId);

private:
    void recall();
    void hearChat(const std::string& seatKey, const std::string& value);
    void hearGift(const std::string& giver, const std::string& value);
    void hearLines(const Snapshot& lines);
    std::vector<std::string> others() const;
    int oldestGame() const;
    bool isBlocked(const std::string& seatKey) const;

    DatabaseReference match;
    std::string playerKey;
    Listening chat, gifts, lines, replay;

    /// The last value of each seat, and the match that they belong to.
    TextMap<std::string> shown;
    std::set<std::string> heardLines;
    bool isHistoryHeard = false;
    int msgCount = 0;
    std::string lastGift;
    int64_t lastLine = 0;
    int pottedTillNow = 0;
    std::set<std::string> knownOpponents;
};
