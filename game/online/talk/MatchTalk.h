#pragma once

#include "match/GameManager.h"
#include "platform/List.h"

class ChatCallout;
class ChatManager;
class GiftPanel;
class PlayerUI;
class PopupUi;
class SmileyCallout;
struct Gift;
struct PrivateChat;

/// What the players of an online match say and give to each other: the buttons for it among those of the HUD,
/// and what comes from the others. Emoji and words appear at the panel of who sends them.
class MatchTalk : public Group {
public:
    /// `panels` gives the panel of a seat, or nothing.
    MatchTalk(Node& hud, GameManager& match, std::function<PlayerUI*(int seat)> panels);

    Button emoji_Button{*this, "emoji_Button"}, textChatBtn{*this, "textChatBtn"}, chatBtn{*this, "chatBtn"};
    /// The emoji are open to choose from.
    Prop<bool> isSmileCalloutEnabled{*this, "isSmileCalloutEnabled", false};
    /// Somebody has written since the talk was open.
    Prop<bool> MsgNotify{*this, "MsgNotify", false};

    /// On each player's panel, where the last gift for them rests. Pressed, it opens the gifts for them.
    struct GiftPlace : Row {
        GiftPlace(PlayerUI& player, bool isOwn);

        PlayerUI& player;
        Prop<std::string> panel{*this, "panel"}; ///< the name of theirs
        Button button{*this, "button"};
        Picture gift{*this, "gift"};
    };
    List<GiftPlace> gifts{*this, "gifts"};

    /// Closes whatever of it is open.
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
    void onPMReceived(const PrivateChat& line, bool isNew);
    void onGiftSelected(const Gift& gift, int receiver);
    void onGiftReceived(int giver, int receiver, const std::string& giftId);

    // Made when they are first needed, beside the HUD, over which they lie.
    Object& scene() const { return *parent()->parent(); }
    SmileyCallout& smileys();
    ChatCallout& messages();
    GiftPanel& choices();
    ChatManager& chat();

    GameManager& match;
    const std::function<PlayerUI*(int seat)> panels;
    Ref<SmileyCallout> smileyCallout;
    Ref<ChatCallout> chatCallout;
    Ref<GiftPanel> giftPanel;
    Ref<ChatManager> chatManager;
    Ref<PopupUi> twoBtnPopupCommon; ///< the question whether to switch the talk on
    bool isChatEnable;
};
