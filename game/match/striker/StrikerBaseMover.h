#pragma once

#include "match/board/Striker.h"

#include <optional>

class StrikerDragger;

/// Slides a striker along its base line to where its slider stands.
class StrikerBaseMover : public Object {
public:
    StrikerBaseMover(StrikerDragger& dragger, Slider& slider);

    Slider& baseMoverSlider;

    /// Locks the slider: from the moment the striker is taken to aim until the next turn.
    void hideSliderBaseMover();
    /// Unlocks it; in the tutorial nothing happens.
    void showSliderBaseMover();
    /// Unlocks it in the tutorial only.
    void showSliderBaseMoverTutorial();

    /// Puts the striker where that value of the slider means, at once: another player's striker.
    void setDirectValue(double value);
    /// The value that means a place on the base line.
    float valueAt(Vec2 place) const;
    /// The end of a slide that may still be under way.
    void arrive();
    /// Whoever looks at the board sees the striker go left as the slider's value grows.
    bool isMirrored() const;

private:
    void frame() override;
    void slideTo(double value);
    Vec2 spot(double value) const;

    StrikerDragger& dragger;
    /// Where it slides to, while it does.
    std::optional<Vec2> target;
};
