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

/// The last gift that each player has sent, for "p1" to "p4".
const Pref<std::string>* const lastGifts[] = {&Prefs::giftP1, &Prefs::giftP2, &Prefs::giftP3, &Prefs::giftP4};

} // namespace

SideChannels::SideChannels(Object& link) : Object(link) { provide<SideChannels>(*this); }

// --- The match

void SideChannels::open(const DatabaseReference& node, const std::string& seatKey) {
    if (match.path() == node.path() && chatListener)
        return; // already open: the listeners survive a lost connection
    match = node;
    playerKey = seatKey;
    restoreHistory();
    auto forEachEntry = [this](void (SideChannels::*receive)(const std::string&, const std::string&)) {
        return [this, receive](const Snapshot& all) {
            if (all.exists() && all.value().is_object())
                for (auto& [key, value] : all.value().items())
                    if (value.is_string()) (this->*receive)(key, value.get<std::string>());
        };
    };
    chatListener = (match / MatchNode::CHAT).listen(this, forEachEntry(&SideChannels::receiveChat));
    giftListener = (match / MatchNode::GIFTS).listen(this, forEachEntry(&SideChannels::receiveGift));
    messageListener = (match / MatchNode::PRIVATE_CHAT_RANDOM_MULTI_PLAYER).listen(this, [this](auto& all) {
        receiveMessages(all);
    });
    (match / MatchNode::DAILY_TASK / "T" / playerKey).get({this, [this](Snapshot potted) {
                                                               pottedTillNow +=
                                                                   numberOf<int>(potted.text()).value_or(0);
                                                           }});
}

/// Loads which emoji, messages and gifts of this match were already shown on this device. If the stored data
/// belongs to another match, clears it.
void SideChannels::restoreHistory() {
    receivedMessages.clear();
    knownOpponents.clear();
    isHistoryReceived = false;
    msgCount = pottedTillNow = 0;
    lastShown =
        readRecordText<TextMap<std::string>>(Prefs::LastChatData.get()).value_or(TextMap<std::string>());
    if (lastShown[MatchPathKey] != match.path().text()) {
        lastShown = {{MatchPathKey, match.path().text()}};
        for (auto* gift : lastGifts) *gift = "";
        for (auto& key : {"i", "j", "k", "l"}) localStorage().set_Oppenent_UserId("", key);
    }
    lastSentGift = lastGifts[Seats::getPlayerId(playerKey, true)]->get();
}

void SideChannels::matchOver() {
    giftListener.stop();
    messageListener.stop();
    if (chosenMatch().IsGame2VS2() || !match.path().isValid()) return;
    auto opponent = Seats::getPlayerKeyFromId(otherSeats()[0]);
    replayListener = (match / MatchNode::REPLAY / opponent).listen(this, [this](const Snapshot& flag) {
        if (flag.text() != "1") return;
        isReplayWanted = true;
        onReplayCall();
    });
}

void SideChannels::close() {
    for (auto* each : {&chatListener, &giftListener, &messageListener, &replayListener}) each->stop();
    match = {};
}

bool SideChannels::isConnected() const { return match.path().isValid() && cloud().session.isConnected(); }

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
    if (auto& users = localStorage().node_U)
        for (auto& key : otherSeats())
            if (int version = users->player(Seats::getPlayerId(key, true)).vcode)
                oldest = std::min(oldest, version);
    return oldest;
}

void SideChannels::Set_RecentList(const Users_Node& users) {
    for (auto& key : otherSeats()) {
        if (knownOpponents.contains(key)) continue;
        int seat = Seats::getPlayerId(key, true);
        auto player = users.player(seat);
        (match / MatchNode::USER[seat])
            .get({this, [this, key,
                         buddy = BuddyInfo{.name = player.name,
                                           .avatarId = player.avatarid,
                                           .isBuddy = player.loginStatus}](Snapshot id) {
                      if (!id.exists() || !knownOpponents.insert(key).second) return;
                      localStorage().set_Oppenent_UserId(id.text(), key);
                      if (auto* recent = find<RecentPlayers>()) recent->Manage_RecentPlayer(id.text(), buddy);
                  }});
    }
}

bool SideChannels::isBlocked(const std::string& seatKey) const {
    return ::isBlocked(localStorage().get_Oppenent_UserId(seatKey));
}

// --- Emoji and quick messages, sent as "<index>-<count>-<seat letter>". The count makes each value unique.

bool SideChannels::isKnownToAll(int index) const {
    if (TalkIndex::isMessage(index) || index < FirstNewEmoji) return true;
    return oldestAppVersion() > (index < TalkIndex::FirstPaid ? FewEmojiVersion : NoPaidEmojiVersion);
}

void SideChannels::sendChatUpdates(int index) {
    if (!isConnected()) return;
    if (!TalkIndex::isMessage(index)) {
        AddEmojiData(std::to_string(index));
        if (!isKnownToAll(index)) return;
    } else if (!Prefs::Chat_LogStatus) {
        logEvent(chosenMatch().PrivateRoom ? "PR_Chat" : "LM_Chat");
        Prefs::Chat_LogStatus = true;
    }
    if (TalkIndex::isMessage(index) && oldestAppVersion() <= FewEmojiVersion) index -= MessageIndexShift;
    (match / MatchNode::CHAT / playerKey)
        .set(std::to_string(index) + "-" + std::to_string(++msgCount) + "-" + playerKey);
}

void SideChannels::receiveChat(const std::string& seatKey, const std::string& value) {
    std::string_view text = value;
    auto firstDash = std::min(text.find('-'), text.size()), lastDash = text.rfind('-');
    auto index = numberOf<int>(text.substr(0, firstDash));
    if (seatKey == playerKey) { // continues the count after a restart, so that the next value is unique, too
        if (firstDash < lastDash)
            msgCount = std::max(
                msgCount, numberOf<int>(text.substr(firstDash + 1, lastDash - firstDash - 1)).value_or(0));
        return;
    }
    if (lastShown[seatKey] == value) return;
    lastShown[seatKey] = value;
    Prefs::LastChatData = recordText(lastShown);

    int seat = Seats::getPlayerId(seatKey, chosenMatch().IsGame2VS2());
    if (!index || seat < 0 || isBlocked(seatKey)) return;
    if (oldestAppVersion() <= FewEmojiVersion && *index >= FirstNewEmoji) *index += MessageIndexShift;
    if (*index >= 1 && *index < TalkIndex::FirstPaid + TalkIndex::PaidEmoji) onChat(*index, seat);
}

// --- Typed messages, each with its own key

void SideChannels::sendPrivateMessage(const std::string& message) {
    if (!isConnected()) return;
    auto* clock = find<ServerTime>();
    lastMessageTime = std::max(lastMessageTime + 1, clock ? clock->now() : app().utc());
    (match / MatchNode::PRIVATE_CHAT_RANDOM_MULTI_PLAYER / (std::to_string(lastMessageTime) + playerKey))
        .set(recordJson(PrivateChat{playerKey, message}));
}

void SideChannels::receiveMessages(const Snapshot& messages) {
    if (!messages.ok()) return;
    if (messages.exists() && messages.value().is_object())
        for (auto& [key, value] : messages.value().items()) {
            if (!receivedMessages.insert(key).second) continue;
            auto message = readRecord<PrivateChat>(value);
            if (message && Seats::getPlayerId(message->senderSeat, chosenMatch().IsGame2VS2()) >= 0 &&
                !isBlocked(message->senderSeat))
                onPMReceived(*message, isHistoryReceived);
        }
    isHistoryReceived = true;
}

// --- Gifts, sent as "<receiver>#0#<gift>", with players as "p1" to "p4"

void SideChannels::sendGift(int receiver, const std::string& giftId, int64_t coins) {
    auto giver = Seats::getPlayerKeyFromId(playerKey);
    auto gift = Seats::getPlayerKeyFromId(Seats::getPlayerId_ToString(receiver, chosenMatch().IsGame2VS2())) +
                "#0#" + giftId;
    lastSentGift = gift == lastSentGift ? gift + "~" : gift; // the same value again would notify nobody
    (match / MatchNode::GIFTS / giver).set(lastSentGift, {this, [coins](bool isStored) {
                                                              if (auto* analytics =
                                                                      isStored ? find<Analytics>() : nullptr)
                                                                  analytics->logSpendVirtualCurrencyEvent(
                                                                      Constants::CURRENCY_NAME::COINS, coins,
                                                                      Constants::SPEND_ON_ITEM::GIFT);
                                                          }});
    AddGiftData(receiver, giftId);
}

void SideChannels::receiveGift(const std::string& giver, const std::string& value) {
    auto from = Seats::getPlayerIdFromPlayerKey(giver);
    if (from.empty()) return;
    auto& last = *lastGifts[Seats::getPlayerId(from, true)];
    if (last == value) return;
    last = value;

    auto gift = value.substr(0, value.find('~'));
    auto firstHash = gift.find('#'), secondHash = gift.find('#', firstHash + 1);
    if (firstHash == gift.npos || secondHash == gift.npos ||
        gift.substr(firstHash, secondHash - firstHash) != "#0")
        return;
    auto to = Seats::getPlayerIdFromPlayerKey(gift.substr(0, firstHash));
    if (to.empty() || to == from) return;
    if (from != playerKey && (isBlocked(from) || isBlocked(to))) return;
    onGift(Seats::getPlayerId(from, chosenMatch().IsGame2VS2()),
           Seats::getPlayerId(to, chosenMatch().IsGame2VS2()), gift.substr(secondHash + 1));
}

// --- Rematch

void SideChannels::MarkReplay() {
    if (replayListener) (match / MatchNode::REPLAY).update({{Seats::getPlayerKeyFromId(playerKey), 1}});
}

// --- Counters for the daily tasks

void SideChannels::AddTokenPotted(int count) {
    pottedTillNow += count;
    (match / MatchNode::DAILY_TASK / "T" / playerKey).set(pottedTillNow);
}

void SideChannels::AddEmojiData(const std::string& index) {
    Json receivers;
    for (auto& key : otherSeats()) receivers[key] = 1;
    (match / MatchNode::DAILY_TASK / "C" / playerKey / ("c" + index)).set(receivers);
}

void SideChannels::AddGiftData(int receiver, const std::string& giftId) {
    (match / MatchNode::DAILY_TASK / "G" / playerKey / giftId)
        .set({{Seats::getPlayerId_ToString(receiver, chosenMatch().IsGame2VS2()), 1}});
}
