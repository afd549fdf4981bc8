#include "online/link/SideChannels.h"

#include "backend/cloud/Cloud.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "records/DbSchema.h"
#include "records/TalkIndex.h"
#include "rules/Seats.h"
#include "shared/Constants.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Friends.h"
#include "shared/services/PlayerCards.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

#include <climits>

namespace {

using MatchNode = DbSchema::Match;

/// The entry of `lastShown` that has the path of the match. All other entries belong to seats.
constexpr const char* MatchPathKey = "match";

/// App versions up to `FewEmojiVersion` have only the emoji below index `FirstNewEmoji`. Versions up to
/// `NoPaidEmojiVersion` have no paid emoji.
constexpr int FewEmojiVersion = 608, NoPaidEmojiVersion = 665, FirstNewEmoji = 10;
/// App versions up to `FewEmojiVersion` use lower indexes for the quick messages. This is the difference.
constexpr int MessageIndexShift = TalkIndex::FirstMessage - FirstNewEmoji;

/// The last gift that each player has sent, for "p1" to "p4". Stored on the device.
const Pref<std::string>* const lastGifts[] = {&Prefs::giftP1, &Prefs::giftP2, &Prefs::giftP3, &Prefs::giftP4};

/// The older counters for the daily tasks, below `MatchNode::DAILY_TASK`.
constexpr const char *PottedCounter = "T", *EmojiCounter = "C", *GiftCounter = "G";

/// Returns the seat's index on the board. In a match of two, "j" is seat 2.
int seatOf(std::string_view letter) { return Seats::getPlayerId(letter, chosenMatch().IsGame2VS2()); }
std::string letterOf(int seat) { return Seats::getPlayerId_ToString(seat, chosenMatch().IsGame2VS2()); }
/// Returns the position of a seat letter in records that have an entry for each letter: 0 for "i" to 3 for
/// "l", even in a match of two.
int entryOf(std::string_view letter) {
    constexpr bool FourSeats = true;
    return Seats::getPlayerId(letter, FourSeats);
}

/// Calls `receive` with the key and the text of each entry.
template <class Receive> void forEachText(const Snapshot& entries, Receive receive) {
    if (!entries.exists() || !entries.value().is_object()) return;
    for (auto& [key, value] : entries.value().items())
        if (value.is_string()) receive(key, value.template get<std::string>());
}

/// Returns the count in the text of an emoji, "<index>-<count>-<seat letter>".
int countIn(std::string_view text) {
    auto firstDash = text.find('-'), lastDash = text.rfind('-');
    if (firstDash == lastDash) return 0;
    return numberOf<int>(text.substr(firstDash + 1, lastDash - firstDash - 1)).value_or(0);
}

} // namespace

SideChannels::SideChannels(Object& link) : Object(link) {
    provide<SideChannels>(*this);
    // The player can change to another account on the result screen. That account isn't in the match.
    cloud().auth.onStateChanged.connect(this, [this] { close(); });
}

// --- The match

void SideChannels::open(const DatabaseReference& node, const std::string& seatKey) {
    if (matchNode.path() == node.path() && chatListener)
        return; // already open: the listeners survive a lost connection
    matchNode = node;
    playerKey = seatKey;
    knownOpponents.clear();
    pottedTillNow = 0;
    restoreHistory();
    chatListener = (matchNode / MatchNode::CHAT).listen(this, [this](auto& all) {
        forEachText(all, [this](auto& seat, const std::string& text) { receiveChat(seat, text); });
    });
    giftListener = (matchNode / MatchNode::GIFTS).listen(this, [this](auto& all) {
        forEachText(all, [this](auto& giver, const std::string& text) { receiveGift(giver, text); });
    });
    messageListener =
        (matchNode / MatchNode::PRIVATE_CHAT_RANDOM_MULTI_PLAYER).listen(this, [this](auto& all) {
            receiveMessages(all);
        });
    // Loads the number of tokens that the player has pocketed in this match, for `AddTokenPotted`.
    // Adds the stored number instead of setting it, because tokens may be pocketed before the answer arrives.
    auto addStored = [this](Snapshot potted) { pottedTillNow += numberOf<int>(potted.text()).value_or(0); };
    (matchNode / MatchNode::DAILY_TASK / PottedCounter / playerKey).get({this, addStored});
}

/// Loads which emoji, messages and gifts of this match were already shown on this device. If the stored data
/// belongs to another match, clears it.
void SideChannels::restoreHistory() {
    receivedMessages.clear();
    isHistoryReceived = false;
    msgCount = 0;
    lastShown =
        readRecordText<TextMap<std::string>>(Prefs::LastChatData.get()).value_or(TextMap<std::string>());
    bool isOtherMatch = lastShown[MatchPathKey] != matchNode.path().text();
    if (isOtherMatch) {
        lastShown = {{MatchPathKey, matchNode.path().text()}};
        Prefs::LastChatData = recordText(lastShown);
        for (auto* gift : lastGifts) *gift = "";
        for (auto& seat : {"i", "j", "k", "l"}) localStorage().set_Oppenent_UserId("", seat);
    }
    lastSentGift = lastGifts[entryOf(playerKey)]->get(); // the same gift again is sent with a mark
}

void SideChannels::matchOver() {
    // `chatListener` continues, because players also send emoji on the result screen.
    giftListener.stop();
    messageListener.stop();
    // Only the players of a match of two can request a rematch.
    if (chosenMatch().IsGame2VS2() || !matchNode.path().isValid()) return;
    auto opponent = Seats::getPlayerKeyFromId(otherSeats()[0]);
    replayListener = (matchNode / MatchNode::REPLAY / opponent).listen(this, [this](const Snapshot& flag) {
        bool isRequested = flag.text() == "1";
        if (!isRequested) return;
        isReplayWanted = true;
        onReplayCall();
    });
}

void SideChannels::close() {
    unsentChat.clear();
    for (auto* each : {&chatListener, &giftListener, &messageListener, &replayListener}) each->stop();
    matchNode = {};
}

bool SideChannels::isConnected() const { return matchNode.path().isValid() && cloud().session.isConnected(); }

// --- The other players

std::vector<std::string> SideChannels::otherSeats() const {
    std::vector<std::string> keys{"i", "j"};
    if (chosenMatch().IsGame2VS2()) keys.insert(keys.end(), {"k", "l"});
    std::erase(keys, playerKey);
    return keys;
}

/// Returns the oldest version of the app among the other players. Players whose version isn't known yet are
/// ignored.
int SideChannels::oldestAppVersion() const {
    int oldest = INT_MAX;
    auto& users = localStorage().node_U;
    if (!users) return oldest;
    for (auto& key : otherSeats()) {
        int version = users->player(entryOf(key)).vcode;
        if (version != 0) oldest = std::min(oldest, version);
    }
    return oldest;
}

void SideChannels::Set_RecentList(const Users_Node& users) {
    for (auto& key : otherSeats()) {
        if (knownOpponents.contains(key)) continue;
        auto player = users.player(entryOf(key));
        BuddyInfo buddy{.name = player.name,
                        .avatarId = player.avatarid,
                        .isBuddy = player.loginStatus}; // for recent players, how they are signed in
        auto onUserId = [this, key, buddy](Snapshot id) {
            if (!id.exists()) return;
            bool isNew = knownOpponents.insert(key).second;
            if (!isNew) return;
            localStorage().set_Oppenent_UserId(id.text(), key);
            if (auto* recent = find<RecentPlayers>()) recent->Manage_RecentPlayer(id.text(), buddy);
        };
        (matchNode / MatchNode::USER[entryOf(key)]).get({this, onUserId}); // contains only the user id
    }
}

bool SideChannels::isBlocked(const std::string& seatKey) const {
    return ::isBlocked(localStorage().get_Oppenent_UserId(seatKey));
}

// --- Emoji and quick messages

bool SideChannels::isKnownToAll(int index) const {
    if (TalkIndex::isMessage(index) || index < FirstNewEmoji) return true;
    bool isPaid = index >= TalkIndex::FirstPaid;
    int lastVersionWithout = isPaid ? NoPaidEmojiVersion : FewEmojiVersion;
    return oldestAppVersion() > lastVersionWithout;
}

/// Sends an emoji or a quick message as "<index>-<count>-<seat letter>". The count makes each value unique.
void SideChannels::sendChatUpdates(int index) {
    if (!isConnected()) return;
    if (TalkIndex::isMessage(index)) {
        if (!Prefs::Chat_LogStatus) { // log only the first message of a match
            logEvent(chosenMatch().PrivateRoom ? "PR_Chat" : "LM_Chat");
            Prefs::Chat_LogStatus = true;
        }
        bool isForOldApp = oldestAppVersion() <= FewEmojiVersion;
        if (isForOldApp) index -= MessageIndexShift; // old versions use lower indexes for the messages
    } else {
        AddEmojiData(std::to_string(index)); // an old counter, which the server ignores
        if (!isKnownToAll(index)) return;
    }
    unsentChat = std::to_string(index) + "-" + std::to_string(++msgCount) + "-" + playerKey;
    // Each paid emoji must reach the server. Otherwise, its payment would cover the next one.
    bool isPaid = index >= TalkIndex::FirstPaid;
    // Without reception, only the last of many further taps is sent later. The other players would see only
    // the last one, and the server refuses too many at once.
    constexpr int MostUnanswered = 5;
    if (isPaid || unansweredChats < MostUnanswered) sendUnsentChat();
}

/// Sends the latest emoji or quick message if it wasn't sent yet.
void SideChannels::sendUnsentChat() {
    if (unsentChat.empty()) return;
    ++unansweredChats;
    auto onAnswer = [this](bool) {
        --unansweredChats;
        sendUnsentChat();
    };
    (matchNode / MatchNode::CHAT / playerKey).set(std::exchange(unsentChat, ""), {this, onAnswer});
}

void SideChannels::receiveChat(const std::string& seatKey, const std::string& value) {
    if (seatKey == playerKey) {
        // Continues the count after a restart, so that the next value is unique, too.
        msgCount = std::max(msgCount, countIn(value));
        return;
    }
    if (lastShown[seatKey] == value) return; // already shown, perhaps before a restart of the app
    lastShown[seatKey] = value;
    Prefs::LastChatData = recordText(lastShown);

    // The text is "<index>-<count>-<seat letter>".
    auto index = numberOf<int>(value.substr(0, value.find('-')));
    int seat = seatOf(seatKey);
    if (!index || seat < 0 || isBlocked(seatKey)) return;
    // If a player has an old app, all players send the old indexes of quick messages. These begin at
    // `FirstNewEmoji`, because old versions don't have the new emoji.
    bool isOldMessage = oldestAppVersion() <= FewEmojiVersion && *index >= FirstNewEmoji;
    if (isOldMessage) *index += MessageIndexShift;
    bool isKnown = *index >= 1 && *index < TalkIndex::FirstPaid + TalkIndex::PaidEmoji;
    if (isKnown) onChat(*index, seat);
}

// --- Typed messages, each with its own key

void SideChannels::sendPrivateMessage(const std::string& message) {
    if (!isConnected()) return;
    auto* clock = find<ServerTime>();
    int64_t now = clock ? clock->now() : app().utc();
    // Two messages of the same millisecond need different keys.
    lastMessageTime = std::max(lastMessageTime + 1, now);
    auto messageKey = std::to_string(lastMessageTime) + playerKey;
    (matchNode / MatchNode::PRIVATE_CHAT_RANDOM_MULTI_PLAYER / messageKey)
        .set(recordJson(PrivateChat{playerKey, message}));
}

/// Reports typed messages that this device hasn't received yet. Each snapshot contains all messages of the
/// match.
void SideChannels::receiveMessages(const Snapshot& messages) {
    if (!messages.ok()) return;
    if (messages.exists() && messages.value().is_object())
        for (auto& [key, value] : messages.value().items()) {
            bool isNew = receivedMessages.insert(key).second;
            if (!isNew) continue;
            auto message = readRecord<PrivateChat>(value);
            if (!message || seatOf(message->senderSeat) < 0 || isBlocked(message->senderSeat)) continue;
            // The first snapshot has the messages from before a restart of the app.
            bool isJustSent = isHistoryReceived;
            onPMReceived(*message, isJustSent);
        }
    isHistoryReceived = true;
}

// --- Gifts

/// Sends a gift as "<receiver>#0#<gift>". The 0 stands for the only kind of gift. `getPlayerKeyFromId`
/// returns the names of the players in this text, "p1" to "p4".
void SideChannels::sendGift(int receiver, const std::string& giftId, int64_t coins) {
    auto giver = Seats::getPlayerKeyFromId(playerKey);
    auto gift = Seats::getPlayerKeyFromId(letterOf(receiver)) + "#0#" + giftId;
    // The same value again would notify nobody, so it gets a mark at its end.
    bool isSameValue = gift == lastSentGift;
    lastSentGift = isSameValue ? gift + "~" : gift;
    auto onReply = [coins](bool isStored) {
        auto* analytics = find<Analytics>();
        if (!isStored || !analytics) return;
        analytics->logSpendVirtualCurrencyEvent(Constants::CURRENCY_NAME::COINS, coins,
                                                Constants::SPEND_ON_ITEM::GIFT);
    };
    (matchNode / MatchNode::GIFTS / giver).set(lastSentGift, {this, onReply});
    AddGiftData(receiver, giftId); // an old counter, which the server ignores
}

void SideChannels::receiveGift(const std::string& giver, const std::string& value) {
    auto from = Seats::getPlayerIdFromPlayerKey(giver);
    if (from.empty()) return;
    auto& last = *lastGifts[entryOf(from)];
    if (last == value) return; // already shown, perhaps before a restart of the app
    last = value;

    // The text is "<receiver>#0#<gift>". A repeated gift has a mark at its end.
    auto gift = value.substr(0, value.find('~'));
    auto firstHash = gift.find('#'), secondHash = gift.find('#', firstHash + 1);
    if (firstHash == gift.npos || secondHash == gift.npos) return;
    bool isSupported = gift.substr(firstHash, secondHash - firstHash) == "#0"; // the only kind in use
    if (!isSupported) return;
    auto to = Seats::getPlayerIdFromPlayerKey(gift.substr(0, firstHash));
    if (to.empty() || to == from) return;
    bool isOwnGift = from == playerKey;
    if (!isOwnGift && (isBlocked(from) || isBlocked(to))) return;
    onGift(seatOf(from), seatOf(to), gift.substr(secondHash + 1));
}

// --- Rematch

void SideChannels::MarkReplay() {
    if (!replayListener) return; // `matchOver` starts it only after a match of two
    (matchNode / MatchNode::REPLAY).update({{Seats::getPlayerKeyFromId(playerKey), 1}});
}

// --- Older counters for the daily tasks

void SideChannels::AddTokenPotted(int count) {
    pottedTillNow += count;
    (matchNode / MatchNode::DAILY_TASK / PottedCounter / playerKey).set(pottedTillNow);
}

void SideChannels::AddEmojiData(const std::string& index) {
    Json receivers;
    for (auto& key : otherSeats()) receivers[key] = 1;
    auto emojiKey = "c" + index;
    (matchNode / MatchNode::DAILY_TASK / EmojiCounter / playerKey / emojiKey).set(receivers);
}

void SideChannels::AddGiftData(int receiver, const std::string& giftId) {
    (matchNode / MatchNode::DAILY_TASK / GiftCounter / playerKey / giftId).set({{letterOf(receiver), 1}});
}
