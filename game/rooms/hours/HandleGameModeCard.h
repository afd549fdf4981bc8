#pragma once

#include "rooms/hours/GoldRoom.h"
#include "shell/home/HomeScreen.h"

/// The entry to the gold room on the home screen.
class HandleGameModeCard : public Object {
public:
    HandleGameModeCard(HomeScreen& home, GoldRoom room);

    /// Handles a tap on the card, which opens `GoldModePopup`. If `acceptsFee` is true, the player has
    /// pressed "Play" there, and the match begins.
    void GoldModeBtn_OnClick(bool acceptsFee = false);
    /// Invites the player to the open gold room when the home screen appears, at most once a day.
    void queueInvitation();
    /// Opens the invitation. Returns null if the gold room has closed meanwhile.
    PopupAnimation* ShowGoldPopup(Object& scene);

private:
    void frame() override;
    void GoldModeBtn_OnReClick(bool acceptsFee);
    void ShowGoldModePopup();

    HomeScreen& home;
    const GoldRoom room;
    HomeEntry& GoldCard;
    SecondHand secondHand;
    Ref<PopupUi> OneBtnPopup;
};
