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
constexpr float FastestTurn = 57.29578f;
// Below this squared speed a token counts as nearly still.
constexpr float StillEnough = 0.001f;
// Power value at which the power circle has the size of the striker.
constexpr double OwnScale = 1.5;
constexpr double PottedScale = 1 / 1.3;
constexpr double FallSeconds = 0.12, GhostSeconds = 0.7;
} // namespace

StrikerDragger::StrikerDragger(GameManager& match, int set)
    : match(match), striker(*match.board.strikers[set]), strikerBaseMover(*this, *match.board.sliders[set]),
      playerIndex(match.board.seatOf(set)), entrance(*this, striker), contacts(*this) {
    match.draggers[set] = this;
    match.board.field.onTouch.connect(this, [this](Surface::Touch finger) { touch(finger); });
    onSettled = [this] { handOver(); };
}

void StrikerDragger::playAs(const StrikerAttributes& attributes) {
    striker.body().setMaterial(strikerMaterial(attributes));
    if (attributes.forceFactor > 0) ApplyForceFactor = attributes.forceFactor;
    if (attributes.aimLength > 0) aimLineLength = attributes.aimLength;
}

// --- A finger

void StrikerDragger::touch(Surface::Touch finger) {
    Vec2 point{float(finger.x), float(finger.z)};
    if (shot != Aiming) {
        if (finger.phase == Surface::Press) press(point, finger.finger);
    } else if (finger.phase == Surface::Cancel)
        callOff();
    else if (finger.finger != hand) {
        if (finger.phase == Surface::Press) others.insert(finger.finger);
        if (finger.phase == Surface::Release) others.erase(finger.finger);
    } else if (finger.phase == Surface::Release)
        release();
    else if (others.empty())
        aim.move(point, app().time());
}

bool StrikerDragger::isThere() const { return striker.body().isActive() && !entrance.isMoving(); }

bool StrikerDragger::canShoot() const {
    if (isCpu || !isInteractable || !isThere()) return false;
    if (match.currentPlayerTurn() != playerIndex || match.isTurnSkipped || match.isGameOver) return false;
    if (chosenMatch().IsSuperShotMode() && !IsSuperShotEnable) return false;
    if (auto* link = find<MatchLink>(); link && !(link->isConnected() && link->isOwnTurn())) return false;
    auto* hud = find<MatchHud>();
    return match.board.field.canTouch() && !(hud && hud->Check_GloveAnim_Complete());
}

void StrikerDragger::press(Vec2 point, int finger) {
    if (shot != Resting || distance(point, striker.position()) > TouchRadius || !canShoot()) return;
    strikerBaseMover.arrive();
    if (isStrikerBlocked()) return;
    strikerBaseMover.hideSliderBaseMover();
    aim.press(point, app().time());
    shot = Aiming;
    hand = finger;
    others.clear();
    shownAim.reset();
    onTaken();
}

void StrikerDragger::release() {
    aim.release(app().time());
    thrust = aimedThrust();
    if (thrust < BoardSheet::MinThrust || !canShoot()) return callOff();
    // The striker turns gradually, so it may not face the final direction yet.
    face(yawOf(aim.direction()));
    drawAim(aim.scaleValue(), thrust);
    ++totalShotsFired[playerIndex];
    sendShot(aim.scaleValue());
    IsSuperShotEnable = false;
    shoot();
    reportShot();
    onShot();
}

void StrikerDragger::callOff() {
    resetStrikerToPos();
    if (isInteractable) strikerBaseMover.showSliderBaseMover();
    onCalledOff();
}

void StrikerDragger::OnSkipTurn() {
    isInteractable = false;
    if (shot == Aiming) callOff();
}

double StrikerDragger::aimedThrust() const {
    return BoardSheet::thrust(aim.pull(), striker.body().material().mass, float(ApplyForceFactor));
}

void StrikerDragger::turnToAim() {
    Vec2 ahead = aim.direction();
    if (ahead == Vec2{}) return;
    float yaw = striker.body().yaw(), turn = std::remainder(yawOf(ahead) - yaw, 360.f);
    face(yaw + std::clamp(turn, -FastestTurn, FastestTurn));
}

void StrikerDragger::face(float yaw) { striker.place(striker.position(), std::remainder(yaw, 360.f)); }

bool StrikerDragger::isStrikerBlocked() const {
    return shot == Resting && isThere() && !chosenMatch().IsSuperShotMode() &&
           !match.board.world
                .overlaps(striker.position(), BoardSheet::StrikerRadius,
                          {.layers = BodyLayer::Token | BodyLayer::Obstacle})
                .empty();
}

// --- The shot

bool StrikerDragger::cpuMouseUp() {
    if (!isStrikerRested()) return false;
    strikerBaseMover.arrive();
    if (isCpu) sendShot(shownAim ? shownAim->powerScale : 0);
    shoot();
    return true;
}

void StrikerDragger::showAim(double powerScale, double force, float yaw) {
    if (shot != Resting) return;
    if (powerScale <= 0) return resetStrikerToPos();
    shownAim = {std::min(powerScale, StrikerAim::scaleOf(BoardSheet::MaxPull)), force};
    face(yaw);
    if (isCpu) sendAim(powerScale, force, yaw);
}

void StrikerDragger::shoot() {
    shot = Flying;
    shownAim.reset();
    strikerBaseMover.hideSliderBaseMover();
    auto& body = striker.body();
    body.setSolid(true);
    body.push(facing(body.yaw()) * float(thrust));
    cancel("setThrustedTrue");
    later("setThrustedTrue", 1, [this] { setThrustedTrue(); });
    match.shotFired();
}

void StrikerDragger::cancelShot() {
    cancel("setThrustedTrue");
    stop("Check_GloveAnim_Status");
    stop("fall");
    // If the shot is still running, stop the tokens. Otherwise, they could fall into pockets and would count.
    if (!isStrikerRested())
        for (auto* token : match.board.bodies.tokens) token->stop();
    rest();
    isInteractable = false;
    strikerBaseMover.hideSliderBaseMover();
}

void StrikerDragger::setThrustedTrue() {
    if (shot != Flying) return;
    if (std::ranges::all_of(match.board.bodies.tokens,
                            [](auto* token) { return token->velocity().squared() < StillEnough; }))
        shot = Armed;
    else
        later("setThrustedTrue", 1, [this] { setThrustedTrue(); });
}

void StrikerDragger::physicsStep() {
    if (shot == Armed && match.board.isAtRest() && !isRunning("fall")) shot = Settled;
}

void StrikerDragger::potted(PhysicsBody& pocket) {
    if (chosenMatch().IsSuperShotMode()) return;
    striker.body().setActive(false);
    striker.scale = PottedScale;
    run("fall", fall(pocket.position()));
    match.strikerPotted(pocket.ownerAs<PocketCoinAnimator>()->index);
}

Routine StrikerDragger::fall(Vec2 pocket) {
    Vec2 edge = striker.position();
    for (double t = 0; t < 1;) {
        co_await nextFrame();
        t = std::min(t + app().frameTime() / FallSeconds, 1.0);
        striker.place(edge + (pocket - edge) * float(t));
    }
}

void StrikerDragger::rest() {
    shot = Resting;
    striker.body().stop();
    striker.body().setSolid(false);
    resetStrikerToPos();
}

void StrikerDragger::settle() {
    rest();
    onSettled();
}

void StrikerDragger::handOver() {
    if (auto* link = find<MatchLink>()) {
        link->shotSettled();
    } else if (chosenMatch().GameType == GameTypeEnum::CHALLENGE) {
        run("Check_GloveAnim_Status", Check_GloveAnim_Status());
    } else {
        match.changePlayerTurn();
    }
}

/// Starts the next turn of a level once the HUD's animations over the board have ended.
Routine StrikerDragger::Check_GloveAnim_Status() {
    do co_await nextFrame();
    while (find<MatchHud>() && find<MatchHud>()->Check_GloveAnim_Complete());
    match.changePlayerTurn();
}

// --- Online

void StrikerDragger::sendAim(double powerScale, double force, double yaw) {
    if (auto* link = find<MatchLink>(); link && match.isPlayedHere(playerIndex))
        link->sendAim(powerScale, force, yaw);
}

void StrikerDragger::sendShot(double powerScale) {
    if (auto* link = find<MatchLink>(); link && match.isPlayedHere(playerIndex))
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
    resetCoinsSettled();
    if (auto* sounds = find<GameAudioHolder>();
        sounds && entrance.stage() != StrikerEntrance::Entering && striker.position() != strikerBasePos())
        sounds->PlayStrikerMovementSound();
    entrance.enter(strikerBasePos(), [this, done = std::move(done)] {
        if (done && !isCpu) done();
    });
    strikerBaseMover.baseMoverSlider.value = 0;
}

void StrikerDragger::Hide_Striker_Anim() {
    if (chosenMatch().GameType == GameTypeEnum::TUTORIAL || chosenMatch().IsSuperShotMode()) return;
    cancel("show_striker_Anim");
    resetCoinsSettled();
    entrance.leave(strikerBasePos(), [this] { strikerBaseMover.baseMoverSlider.value = 0; });
}

void StrikerDragger::UpdateParams(int seat, bool cpu) {
    isCpu = cpu;
    if (seat != playerIndex) {
        // Use the board's second striker as a copy that slides off at the old seat. The shared striker itself
        // appears at the new seat.
        auto& left = *match.board.strikers[1 - striker.set];
        left.look = striker.look.get();
        left.place(striker.position(), striker.body().yaw());
        left.opacity = striker.opacity.get();
        left.show();
        if (!ghost) ghost.emplace(*this, left, GhostSeconds);
        ghost->leave(strikerBasePos(), {});
        striker.hide();
    }
    playerIndex = seat;
    face(BoardSheet::seatYaw(seat));
    Show_LiveStriker_Anim(0);
}

void StrikerDragger::paused(bool on) {
    // Cancel the aim when the app is paused, because no finger touches the striker when the player comes
    // back.
    if (on && shot == Aiming) callOff();
    if (!on && find<MatchLink>()) entrance.finish();
}

// --- Resetting the board

void StrikerDragger::resetCoins() {
    match.resetGame();
    // Remove all tokens first. Otherwise one could occupy the home spot of another.
    for (auto& coin : match.board.coins) coin.disappearCoin();
    for (auto& coin : match.board.coins)
        if (match.rules->match.board.test(size_t(coin.coinIndex))) coin.resetCoinToPos();
    isInteractable = false;
    strikerBaseMover.hideSliderBaseMover();
    later("resetCoinsSettled", 2, [this] {
        isInteractable = true;
        resetCoinsSettled();
    });
}

void StrikerDragger::resetCoinsSettled() {
    if (shot == Aiming) shot = Resting;
    shownAim.reset();
    thrust = 0;
}

void StrikerDragger::resetStrikerToPos() {
    resetCoinsSettled();
    face(BoardSheet::seatYaw(playerIndex));
}

// --- Each frame

void StrikerDragger::frame() {
    if (shot == Settled) settle();
    if (shot != Aiming) return;
    turnToAim();
    thrust = aimedThrust();
    sendAim(aim.scaleValue(), thrust, striker.body().yaw());
}

void StrikerDragger::lateFrame() {
    bool blocked = isStrikerBlocked();
    auto* link = find<MatchLink>();
    striker.blocked = blocked && !isCpu && !(link && !link->isOwnTurn());
    striker.aiming = shot == Aiming || (shownAim && isThere());
    striker.ready = shot == Resting && !shownAim && isThere() && isInteractable && !blocked &&
                    !match.isGameOver && !isRunning("Check_GloveAnim_Status");
    striker.opposite = playerIndex == 2 && match.board.turn == 0;
    striker.mirrored = strikerBaseMover.isMirrored();
    if (shot == Aiming)
        drawAim(aim.scaleValue(), thrust);
    else if (striker.aiming)
        drawAim(shownAim->powerScale, shownAim->force);
}

void StrikerDragger::drawAim(double powerScale, double force) {
    auto& body = striker.body();
    auto& drawn = striker.aim;
    drawn.x = body.position().x;
    drawn.z = body.position().z;
    drawn.yaw = body.yaw();
    drawn.loaded = force >= BoardSheet::MinThrust;
    drawn.power = powerScale / OwnScale;
    drawn.tint = StrikerAim::tintOf(powerScale);
    auto line = aimLine(match.board.world, body, aimLineLength);
    drawn.reach = line.reach;
    drawn.contact = line.contact.value_or(-1);
    drawn.side = line.side;
}
