#pragma once

#include "platform/Reply.h"
#include "platform/Screen.h"

/// The base class of all popups: screens on top of other screens that show a message or a question.
///
/// A popup opens and closes with a short animation. Touches are ignored during the animation, so that a quick
/// second tap can't answer a question that the player hasn't read. The animation also runs while the match is
/// paused.
class PopupAnimation : public Screen {
public:
    /// Duration of the opening animation in seconds.
    static constexpr double Show_Time = 0.27;
    static constexpr double Hide_Time = 0.125;

    /// Closes the popup with its animation. `callback` runs at the end, before the popup is destroyed.
    void HideAnim(std::function<void()> callback = {});
    /// Closes the popup as if the player had pressed the back key.
    virtual void ClosePopup() { HideAnim(); }

    /// Called when the popup is destroyed, no matter how it was closed.
    Reply<> onClosed;

    /// True during the closing animation.
    Prop<bool> leaving{*this, "leaving", false};

    bool back() override;
    bool takesTouches() const override;

protected:
    /// `readingTime` is how long touches are ignored after the popup has opened, in seconds.
    explicit PopupAnimation(const char* name, double readingTime = Show_Time, Layer layer = Layer::Popup);

    void enabled() override;
    void frame() override;
    void destroyed() override { onClosed(); }

private:
    const double readingTime;
    double touchableFrom = 0, destroyAt = 0;
    std::function<void()> hideCallback;
};
