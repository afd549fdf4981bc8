#include "rooms/result/ResultTalk.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/OwnPresence.h"
#include "online/link/SideChannels.h"
#include "online/talk/Emoji.h"
#include "records/TalkIndex.h"
#include "rules/ConstantsMp.h"
#include "rules/Seats.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

namespace {

constexpr bool OnResultScreen = true; // where paid emoji can have other prices

} // namespace

void ResultTalk::begin(const std::array<ResultScreen::Player*, 4>& shown, bool isPrivate) {
    players = shown;
    reportActivity(); // friends continue to see the player as busy
    auto* channels = find<SideChannels>();
    show(channels != nullptr);
    if (!channels) return;
    offerEmoji();
    channels->onChat.connect(this, [this](int index, int seat) { ShowEmoji(index, seat); });
    watchPresence();
    if (isPrivate) return; // a private match has no rematch from here
    channels->onReplayCall.connect(this, [this] { ShowReplayCall(); });
    if (channels->isReplayWanted) ShowReplayCall();
}

void ResultTalk::reportActivity() {
    constexpr double IdleSeconds = 300;
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    cancel("isSilent");
    later("isSilent", IdleSeconds, [] { ownPresence().Current_Presence(ConstantsMp::PRESENCE_AT_HOME); });
}

// --- Emoji

/// Shows the emoji that the player can send. Paid emoji are offered only if the other players' versions of
/// the app know them.
void ResultTalk::offerEmoji() {
    static constexpr int paid[] = {31, 36, 35, 32, 34, 33};
    static constexpr int free[] = {1, 2, 5, 6, 3, 9}; // known to the oldest versions
    hasPaidEmoji = (Prefs::EmojiGo || chosenMatch().HasFourSeats()) &&
                   find<SideChannels>()->isKnownToAll(TalkIndex::FirstPaid);
    for (int index : hasPaidEmoji ? paid : free)
        emojiContainer.add(index, OnResultScreen).button.onClick = [this, index] { OnEmojiClicked(index); };
}

void ResultTalk::OnEmojiClicked(int index) {
    auto* channels = find<SideChannels>();
    if (!channels || !channels->isConnected()) return;
    if (index < TalkIndex::FirstPaid) return sendEmoji(index);
    if (isPending("DoubleTap")) return; // a double tap would be charged twice
    // An empty timer: while it is pending, further taps are ignored.
    later("DoubleTap", 0.5, [] {});
    // `SendPaidEmoji` charges the player and then calls `sendEmoji`.
    Emoji::SendPaidEmoji(index, OnResultScreen, {this, [this, index] { sendEmoji(index); }});
}

void ResultTalk::sendEmoji(int index) {
    reportActivity();
    if (auto* channels = find<SideChannels>()) channels->sendChatUpdates(index);
    logEvent("emojis_go_count", {{"count", std::to_string(++totatEmojiSend)}});
    ShowEmoji(index, localStorage().online_me_playerIndex);
}

void ResultTalk::ShowEmoji(int index, int seat) {
    if (auto* player = players.at(size_t(seat))) Emoji::showIn(player->bubble, index);
}

// --- Rematch

void ResultTalk::ShowReplayCall() {
    constexpr double WaitSeconds = 6; // then the opponent searches for any other player
    // A match of two has the seats 0 and 2.
    int opponent = 2 - localStorage().online_me_playerIndex;
    if (auto* player = players.at(size_t(opponent)))
        player->bubble.showFadingChat("Wants_to_play_again", WaitSeconds);
    isRematchWanted = true;
    cancel("endReplayCall");
    later("endReplayCall", WaitSeconds, [this] { isRematchWanted = false; });
}

/// Free emoji can always be sent. Paid emoji can be sent only while another player is there to see them.
bool ResultTalk::canSendEmoji() const {
    if (!hasPaidEmoji) return true;
    for (int seat = 0; seat < 4; ++seat) {
        auto* player = players[size_t(seat)];
        bool isOther = player && seat != localStorage().online_me_playerIndex;
        if (isOther && !player->Left_txt.shown() && !player->hasGone) return true;
    }
    return false;
}

/// Watches the presence of the other players. `PRESENCE_IN_A_MATCH` is also set while a player searches for a
/// match. With any other presence, the player has gone home.
void ResultTalk::watchPresence() {
    emojiContainer.show(canSendEmoji());
    for (int seat = 0; seat < 4; ++seat) {
        auto* player = players[size_t(seat)];
        auto key = Seats::getPlayerId_ToString(seat, chosenMatch().HasFourSeats());
        auto uid = localStorage().get_Oppenent_UserId(key);
        if (!player || player->Left_txt.shown() || uid.empty()) continue;
        // The node "P" contains each player's presence by user id.
        auto presenceNode = cloud().database(addresses().PresenceUrl) / "P" / uid;
        presenceListeners.push_back(presenceNode.listen(this, [this, player](const Snapshot& presence) {
            if (!presence.ok()) return;
            player->hasGone = presence.as<int>() != ConstantsMp::PRESENCE_IN_A_MATCH;
            if (player->hasGone) isRematchWanted = false;
            emojiContainer.show(canSendEmoji());
        }));
    }
}
