#pragma once

#include "rooms/hours/GoldRoom.h"
#include "shell/home/HomeScreen.h"

/// The entry to the gold room on the home screen.
class HandleGameModeCard : public Object {
public:
    HandleGameModeCard(HomeScreen& home, GoldRoom room);

    void GoldModeBtn_OnClick();
    /// Adds the invitation to the popups of the home screen, once a day while the gold room is open.
    void greet();
    /// Opens the invitation. Returns null if the gold room has closed meanwhile.
    PopupAnimation* ShowGoldPopup(Object& scene);

private:
    void frame() override;
    void GoldModeBtn_OnReClick();
    void ShowGoldModePopup();

    HomeScreen& home;
    const GoldRoom room;
    HomeEntry& GoldCard;
    SecondHand secondHand;
    Ref<PopupUi> OneBtnPopup;
};
