#pragma once

#include "matchui/offer/TimerPopup.h"
#include "platform/Reply.h"

struct ChosenMatch;

/// Offers a power aim for a match against the computer or a level that is about to begin, in return for a
/// video.
///
/// It outlives the screen that asks: who has watched the video gets the power aim, whatever becomes of the
/// screen.
class PowerAimOffer : public Object {
public:
    /// Makes the offer, if there is one now. `begin` starts the match: it is answered once, at the end.
    static void propose(const ChosenMatch& match, Reply<> begin);

    PowerAimOffer(bool isLevel, Reply<> begin);

private:
    void accept();
    void end();

    const bool isLevel;
    Reply<> begin;
    Ref<TimerPopup> popup;
};
