#include "match/striker/StrikerDragger.h"

#include "match/GameAudioHolder.h"
#include "match/GameManager.h"
#include "match/striker/AimLine.h"
#include "match/striker/StrikerReports.h"
#include "records/StrikerAttributes.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

#include <algorithm>

namespace {
// Greatest distance from the striker's middle at which a finger can take the striker. On a phone, the striker
// itself is only 4 mm wide.
constexpr float TouchRadius = 0.6f;
// Largest angle that an aimed striker turns in one frame, in degrees.
constexpr float MaxTurnPerFrame = 57.29578f;
// Below this squared speed a token counts as nearly still.
constexpr float StillSpeedSquared = 0.001f;
// Power value at which the power circle has the size of the striker.
constexpr double StrikerScale = 1.5;
constexpr double PottedScale = 1 / 1.3;
constexpr double FallSeconds = 0.12, LeaveSeconds = 0.7;
} // namespace

StrikerDragger::StrikerDragger(GameManager& match, int strikerIndex)
    : match(match), striker(*match.board.strikers[strikerIndex]),
      strikerBaseMover(*this, *match.board.sliders[strikerIndex]),
      playerIndex(match.board.seatOf(strikerIndex)), entrance(*this, striker), triggerController(*this) {
    match.draggers[strikerIndex] = this;
    match.board.field.onTouch.connect(this, [this](Surface::Touch finger) { handleTouch(finger); });
    onSettled = [this] { passTurn(); };
}

void StrikerDragger::applyAttributes(const StrikerAttributes& attributes) {
    striker.body().setMaterial(strikerMaterial(attributes));
    if (attributes.forceFactor > 0) ApplyForceFactor = attributes.forceFactor;
    if (attributes.aimLength > 0) aimLineLength = attributes.aimLength;
}

// --- A finger

void StrikerDragger::handleTouch(Surface::Touch touch) {
    Vec2 point{float(touch.x), float(touch.z)};
    if (phase != Aiming) {
        if (touch.phase == Surface::Press) press(point, touch.finger);
        return;
    }
    if (touch.phase == Surface::Cancel) return cancelAim();
    if (touch.finger != aimingFinger) {
        if (touch.phase == Surface::Press) otherFingers.insert(touch.finger);
        if (touch.phase == Surface::Release) otherFingers.erase(touch.finger);
        return;
    }
    if (touch.phase == Surface::Release) return release();
    // While another finger touches the board, the aim doesn't change.
    if (otherFingers.empty()) fingerAim.move(point, app().time());
}

bool StrikerDragger::isOnBoard() const { return striker.body().isActive() && !entrance.isMoving(); }

bool StrikerDragger::canShoot() const {
    if (isCpu || !isInteractable || !isOnBoard()) return false;
    if (match.currentPlayerTurn() != playerIndex || match.isTurnSkipped || match.isGameOver) return false;
    if (chosenMatch().IsSuperShotMode() && !IsSuperShotEnable) return false;
    if (auto* link = find<MatchLink>(); link && !(link->isConnected() && link->isOwnTurn())) return false;
    auto* hud = find<MatchHud>();
    // Despite its name, `Check_GloveAnim_Complete` returns true while an animation is running.
    bool isAnimationRunning = hud && hud->Check_GloveAnim_Complete();
    return match.board.field.canTouch() && !isAnimationRunning;
}

/// Begins to aim if the finger touches the striker, and the player may shoot.
void StrikerDragger::press(Vec2 point, int finger) {
    if (phase != Resting || distance(point, striker.position()) > TouchRadius || !canShoot()) return;
    strikerBaseMover.finishSlide();
    if (isStrikerBlocked()) return;
    strikerBaseMover.hideSliderBaseMover(); // locks the slider
    fingerAim.press(point, app().time());
    phase = Aiming;
    aimingFinger = finger;
    otherFingers.clear();
    externalAim.reset();
    onAimStart();
}

/// Shoots when the aiming finger is lifted. If the striker was hardly pulled back, cancels the aim instead.
void StrikerDragger::release() {
    fingerAim.release(app().time());
    thrust = aimedThrust();
    if (thrust < BoardSheet::MinThrust || !canShoot()) return cancelAim();
    // The striker turns gradually, so it may not face the final direction yet.
    turnTo(yawOf(fingerAim.direction()));
    drawAim(fingerAim.scaleValue(), thrust);
    ++totalShotsFired[playerIndex];
    sendShot(fingerAim.scaleValue());
    IsSuperShotEnable = false; // in trick shots, each shot must be allowed separately
    shoot();
    reportShot();
    onShot();
}

void StrikerDragger::cancelAim() {
    resetStrikerToPos();
    sendAim(0, 0, 0); // removes the aim on the other devices
    if (isInteractable) strikerBaseMover.showSliderBaseMover();
    onAimCancelled();
}

void StrikerDragger::OnSkipTurn() {
    isInteractable = false;
    if (phase == Aiming) cancelAim();
}

double StrikerDragger::aimedThrust() const {
    return BoardSheet::thrust(fingerAim.pull(), striker.body().material().mass, float(ApplyForceFactor));
}

void StrikerDragger::turnToAim() {
    Vec2 direction = fingerAim.direction();
    if (direction == Vec2{}) return;
    float yaw = striker.body().yaw(), angle = std::remainder(yawOf(direction) - yaw, 360.f);
    turnTo(yaw + std::clamp(angle, -MaxTurnPerFrame, MaxTurnPerFrame));
}

void StrikerDragger::turnTo(float yaw) { striker.place(striker.position(), std::remainder(yaw, 360.f)); }

bool StrikerDragger::isStrikerBlocked() const {
    if (phase != Resting || !isOnBoard() || chosenMatch().IsSuperShotMode()) return false;
    auto bodiesBelow = match.board.world.overlaps(striker.position(), BoardSheet::StrikerRadius,
                                                  {.layers = BodyLayer::Token | BodyLayer::Obstacle});
    return !bodiesBelow.empty();
}

// --- The shot

bool StrikerDragger::cpuMouseUp() {
    if (!isStrikerRested()) return false;
    strikerBaseMover.finishSlide();
    // A remote player's own device has already sent the shot.
    if (isCpu) sendShot(externalAim ? externalAim->powerScale : 0);
    shoot();
    return true;
}

void StrikerDragger::showAim(double powerScale, double force, float yaw) {
    if (phase != Resting) return;
    if (powerScale <= 0) return resetStrikerToPos();
    externalAim = {std::min(powerScale, StrikerAim::scaleOf(BoardSheet::MaxPull)), force};
    turnTo(yaw);
    if (isCpu) sendAim(powerScale, force, yaw);
}

void StrikerDragger::shoot() {
    phase = Flying;
    externalAim.reset();
    strikerBaseMover.hideSliderBaseMover(); // locks the slider
    auto& body = striker.body();
    body.setSolid(true); // until now, tokens could pass through the striker
    body.applyForce(directionOf(body.yaw()) * float(thrust));
    cancel("setThrustedTrue");
    later("setThrustedTrue", 1, [this] { setThrustedTrue(); }); // checks whether the tokens come to rest
    match.shotFired();
}

void StrikerDragger::cancelShot() {
    cancel("setThrustedTrue");
    stop("Check_GloveAnim_Status"); // would start the next turn
    stop("fall");                   // the animation of a striker that falls into a pocket
    // If the shot is still running, stop the tokens. Otherwise, they could fall into pockets and would count.
    if (!isStrikerRested())
        for (auto* token : match.board.bodies.tokens) token->stop();
    resetShot();
    isInteractable = false;
    strikerBaseMover.hideSliderBaseMover(); // locks the slider
}

/// Despite its name, checks once a second during a shot whether all tokens are nearly still. After that,
/// `physicsStep` waits until nothing moves at all.
void StrikerDragger::setThrustedTrue() {
    if (phase != Flying) return;
    auto isNearlyStill = [](auto* token) { return token->velocity().lengthSquared() < StillSpeedSquared; };
    if (std::ranges::all_of(match.board.bodies.tokens, isNearlyStill))
        phase = NearlyStill;
    else
        later("setThrustedTrue", 1, [this] { setThrustedTrue(); });
}

void StrikerDragger::physicsStep() {
    if (phase == NearlyStill && match.board.isAtRest() && !isRunning("fall")) phase = Settled;
}

void StrikerDragger::handlePocketed(PhysicsBody& pocket) {
    if (chosenMatch().IsSuperShotMode()) return;
    striker.body().setActive(false);
    striker.scale = PottedScale;
    run("fall", animateFall(pocket.position()));
    match.strikerPotted(pocket.ownerAs<PocketCoinAnimator>()->index);
}

Routine StrikerDragger::animateFall(Vec2 pocket) {
    Vec2 start = striker.position();
    for (double t = 0; t < 1;) {
        co_await nextFrame();
        t = std::min(t + app().frameTime() / FallSeconds, 1.0);
        striker.place(start + (pocket - start) * float(t));
    }
}

void StrikerDragger::resetShot() {
    phase = Resting;
    striker.body().stop();
    striker.body().setSolid(false);
    resetStrikerToPos();
}

void StrikerDragger::endShot() {
    resetShot();
    onSettled();
}

void StrikerDragger::passTurn() {
    if (auto* link = find<MatchLink>()) { // online, the server starts the next turn
        link->shotSettled();
    } else if (chosenMatch().GameType == GameTypeEnum::CHALLENGE) {
        run("Check_GloveAnim_Status", startTurnAfterAnimations()); // waits for the animations of the level
    } else {
        match.changePlayerTurn();
    }
}

/// Starts the next turn of a level once the HUD's animations over the board have ended.
Routine StrikerDragger::startTurnAfterAnimations() {
    // Despite its name, `Check_GloveAnim_Complete` returns true while an animation is running.
    do co_await nextFrame();
    while (find<MatchHud>() && find<MatchHud>()->Check_GloveAnim_Complete());
    match.changePlayerTurn();
}

// --- Online

void StrikerDragger::sendAim(double powerScale, double force, double yaw) {
    if (auto* link = find<MatchLink>(); link && match.isLocalPlayer(playerIndex))
        link->sendAim(powerScale, force, yaw);
}

void StrikerDragger::sendShot(double powerScale) {
    if (auto* link = find<MatchLink>(); link && match.isLocalPlayer(playerIndex))
        link->sendShot(powerScale, thrust, striker.body().yaw());
}

// --- Coming and going

void StrikerDragger::Show_LiveStriker_Anim(double delay, std::function<void()> done) {
    cancel("show_striker_Anim");
    if (delay > 0)
        later("show_striker_Anim", delay, [this, done = std::move(done)] { enter(done); });
    else
        enter(std::move(done));
}

void StrikerDragger::enter(std::function<void()> done) {
    isInteractable = true;
    resetCoinsSettled(); // despite its name, only removes the current aim
    bool startsToMove =
        entrance.stage() != StrikerEntrance::Entering && striker.position() != strikerBasePos();
    if (auto* sounds = find<GameAudioHolder>(); sounds && startsToMove) sounds->PlayStrikerMovementSound();
    entrance.enter(strikerBasePos(), [this, done = std::move(done)] {
        if (done && !isCpu) done(); // lets a person play, for example by unlocking the slider
    });
    strikerBaseMover.baseMoverSlider.value = 0;
}

void StrikerDragger::Hide_Striker_Anim() {
    if (chosenMatch().GameType == GameTypeEnum::TUTORIAL || chosenMatch().IsSuperShotMode()) return;
    cancel("show_striker_Anim");
    resetCoinsSettled();
    entrance.leave(strikerBasePos(), [this] { strikerBaseMover.baseMoverSlider.value = 0; });
}

/// Despite its name, hands the shared striker of a team-up match over to the next player.
void StrikerDragger::UpdateParams(int seat, bool cpu) {
    isCpu = cpu;
    if (seat != playerIndex) {
        // Use the board's second striker as a copy that slides off at the old seat. The shared striker itself
        // appears at the new seat.
        auto& leavingStriker = *match.board.strikers[1 - striker.index];
        leavingStriker.look = striker.look.get();
        leavingStriker.place(striker.position(), striker.body().yaw());
        leavingStriker.opacity = striker.opacity.get();
        leavingStriker.show();
        if (!leavingCopy) leavingCopy.emplace(*this, leavingStriker, LeaveSeconds);
        leavingCopy->leave(strikerBasePos(), {});
        striker.hide();
    }
    playerIndex = seat;
    turnTo(BoardSheet::seatYaw(seat));
    Show_LiveStriker_Anim(/*delay=*/0); // slides the striker onto the base line
}

void StrikerDragger::paused(bool on) {
    // Cancel the aim when the app is paused, because no finger touches the striker when the player comes
    // back.
    if (on && phase == Aiming) cancelAim();
    if (!on && find<MatchLink>()) entrance.finish();
}

// --- Resetting the board

void StrikerDragger::resetCoins() {
    match.resetGame();
    // Remove all tokens first. Otherwise one could occupy the home spot of another.
    for (auto& coin : match.board.coins) coin.disappearCoin();
    // Put back only the tokens that belong to this match. An offline match in `DISCPOOL` has no queen.
    for (auto& coin : match.board.coins)
        if (match.rules->match.board.test(size_t(coin.coinIndex))) coin.resetCoinToPos();
    isInteractable = false;
    strikerBaseMover.hideSliderBaseMover();
    later("resetCoinsSettled", 2, [this] {
        isInteractable = true;
        resetCoinsSettled(); // despite its name, only removes the current aim
    });
}

void StrikerDragger::resetCoinsSettled() {
    if (phase == Aiming) phase = Resting;
    externalAim.reset();
    thrust = 0;
}

void StrikerDragger::resetStrikerToPos() {
    resetCoinsSettled();
    turnTo(BoardSheet::seatYaw(playerIndex));
}

// --- Each frame

void StrikerDragger::frame() {
    if (phase == Settled) endShot();
    if (phase != Aiming) return;
    turnToAim();
    thrust = aimedThrust();
    sendAim(fingerAim.scaleValue(), thrust, striker.body().yaw());
}

void StrikerDragger::lateFrame() {
    bool blocked = isStrikerBlocked();
    auto* link = find<MatchLink>();
    // Only a player at this device is told that the striker is blocked.
    bool isPlayedHere = !isCpu && (!link || link->isOwnTurn());
    striker.blocked = blocked && isPlayedHere;
    bool isAimedByOthers = externalAim && isOnBoard(); // by the computer or a remote player
    striker.aiming = phase == Aiming || isAimedByOthers;
    bool isTurnDelayed = isRunning("Check_GloveAnim_Status"); // by an animation; see `passTurn`
    striker.ready = phase == Resting && !externalAim && isOnBoard() && isInteractable && !blocked &&
                    !match.isGameOver && !isTurnDelayed;
    striker.opposite = playerIndex == 2 && match.board.turn == 0; // seat 2 is at the top of an unturned board
    striker.mirrored = strikerBaseMover.isMirrored();
    if (phase == Aiming)
        drawAim(fingerAim.scaleValue(), thrust);
    else if (striker.aiming)
        drawAim(externalAim->powerScale, externalAim->force);
}

/// Updates the aim line and the power circle that the screen draws.
void StrikerDragger::drawAim(double powerScale, double force) {
    auto& body = striker.body();
    auto& drawnAim = striker.aim;
    drawnAim.x = body.position().x;
    drawnAim.z = body.position().z;
    drawnAim.yaw = body.yaw();
    drawnAim.loaded = force >= BoardSheet::MinThrust;
    drawnAim.power = powerScale / StrikerScale;     // size of the circle; 1 is the size of the striker
    drawnAim.tint = StrikerAim::tintOf(powerScale); // colour of the arrow, from soft to hard shots
    auto line = aimLine(match.board.world, body, aimLineLength);
    drawnAim.reach = line.reach;
    drawnAim.contact = line.contact.value_or(-1); // -1 if the striker would hit no token
    drawnAim.side = line.contactAngle;            // angle from the aim to the point that touches the token
}
