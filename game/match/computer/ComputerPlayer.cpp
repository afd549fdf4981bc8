#include "match/computer/ComputerPlayer.h"

#include "match/GameManager.h"
#include "match/computer/ComputerPrefs.h"
#include "match/computer/Targets.h"
#include "match/striker/StrikerDragger.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/session/ChosenMatch.h"

#include <algorithm>

namespace {

double anyPull(Random& random) { return random.between(1, 1.5); }

} // namespace

ComputerPlayer::ComputerPlayer(GameManager& match) : match(match) {
    AITier search = chosenMatch().IsTeamUpMode() ? Prefs::AITier2 : Prefs::AITier, manner = Prefs::AITier;
    if (AITier tested = Prefs::AITierTesting;
        Prefs::DevModeOn && tested >= AITier::OLD && tested <= AITier::HARD)
        search = manner = tested;
    for (int seat = 0; seat < BoardSheet::Seats; ++seat) setStrength(seat, search, manner);
    match.onTurn.connect(this, [this](int seat) {
        drop();
        if (auto* own = this->match.dragger(seat); own && own->isCpu) cpuWorking(seat);
    });
    match.onGameOver.connect(this, [this] { drop(); });
    match.timer.onTimeUp.connect(this, [this] { drop(); });
}

void ComputerPlayer::setStrength(int seat, AITier search, AITier manner) {
    manners[size_t(seat)] = manner;
    aiHandler.Init(seat, manner == AITier::OLD ? manner : search);
}

void ComputerPlayer::takeOver(int seat, AITier tier) {
    setStrength(seat, tier, tier);
    dragger(seat).isCpu = true;
    if (!mayShoot(seat)) return;
    dragger(seat).resetStrikerToPos();
    dragger(seat).strikerBaseMover.hideSliderBaseMover();
    cpuWorking(seat);
}

void ComputerPlayer::giveBack(int seat) {
    dragger(seat).isCpu = false;
    if (!mayShoot(seat)) return;
    drop();
    dragger(seat).resetStrikerToPos();
    dragger(seat).strikerBaseMover.showSliderBaseMover();
}

StrikerDragger& ComputerPlayer::dragger(int seat) const { return *match.dragger(seat); }

bool ComputerPlayer::mayShoot(int seat) const {
    return match.currentPlayerTurn() == seat && !match.isTurnSkipped && !match.isGameOver &&
           dragger(seat).isStrikerRested();
}

void ComputerPlayer::cpuWorking(int seat) {
    drop();
    run("AIWorking", AIWorking(seat));
}

Routine ComputerPlayer::AIWorking(int seat) {
    co_await seconds(1);
    if (!Prefs::IsLegacyAI) {
        co_await aiHandler.Process(seat);
        if (aiHandler.hit) {
            co_await searchedShot(seat);
            co_return;
        }
        co_await seconds(1);
    }
    co_await legacyShot(seat);
}

Routine ComputerPlayer::searchedShot(int seat) {
    constexpr double Seconds = 2.5;
    auto hit = *aiHandler.hit;
    double end = app().time() + Seconds, most = aiHandler.model(seat).unsteadiness;
    float astray = float(app().random().between(-most, most));
    co_await slide(seat, dragger(seat).strikerBaseMover.valueAt(hit.strikingPosition));
    double pull = manners[size_t(seat)] == AITier::EASY ? anyPull(app().random()) : hit.pull();
    co_await aimAndShoot(seat, yawOf(hit.hitPosition - hit.strikingPosition) + astray, pull, end);
    co_await aiHandler.follow(seat, astray); // ends with the turn at the latest
}

Routine ComputerPlayer::legacyShot(int seat) {
    constexpr double Range = BoardSheet::SliderRange, Seconds = 2;
    do {
        dragger(seat).strikerBaseMover.baseMoverSlider.value = app().random().between(-Range, Range);
        co_await seconds(1);
    } while (dragger(seat).isStrikerBlocked());
    float yaw = legacyAim(match, seat);
    co_await aimAndShoot(seat, yaw, anyPull(app().random()), app().time() + Seconds);
}

/// Slides the striker along the base line. A longer distance takes more time.
Routine ComputerPlayer::slide(int seat, float to) {
    auto& slider = dragger(seat).strikerBaseMover.baseMoverSlider;
    double length = CommonUtill::Map(std::abs(to), 0, BoardSheet::SliderRange, 0.2f, 1.2f),
           from = slider.value;
    for (double t = 0; t < length; t += app().frameTime()) {
        slider.value = from + (to - from) * t / length;
        co_await nextFrame();
    }
    slider.value = to;
}

/// Aims and shoots like a person: turns the striker while pulling it back, holds still for a moment, and
/// releases it at the time `end`.
Routine ComputerPlayer::aimAndShoot(int seat, float yaw, double pull, double end) {
    constexpr double LongestDraw = 1.2, ShortestHold = 0.4;
    auto& own = dragger(seat);
    double thrust =
        BoardSheet::thrust(float(pull), own.striker.body().material().mass, float(own.ApplyForceFactor));
    float from = own.striker.body().yaw(), way = std::remainder(yaw - from, 360.f);
    double begin = app().time(), turning = CommonUtill::Map(std::abs(way), 0, 180, 0.2f, 1),
           drawing = std::clamp(end - begin - ShortestHold, 0.1, LongestDraw);
    for (double t = 0; begin + t < end; t = app().time() - begin) {
        double drawn = 1 - std::pow(1 - std::min(t / drawing, 1.0), 2);
        own.showAim(StrikerAim::scaleOf(pull * drawn), thrust * drawn,
                    t < turning ? from + way * float(t / turning) : yaw);
        co_await nextFrame();
    }
    if (!mayShoot(seat)) co_return;
    own.face(yaw);
    own.thrust = thrust;
    own.cpuMouseUp();
}
