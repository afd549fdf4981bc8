#pragma once

#include "match/striker/StrikerAim.h"
#include "match/striker/StrikerBaseMover.h"
#include "match/striker/StrikerEntrance.h"
#include "match/striker/StrikerTriggerController.h"
#include "platform/Surface.h"
#include "rules/Rules.h"

#include <array>
#include <functional>

class GameManager;
struct StrikerAttributes;

/// Plays one striker: a finger takes it, pulls back to aim and lets it fly; then it waits until the whole
/// board rests and hands the turn over. Between turns it leaves the board and comes back.
///
/// It belongs to the match and is never switched off, so that no shot is forgotten, whatever becomes of the
/// striker.
class StrikerDragger : public Object {
public:
    /// `set` is 0 for "Striker1".
    StrikerDragger(GameManager& match, int set);

    GameManager& match;
    Striker& striker;
    StrikerBaseMover strikerBaseMover;

    // --- Whom it serves

    /// The seat, 0 to 3.
    int playerIndex;
    bool isCpu = false;
    /// Moves a striker that serves all seats to the next one: it comes in there and is seen leaving here.
    void UpdateParams(int seat, bool cpu);
    /// The middle of the seat's base line.
    Vec2 strikerBasePos() const { return BoardSheet::BaseSpots[playerIndex]; }

    // --- Coming and going; what was asked for last counts

    /// Slides onto the base line after `delay` seconds and can be played from then on. `done` runs there, but
    /// not for the computer's striker.
    void Show_LiveStriker_Anim(double delay, std::function<void()> done = {});
    /// Slides off the board. Not in the tutorial and the trick-shot challenge.
    void Hide_Striker_Anim();
    bool strikerAnim_running() const { return entrance.isMoving(); }

    // --- How things stand

    /// Not in flight.
    bool isStrikerRested() const { return shot <= Aiming; }
    /// A finger aims it.
    bool isMouseDown() const { return shot == Aiming; }
    /// Rests on a token or an obstacle: no finger can shoot it from there.
    bool isStrikerBlocked() const;
    /// Shots that fingers let go, by seat.
    std::array<int, BoardSheet::Seats> totalShotsFired{};

    // --- What a finger may do with it

    /// Whether it takes presses. True again each time it comes in.
    bool isInteractable = true;
    /// Each shot of the trick-shot challenge has to be allowed.
    bool IsSuperShotEnable = false;
    /// The turn ran out: what was aimed is dropped.
    void OnSkipTurn();

    // --- Shooting without a finger

    /// Force of the next shot.
    double thrust = 0;
    /// Turns it at once.
    void face(float yaw);
    /// Shoots with `thrust` to where it looks. False while it is in flight.
    bool cpuMouseUp();
    /// Shows how somebody aims whose finger is not on this board: the computer, or a player at another
    /// device. The values are those of `MatchLink::sendAim`; a `powerScale` of 0 is no aim. It is seen until
    /// the striker is shot, reset, fetched or put away. Ignored in flight, and under a finger.
    void showAim(double powerScale, double force, float yaw);
    /// The shot under way comes to nothing: all pieces stop where they are, and it never settles, passes no
    /// turn and sends no board, even if it has come to rest already. What fell before, the rules have heard.
    /// No finger can take the striker until it comes in again.
    void cancelShot();

    // --- What changes with the striker that its player has chosen

    void playAs(const StrikerAttributes& attributes);
    /// Force for each unit of mass and of pull.
    double ApplyForceFactor = BoardSheet::ForceFactor;
    /// Longest aim line, in tenths of a board unit.
    double aimLineLength = 5;
    /// Seconds of a turn.
    double turnTime = Rules::TURN_TIME;

    // --- For whoever leads the match

    /// A finger has taken it; let it fly; let go without a shot.
    Signal<> onTaken, onShot, onCalledOff;
    /// Everything rests after a shot. Set it to replace the match's turn change by other rules.
    Signal<> onSettled;

    // --- Laying out anew

    /// All tokens go back to their spots and the match begins anew; no shot for 2 s.
    void resetCoins();
    /// Rests, with nothing aimed.
    void resetCoinsSettled();
    /// The same, looking at the middle again.
    void resetStrikerToPos();

private:
    friend class StrikerBaseMover;
    friend class StrikerTriggerController;

    /// A shot's way: rests, is aimed, flies; all tokens are nearly still; the whole board rests.
    enum Shot { Resting, Aiming, Flying, Armed, Settled };

    void physicsStep() override;
    void frame() override;
    void lateFrame() override;
    void paused(bool on) override;

    // A finger
    void touch(Surface::Touch touch);
    bool isThere() const;
    bool canShoot() const;
    void press(Vec2 point, int finger);
    void release();
    void callOff();
    double aimedThrust() const;
    void turnToAim();
    void drawAim(double powerScale, double force);

    // The shot
    void shoot();
    void potted(PhysicsBody& pocket);
    Routine fall(Vec2 pocket);
    void setThrustedTrue();
    void rest();
    void settle();
    void handOver();
    Routine Check_GloveAnim_Status();

    // Online
    void sendAim(double powerScale, double thrust, double yaw);
    void sendShot(double powerScale);

    void enter(std::function<void()> done);

    Shot shot = Resting;
    /// The finger that aims, and those that have come since: as long as they stay, the aim stays as it is.
    int hand = 0;
    std::set<int> others;
    StrikerAim aim;
    /// What `showAim` was told.
    struct ShownAim {
        double powerScale, force;
    };
    std::optional<ShownAim> shownAim;
    StrikerEntrance entrance;
    std::optional<StrikerEntrance> ghost;
    StrikerTriggerController contacts;
};
