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
Vec2 StrikerBaseMover::spot(double value) const {
    bool shared = dragger.playerIndex == 3 && chosenMatch().IsTeamUpMode();
    return BoardSheet::strikerPosition(dragger.playerIndex, float(shared ? -value : value));
}

float StrikerBaseMover::valueAt(Vec2 place) const { return dot(place, spot(1) - spot(0)); }

bool StrikerBaseMover::isMirrored() const {
    Vec2 way = spot(1) - spot(0), right = facing(float(dragger.match.board.turn) + 90);
    return dot(way, right) < 0;
}

void StrikerBaseMover::slideTo(double value) {
    if (baseMoverSlider.held) reportSlide();
    if (dragger.strikerAnim_running() || !dragger.isStrikerRested()) return;
    if (auto* link = find<MatchLink>(); link && !link->isConnected()) return;
    target = spot(value);
    dragger.sendAim(0, 0, 0);
}

void StrikerBaseMover::setDirectValue(double value) {
    target.reset();
    dragger.striker.place(spot(value));
}

void StrikerBaseMover::frame() {
    if (!target) return;
    Vec2 at = dragger.striker.position(), way = *target - at;
    float step = Speed * float(app().frameTime());
    if (way.length() <= step) return arrive();
    dragger.striker.place(at + way.unit() * step);
}

void StrikerBaseMover::arrive() {
    if (target) dragger.striker.place(*std::exchange(target, std::nullopt));
}

void StrikerBaseMover::hideSliderBaseMover() { baseMoverSlider.interactable = false; }

void StrikerBaseMover::showSliderBaseMover() {
    if (chosenMatch().GameType != GameTypeEnum::TUTORIAL) baseMoverSlider.interactable = true;
}

void StrikerBaseMover::showSliderBaseMoverTutorial() {
    if (chosenMatch().GameType == GameTypeEnum::TUTORIAL) baseMoverSlider.interactable = true;
}
