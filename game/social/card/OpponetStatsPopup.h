#pragma once

#include "shared/services/PlayerCards.h"
#include "shell/popups/PopupAnimation.h"
#include "social/card/PlayerCard.h"

struct PublicRecord;

/// A player's card over whatever is open, with what there is to be done about him.
class OpponetStatsPopup : public PopupAnimation {
public:
    explicit OpponetStatsPopup(const CardSubject& whose);

    PlayerCard card{*this};
    Button closeBtn{*this, "closeBtn"};
    /// The rest is on its way, or can't be had.
    Node loading{*this, "loading"};
    Text missing{*this, "missing", "Card_unavailable"};

    Button Add_Buddy_Btn{*this, "Add_Buddy_Btn"}, Block_Btn{*this, "Block_Btn"};
    Text addText{*this, "addText"}, BlockedCalloutText{*this, "BlockedCalloutText"};
    /// How he stands to the player, where that needs a word.
    Text relation{*this, "relation"};
    /// Of who plays here: whether he reads what is written to him.
    Text ChatInfo{*this, "ChatInfo"};
    Prop<bool> chats{*this, "chats"};

private:
    void takeRecord(const std::optional<PublicRecord>& record);
    void showRelation();
    bool isTooOld() const;
    void Send_Friend_Request();
    void BlockUserForChat();

    const CardSubject whose;
    /// Known with his record.
    bool canBeBuddy = false;
};
