#pragma once

#include "match/GameManager.h"
#include "platform/List.h"

#include <map>
#include <set>

class ChatCallout;
class ChatManager;
class GiftPanel;
class PlayerUI;
class PopupUi;
class SmileyCallout;
struct Gift;
struct PrivateChat;

/// Emoji, chat and gifts in an online match: the buttons for them in the HUD, and everything that other
/// players send. Emoji and messages appear at the panel of their sender.
class MatchTalk : public Group {
public:
    /// `panelOf` returns the player panel of a seat, or null.
    MatchTalk(Node& hud, GameManager& match, std::function<PlayerUI*(int seat)> panelOf);

    Button emoji_Button{*this, "emoji_Button"}, textChatBtn{*this, "textChatBtn"}, chatBtn{*this, "chatBtn"};
    /// True while the panel with the emoji is open.
    Prop<bool> isSmileCalloutEnabled{*this, "isSmileCalloutEnabled", false};
    /// True if another player has written since the chat was last open.
    Prop<bool> MsgNotify{*this, "MsgNotify", false};

    /// The place on a player's panel that shows the last gift for this player. A press on it opens the choice
    /// of gifts.
    struct GiftSlot : Row {
        GiftSlot(PlayerUI& player, bool isOwn);

        PlayerUI& player;
        Prop<std::string> panel{*this, "panel"}; ///< name of the player's panel
        Button button{*this, "button"};
        Picture gift{*this, "gift"};
    };
    List<GiftSlot> gifts{*this, "gifts"};

    /// Closes all open panels of emoji, chat and gifts.
    void HideExit();

private:
    void started() override;
    void disabled() override { HideExit(); }
    void gameOver();

    bool isConnected() const;
    void showSmileyCallOut();
    void showChatCallOut();
    void OpenLiveChat();
    void EnableChat();
    void ShowGiftPanel(const PlayerUI& receiver);

    void sendSmileyOnline(int index);
    bool sendChatMsgOnline(int number);
    void showSmileyRecived(int index, int seat);
    void onPMReceived(const PrivateChat& message, bool isNew);
    void onGiftSelected(const Gift& gift, int receiver);
    void onGiftReceived(int giver, int receiver, const std::string& giftId);

    // The panels belong to the scene, because they are drawn over the HUD.
    Object& scene() const { return *parent()->parent(); }
    // These functions create each panel at its first use.
    SmileyCallout& getEmojiPanel();
    ChatCallout& getMessagePanel();
    GiftPanel& getGiftPanel();
    ChatManager& getChat();

    GameManager& match;
    const std::function<PlayerUI*(int seat)> panelOf;
    Ref<SmileyCallout> smileyCallout;
    Ref<ChatCallout> chatCallout;
    Ref<GiftPanel> giftPanel;
    Ref<ChatManager> chatManager;
    Ref<PopupUi> twoBtnPopupCommon; ///< asks whether to switch the chat on
    bool isChatEnable;
    /// The receivers of gifts whose payment the server hasn't answered yet, by the id of the gift.
    std::map<std::string, std::set<int>> unpaidGifts;
};
