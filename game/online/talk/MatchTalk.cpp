#include "online/talk/MatchTalk.h"

#include "backend/config/RemoteConfigManager.h"
#include "backend/hub/MatchPayments.h"
#include "match/GameAudioHolder.h"
#include "matchui/hud/PlayerUI.h"
#include "online/link/SideChannels.h"
#include "online/talk/ChatCallout.h"
#include "online/talk/ChatManager.h"
#include "online/talk/Emoji.h"
#include "online/talk/GiftFlight.h"
#include "online/talk/GiftPanel.h"
#include "online/talk/SmileyCallout.h"
#include "records/TalkIndex.h"
#include "rules/Seats.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shell/popups/PopupUi.h"

namespace {

int ownSeat() { return localStorage().online_me_playerIndex; }

} // namespace

MatchTalk::MatchTalk(Node& hud, GameManager& match, std::function<PlayerUI*(int seat)> panelOf)
    : Group(hud, "MatchTalk"), match(match), panelOf(std::move(panelOf)), isChatEnable(Prefs::IsChatOn) {
    emoji_Button.onClick = [this] { showSmileyCallOut(); };
    textChatBtn.onClick = [this] { showChatCallOut(); }; // only the quick messages
    chatBtn.onClick = [this] { OpenLiveChat(); };        // the whole chat, in which players can also type
}

/// Connects the HUD with the emoji, messages and gifts of the match.
void MatchTalk::started() {
    auto* channels = find<SideChannels>();
    show(channels != nullptr);
    if (!channels) return;
    channels->onChat.connect(this, [this](int index, int seat) { showSmileyRecived(index, seat); });
    channels->onPMReceived.connect(this, [this](auto& line, bool isNew) { onPMReceived(line, isNew); });
    channels->onGift.connect(
        this, [this](int giver, int receiver, auto& id) { onGiftReceived(giver, receiver, id); });
    for (int seat = 0; seat < BoardSheet::SeatCount; ++seat)
        if (auto* player = panelOf(seat)) {
            bool isOwn = seat == ownSeat();
            gifts.add(*player, isOwn).button.onClick = [this, player] { ShowGiftPanel(*player); };
        }
    match.onGameOver.connect(this, [this] { gameOver(); });
    // When new settings arrive, deletes the panels that show prices. Their next use creates them with the new
    // prices.
    if (auto* config = find<RemoteConfigManager>())
        config->onCopied.connect(this, [this] {
            for (Screen* panel : std::initializer_list<Screen*>{smileyCallout.get(), giftPanel.get()})
                if (panel) {
                    panel->hide();
                    panel->destroy();
                }
        });
}

MatchTalk::GiftSlot::GiftSlot(PlayerUI& player, bool isOwn) : player(player) {
    panel = player.name();
    show(!isOwn); // the player's own slot appears with the first gift that they get
    button.interactable = !isOwn;
}

/// Disables chat and gifts when the match ends. Emoji stay available, also on the result screen.
void MatchTalk::gameOver() {
    chatBtn.hide();
    for (auto& slot : gifts) slot.button.interactable = false;
}

// --- Panels

SmileyCallout& MatchTalk::getEmojiPanel() {
    if (!smileyCallout) {
        // Paid emoji are only offered if the other players' app versions can show them.
        bool canUsePaid = find<SideChannels>()->isKnownToAll(TalkIndex::FirstPaid);
        smileyCallout = &scene().make<SmileyCallout>(canUsePaid);
        smileyCallout->hide();
        smileyCallout->onOpen.connect(this, [this](bool on) { isSmileCalloutEnabled = on; });
        smileyCallout->onChosen = [this](int index) {
            constexpr bool OnResultScreen = false;
            if (index < TalkIndex::FirstPaid) return sendSmileyOnline(index);
            Emoji::SendPaidEmoji(index, OnResultScreen, {this, [this, index] { sendSmileyOnline(index); }});
        };
    }
    return *smileyCallout;
}

ChatCallout& MatchTalk::getMessagePanel() {
    if (!chatCallout) {
        chatCallout = &scene().make<ChatCallout>();
        chatCallout->messages.onSend = [this](int number) { return sendChatMsgOnline(number); };
    }
    return *chatCallout;
}

GiftPanel& MatchTalk::getGiftPanel() {
    if (!giftPanel) {
        giftPanel = &scene().make<GiftPanel>();
        giftPanel->onChosen = [this](const Gift& gift, int receiver) { onGiftSelected(gift, receiver); };
    }
    return *giftPanel;
}

ChatManager& MatchTalk::getChat() {
    if (!chatManager) {
        chatManager = &scene().make<ChatManager>();
        chatManager->hide();
        // The player can send a quick message (`ShotMsgPanel`), or type one.
        chatManager->ShotMsgPanel.onSend = [this](int number) { return sendChatMsgOnline(number); };
        chatManager->onSubmit = [this](const std::string& message) {
            if (isConnected()) find<SideChannels>()->sendPrivateMessage(message);
            return isConnected();
        };
    }
    return *chatManager;
}

void MatchTalk::HideExit() {
    for (Screen* panel : std::initializer_list<Screen*>{smileyCallout.get(), chatCallout.get(),
                                                        giftPanel.get(), chatManager.get()})
        if (panel) panel->hide();
    if (twoBtnPopupCommon) twoBtnPopupCommon->destroy();
}

bool MatchTalk::isConnected() const {
    auto* channels = find<SideChannels>();
    return channels && channels->isConnected();
}

void MatchTalk::showSmileyCallOut() {
    if (isConnected()) getEmojiPanel().show();
}

/// Opens the quick messages, even if the player has switched the chat off.
void MatchTalk::showChatCallOut() {
    if (isConnected()) getMessagePanel().show();
}

void MatchTalk::ShowGiftPanel(const PlayerUI& receiver) {
    if (isConnected()) getGiftPanel().show(receiver);
}

void MatchTalk::OpenLiveChat() {
    if (!isConnected() || match.isGameOver) return;
    if (!isChatEnable) return EnableChat();
    MsgNotify = false;
    getChat().show();
}

/// Offers to switch the chat on for this match. The stored setting doesn't change.
void MatchTalk::EnableChat() {
    twoBtnPopupCommon = &scene().make<PopupUi>();
    twoBtnPopupCommon->SetMessages2("Chat", "Enable_chat", "No", "YES");
    twoBtnPopupCommon->ShowPopup({this, [this](int answer) {
                                      isChatEnable = answer == 1;
                                      if (isChatEnable) OpenLiveChat();
                                  }});
}

// --- Emoji and quick messages

void MatchTalk::sendSmileyOnline(int index) {
    if (!isConnected()) return;
    find<SideChannels>()->sendChatUpdates(index);
    showSmileyRecived(index, ownSeat());
}

/// Sends the quick message with this number, counted from 1. Returns false if there is no connection.
bool MatchTalk::sendChatMsgOnline(int number) {
    if (!isConnected()) return false;
    sendSmileyOnline(TalkIndex::FirstMessage + number - 1);
    later("hideChatCallOut", QuickMessages::SentSeconds, [this] {
        if (chatCallout) chatCallout->hide();
    });
    return true;
}

/// Shows an emoji or a quick message at the panel of its sender. Quick messages are also added to the chat.
void MatchTalk::showSmileyRecived(int index, int seat) {
    auto* panel = isAwake() ? panelOf(seat) : nullptr; // not awake: the HUD is hidden
    if (!panel) return;
    Emoji::showIn(panel->bubble, index);
    if (!TalkIndex::isMessage(index)) return;
    bool isOwn = seat == ownSeat();
    auto& chatEntry = getChat().add(panel->avatarImg.source, isOwn);
    chatEntry.childText.term(panel->bubble.chat.term()); // the same text as in the speech bubble
    bool isChatOpen = getChat().shown();                 // an open chat already shows the message
    if (isChatOpen) {
        if (auto* sounds = find<GameAudioHolder>()) sounds->PlayChatRecievedSound();
        return panel->bubble.hide();
    }
    if (!isOwn && isChatEnable) MsgNotify = true;
}

// --- Typed messages

/// Adds a typed message to the chat. A new message also appears at the panel of its sender. `isNew` is false
/// for messages that arrive again after a restart of the app.
void MatchTalk::onPMReceived(const PrivateChat& message, bool isNew) {
    int seat = Seats::getPlayerId(message.senderSeat, chosenMatch().IsGame2VS2());
    auto* panel = isAwake() ? panelOf(seat) : nullptr; // not awake: the HUD is hidden
    if (!panel) return;
    bool isOwn = seat == ownSeat(), isOpen = getChat().shown();
    getChat().add(panel->avatarImg.source, isOwn).childText = message.text;
    // If the player has switched the chat off, new messages aren't announced. The player finds them in the
    // chat after switching it on.
    if (!isChatEnable) return;
    auto* sounds = find<GameAudioHolder>();
    if (sounds && isOpen)
        sounds->PlayChatRecievedSound();
    else if (sounds)
        sounds->PlayEmojiRecievedSound();
    if (isOpen) return; // the open chat already shows the message
    if (isNew) panel->bubble.showLine(message.text);
    if (!isOwn) MsgNotify = true;
}

// --- Gifts

/// Pays for a gift, and then sends it.
void MatchTalk::onGiftSelected(const Gift& gift, int receiver) {
    auto price = gift.price();
    if (!isConnected() || !requireFee(price)) return;
    // If the player chooses the same gift for the same receiver again because of a slow connection, they pay
    // and send it only once.
    auto& receivers = unpaidGifts[std::string(gift.id)];
    bool isRepeated = !receivers.insert(receiver).second;
    if (isRepeated) return;
    auto onReply = [&gift, &receivers, receiver, price](bool isPaid) {
        receivers.erase(receiver);
        auto* channels = find<SideChannels>();
        if (isPaid && channels) channels->sendGift(receiver, std::string(gift.id), price);
    };
    // Despite its name, `onGiftsSent` only charges the player. It gets the number of all gifts of this kind
    // that must be paid by now, and the server charges only for the unpaid ones.
    onGiftsSent(std::string(gift.id), int(receivers.size()), {this, onReply});
}

/// Lets a gift fly from the giver's panel to the receiver's.
void MatchTalk::onGiftReceived(int giver, int receiver, const std::string& giftId) {
    auto* gift = Gift::find(giftId);
    auto *from = panelOf(giver), *to = panelOf(receiver);
    if (!gift || !from || !to || !isAwake()) return;
    auto& flight = scene().make<GiftFlight>(*gift, from->name(), to->name());
    flight.onEnd.connect(this, [this, gift, to] {
        for (auto& slot : gifts) // the receiver's panel shows the latest gift
            if (&slot.player == to) {
                slot.gift.source = gift->picture();
                slot.show();
            }
    });
}
