#pragma once

#include "shared/services/PlayerCards.h"
#include "shell/popups/PopupAnimation.h"
#include "social/card/PlayerCard.h"

struct PublicRecord;

/// A popup with the card of any player. It has buttons to send a friend request and to block the player.
class OpponetStatsPopup : public PopupAnimation {
public:
    explicit OpponetStatsPopup(const CardSubject& subject);

    PlayerCard card{*this};
    Button closeBtn{*this, "closeBtn"};
    /// `loading` is visible until the player's record is loaded, `missing` if that has failed.
    Node loading{*this, "loading"};
    Text missing{*this, "missing", "Card_unavailable"};

    Button Add_Buddy_Btn{*this, "Add_Buddy_Btn"}, Block_Btn{*this, "Block_Btn"};
    Text addText{*this, "addText"}, BlockedCalloutText{*this, "BlockedCalloutText"};
    /// Visible if the player is a friend or is blocked, and says which.
    Text relation{*this, "relation"};
    /// Whether the player has chat switched on. Only shown for players of the running match.
    Text ChatInfo{*this, "ChatInfo"};
    Prop<bool> chats{*this, "chats"};

private:
    void receiveRecord(const std::optional<PublicRecord>& record);
    void showRelation();
    bool hasOldVersion() const;
    void Send_Friend_Request();
    void BlockUserForChat();

    const CardSubject player;
    /// True if the player's record is loaded and belongs to a person, not to a bot.
    bool canBeBuddy = false;
};
