#pragma once

#include "platform/Reply.h"
#include "platform/Screen.h"

/// A popup: a screen that lies over the others to ask or tell something.
///
/// It comes and goes with a short movement. Meanwhile nothing on it can be touched, so that the second tap of
/// a hurried finger does nothing that nobody has read. It moves on over a game that is held.
class PopupAnimation : public Screen {
public:
    /// It has dropped in from above and come to rest.
    static constexpr double Show_Time = 0.27;
    static constexpr double Hide_Time = 0.125;

    /// Leaves, as after an answer: `then` runs at the end, and the popup is gone.
    void HideAnim(std::function<void()> then = {});
    /// Closes it from outside, as the player's back key does.
    virtual void ClosePopup() { HideAnim(); }

    /// Answered once the popup is gone, whatever closed it.
    Reply<> onClosed;

    /// On its way out.
    Prop<bool> leaving{*this, "leaving", false};

    bool back() override;
    bool takesTouches() const override;

protected:
    /// `readingTime`: seconds from its first sight until it can be touched.
    explicit PopupAnimation(const char* name, double readingTime = Show_Time, Layer layer = Layer::Popup);

    void enabled() override;
    void frame() override;
    void destroyed() override { onClosed(); }

private:
    const double readingTime;
    double touchableFrom = 0, goneAt = 0;
    std::function<void()> afterwards;
};
