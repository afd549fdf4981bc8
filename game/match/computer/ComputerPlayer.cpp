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

constexpr double LookSeconds = 1; // the computer seems to look at the board before it acts

double randomPull(Random& random) { return random.between(1, 1.5); }

} // namespace

ComputerPlayer::ComputerPlayer(GameManager& match) : match(match) {
    // The search strength decides how well the computer finds shots and aims. The play strength matters only
    // for weak players: `EASY` shoots with a random force, and `OLD` doesn't search. Team matches have a
    // search strength of their own.
    AITier searchStrength = chosenMatch().IsTeamUpMode() ? Prefs::AITier2 : Prefs::AITier,
           playStrength = Prefs::AITier;
    AITier tested = Prefs::AITierTesting;
    bool isTierTested = Prefs::DevModeOn && tested >= AITier::OLD && tested <= AITier::HARD;
    if (isTierTested) searchStrength = playStrength = tested;
    for (int seat = 0; seat < BoardSheet::SeatCount; ++seat) setStrength(seat, searchStrength, playStrength);
    match.onTurnStart.connect(this, [this](int seat) {
        stopTurn();
        if (auto* shooter = this->match.dragger(seat); shooter && shooter->isCpu) cpuWorking(seat);
    });
    match.onGameOver.connect(this, [this] { stopTurn(); });
    match.timer.onTimeUp.connect(this, [this] { stopTurn(); });
}

void ComputerPlayer::setStrength(int seat, AITier searchStrength, AITier playStrength) {
    playStrengths[size_t(seat)] = playStrength;
    bool isSearching = playStrength != AITier::OLD; // `OLD` plays simple shots, without a search
    aiHandler.Init(seat, isSearching ? searchStrength : AITier::OLD);
}

void ComputerPlayer::takeOver(int seat, AITier tier) {
    setStrength(seat, tier, tier);
    dragger(seat).isCpu = true;
    if (!canShoot(seat)) return;
    dragger(seat).resetStrikerToPos();
    dragger(seat).strikerBaseMover.hideSliderBaseMover();
    cpuWorking(seat);
}

void ComputerPlayer::giveBack(int seat) {
    dragger(seat).isCpu = false;
    if (!canShoot(seat)) return;
    stopTurn();
    dragger(seat).resetStrikerToPos();
    dragger(seat).strikerBaseMover.showSliderBaseMover();
}

StrikerDragger& ComputerPlayer::dragger(int seat) const { return *match.dragger(seat); }

bool ComputerPlayer::canShoot(int seat) const {
    return match.currentPlayerTurn() == seat && !match.isTurnSkipped && !match.isGameOver &&
           dragger(seat).isStrikerRested();
}

void ComputerPlayer::cpuWorking(int seat) {
    stopTurn();
    run("AIWorking", AIWorking(seat));
}

/// Plays one turn. If the search finds no shot, plays a simple one.
Routine ComputerPlayer::AIWorking(int seat) {
    co_await seconds(LookSeconds);
    if (!Prefs::IsLegacyAI) { // the remote configuration can turn the search off
        co_await aiHandler.Process(seat);
        if (aiHandler.hit) {
            co_await searchedShot(seat);
            co_return;
        }
        co_await seconds(LookSeconds);
    }
    co_await legacyShot(seat);
}

/// Plays the shot that the search has found, with a small random error of the aim.
Routine ComputerPlayer::searchedShot(int seat) {
    constexpr double Seconds = 2.5;
    auto hit = *aiHandler.hit;
    double releaseTime = app().time() + Seconds, maxError = aiHandler.model(seat).maxAimError;
    float aimError = float(app().random().between(-maxError, maxError));
    co_await slide(seat, dragger(seat).strikerBaseMover.valueAt(hit.strikingPosition));
    // An easy opponent shoots with a random force.
    double pull = playStrengths[size_t(seat)] == AITier::EASY ? randomPull(app().random()) : hit.pull();
    co_await aimAndShoot(seat, yawOf(hit.hitPosition - hit.strikingPosition) + aimError, pull, releaseTime);
    co_await aiHandler.excludeHit(seat, aimError); // ends with the turn at the latest
}

/// Plays a simple shot: from a random position, and at a token that is easy to reach.
Routine ComputerPlayer::legacyShot(int seat) {
    constexpr double Range = BoardSheet::SliderRange, Seconds = 2;
    do { // until the striker lies on no token
        dragger(seat).strikerBaseMover.baseMoverSlider.value = app().random().between(-Range, Range);
        co_await seconds(LookSeconds);
    } while (dragger(seat).isStrikerBlocked());
    float yaw = legacyAim(match, seat);
    co_await aimAndShoot(seat, yaw, randomPull(app().random()), app().time() + Seconds);
}

/// Slides the striker along the base line. A longer distance takes more time.
Routine ComputerPlayer::slide(int seat, float to) {
    auto& slider = dragger(seat).strikerBaseMover.baseMoverSlider;
    constexpr float MinSeconds = 0.2f, MaxSeconds = 1.2f;
    // The striker starts in the middle of the base line, at the value 0. So `to` is also the distance.
    double slideSeconds = CommonUtill::Map(std::abs(to), 0, BoardSheet::SliderRange, MinSeconds, MaxSeconds);
    double from = slider.value;
    for (double t = 0; t < slideSeconds; t += app().frameTime()) {
        slider.value = from + (to - from) * t / slideSeconds;
        co_await nextFrame();
    }
    slider.value = to;
}

/// Aims and shoots like a person: turns the striker while pulling it back, holds still for a moment, and
/// releases it at the time `releaseTime`.
Routine ComputerPlayer::aimAndShoot(int seat, float yaw, double pull, double releaseTime) {
    constexpr double MinPullSeconds = 0.1, MaxPullSeconds = 1.2, MinHoldSeconds = 0.4;
    constexpr float MinTurnSeconds = 0.2f, MaxTurnSeconds = 1;
    auto& shooter = dragger(seat);
    double thrust = BoardSheet::thrust(float(pull), shooter.striker.body().material().mass,
                                       float(shooter.ApplyForceFactor));
    float from = shooter.striker.body().yaw(), turnAngle = std::remainder(yaw - from, 360.f);
    double startTime = app().time();
    double turnSeconds = CommonUtill::Map(std::abs(turnAngle), 0, 180, MinTurnSeconds, MaxTurnSeconds);
    double pullSeconds = std::clamp(releaseTime - startTime - MinHoldSeconds, MinPullSeconds, MaxPullSeconds);
    for (double t = 0; startTime + t < releaseTime; t = app().time() - startTime) {
        double pulledPart = 1 - std::pow(1 - std::min(t / pullSeconds, 1.0), 2); // slower towards the end
        bool isTurning = t < turnSeconds;
        float shownYaw = isTurning ? from + turnAngle * float(t / turnSeconds) : yaw;
        shooter.showAim(StrikerAim::scaleOf(pull * pulledPart), thrust * pulledPart, shownYaw);
        co_await nextFrame();
    }
    if (!canShoot(seat)) co_return;
    shooter.turnTo(yaw);
    shooter.thrust = thrust;
    shooter.cpuMouseUp(); // shoots
}
