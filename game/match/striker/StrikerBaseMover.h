#pragma once

#include "match/board/Striker.h"

#include <optional>

class StrikerDragger;

/// Moves a striker along its base line to the position of its slider.
class StrikerBaseMover : public Object {
public:
    StrikerBaseMover(StrikerDragger& dragger, Slider& slider);

    Slider& baseMoverSlider;

    /// Locks the slider, so that the player can't slide the striker while aiming, during a shot or in another
    /// player's turn.
    void hideSliderBaseMover();
    /// Unlocks the slider. Does nothing in the tutorial.
    void showSliderBaseMover();
    /// Unlocks the slider in the tutorial. Does nothing in other matches.
    void showSliderBaseMoverTutorial();

    /// Places the striker at the position for this slider value, without a slide. Used for the strikers of
    /// remote players.
    void setDirectValue(double value);
    /// Returns the slider value for a position on the base line.
    float valueAt(Vec2 position) const;
    /// Moves the striker to its target at once, if it is still sliding.
    void finishSlide();
    /// True if the striker moves left on the screen when the slider's value grows.
    bool isMirrored() const;

private:
    void frame() override;
    void slideTo(double value);
    Vec2 positionFor(double value) const;

    StrikerDragger& dragger;
    /// Target of the current slide. Empty if the striker isn't sliding.
    std::optional<Vec2> target;
};
