#include "match/striker/StrikerBaseMover.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "match/striker/StrikerReports.h"
#include "shared/session/ChosenMatch.h"

namespace {
// Speed of a sliding striker, in board units a second. It is fast enough to follow any finger. If the slider
// jumps to another value, players still see the striker slide.
constexpr float Speed = 2.7f / 0.18f;
} // namespace

StrikerBaseMover::StrikerBaseMover(StrikerDragger& dragger, Slider& slider)
    : Object(dragger), baseMoverSlider(slider), dragger(dragger) {
    slider.value.onChange.connect(this, [this](double value) { slideTo(value); });
}

/// Returns the striker's position for a slider value. In team-up matches, greater values move the striker at
/// seat 3 to the player's left.
Vec2 StrikerBaseMover::positionFor(double value) const {
    bool isReversed = dragger.playerIndex == 3 && chosenMatch().IsTeamUpMode();
    return BoardSheet::strikerPosition(dragger.playerIndex, float(isReversed ? -value : value));
}

float StrikerBaseMover::valueAt(Vec2 position) const {
    Vec2 direction = positionFor(1) - positionFor(0); // has the length 1
    return dot(position, direction);
}

bool StrikerBaseMover::isMirrored() const {
    Vec2 direction = positionFor(1) - positionFor(0),
         right = directionOf(float(dragger.match.board.turn) + 90);
    return dot(direction, right) < 0;
}

void StrikerBaseMover::slideTo(double value) {
    if (baseMoverSlider.held) reportSlide();
    if (dragger.strikerAnim_running() || !dragger.isStrikerRested()) return;
    if (auto* link = find<MatchLink>(); link && !link->isConnected()) return;
    target = positionFor(value);
    dragger.sendAim(0, 0, 0); // no aim: the other devices only receive the new position
}

void StrikerBaseMover::setDirectValue(double value) {
    target.reset();
    dragger.striker.place(positionFor(value));
}

void StrikerBaseMover::frame() {
    if (!target) return;
    Vec2 position = dragger.striker.position(), remaining = *target - position;
    float step = Speed * float(app().frameTime());
    if (remaining.length() <= step) return finishSlide();
    dragger.striker.place(position + remaining.unit() * step);
}

void StrikerBaseMover::finishSlide() {
    if (!target) return;
    Vec2 end = *target;
    target.reset();
    dragger.striker.place(end);
}

void StrikerBaseMover::hideSliderBaseMover() { baseMoverSlider.interactable = false; }

void StrikerBaseMover::showSliderBaseMover() {
    if (chosenMatch().GameType != GameTypeEnum::TUTORIAL) baseMoverSlider.interactable = true;
}

void StrikerBaseMover::showSliderBaseMoverTutorial() {
    if (chosenMatch().GameType == GameTypeEnum::TUTORIAL) baseMoverSlider.interactable = true;
}
