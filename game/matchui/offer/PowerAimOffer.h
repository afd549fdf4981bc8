#pragma once

#include "matchui/offer/TimerPopup.h"
#include "platform/Reply.h"

/// Offers a power aim for the next match against the computer or the next level, as `GameType` says, in
/// return for a video.
///
/// It outlives the screen that asks: who has watched the video gets the power aim, whatever becomes of the
/// screen.
class PowerAimOffer : public Object {
public:
    /// Makes the offer, if there is one now. `begin` starts the match: it is answered once, at the end.
    static void propose(Reply<> begin);

    explicit PowerAimOffer(Reply<> begin);

private:
    void accept();
    void end();

    Reply<> begin;
    Ref<TimerPopup> popup;
};
