#pragma once

#include "matchui/offer/TimerPopup.h"
#include "platform/Reply.h"

struct ChosenMatch;

/// Offers a free power aim for watching a video, before a level or a match against the computer begins.
///
/// `PowerAimOffer` outlives the screen that created it. So the player gets the power aim even if that screen
/// is closed during the video.
class PowerAimOffer : public Object {
public:
    /// Calls `startMatch` to start the match. If an offer is possible now, shows it first.
    static void propose(const ChosenMatch& match, Reply<> startMatch);

    PowerAimOffer(bool isLevel, Reply<> startMatch);

private:
    void accept();
    void finish();

    const bool isLevel;
    Reply<> startMatch;
    Ref<TimerPopup> popup;
};
