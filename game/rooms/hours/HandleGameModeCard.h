#pragma once

#include "rooms/hours/GoldRoom.h"
#include "shell/home/HomeScreen.h"

/// The way into the gold room, on the home screen.
class HandleGameModeCard : public Object {
public:
    HandleGameModeCard(HomeScreen& home, GoldRoom room);

    void GoldModeBtn_OnClick();
    /// Its part in the popups of the day: once a day, while it is open.
    void greet();
    /// The invitation; null where it doesn't hold any more.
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
