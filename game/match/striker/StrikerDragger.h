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

/// Controls one striker: lets a finger aim and shoot, and ends the turn when the striker and all tokens are
/// at rest. Between turns, the striker slides off the board.
///
/// `StrikerDragger` is a child of the match. As a child of the striker, it would stop working whenever the
/// striker is hidden.
class StrikerDragger : public Object {
public:
    /// `strikerIndex` is the striker's index in `Board::strikers`.
    StrikerDragger(GameManager& match, int strikerIndex);

    GameManager& match;
    Striker& striker;
    StrikerBaseMover strikerBaseMover;

    // --- The player of this striker

    /// The seat that plays with this striker, 0 to 3.
    int playerIndex;
    bool isCpu = false;
    /// Moves a shared striker to this seat. `cpu` is true if the computer plays the seat.
    void UpdateParams(int seat, bool cpu);
    /// The middle of the seat's base line.
    Vec2 strikerBasePos() const { return BoardSheet::BaseLineCentres[playerIndex]; }

    // --- Entering and leaving the board. The latest call replaces earlier ones.

    /// Slides the striker onto its base line after `delay` seconds. Then calls `done`, unless the computer
    /// plays this striker.
    void Show_LiveStriker_Anim(double delay, std::function<void()> done = {});
    /// Slides the striker off the board. Does nothing in the tutorial and in trick shots.
    void Hide_Striker_Anim();
    bool strikerAnim_running() const { return entrance.isMoving(); }

    // --- Current state

    /// True if the striker isn't in flight.
    bool isStrikerRested() const { return phase <= Aiming; }
    /// True while a finger aims the striker.
    bool isMouseDown() const { return phase == Aiming; }
    /// True if the striker lies on a token or an obstacle, so that no finger can shoot it.
    bool isStrikerBlocked() const;
    /// Number of shots made by finger, for each seat.
    std::array<int, BoardSheet::SeatCount> totalShotsFired{};

    // --- Permissions for the player's finger

    /// True if a finger can take the striker. Set to true each time the striker enters the board.
    bool isInteractable = true;
    /// Trick shots only: true if the next shot is allowed. Each shot resets this to false.
    bool IsSuperShotEnable = false;
    /// Cancels the current aim, because the turn has run out of time.
    void OnSkipTurn();

    // --- Shooting without a finger

    /// Force of the next shot.
    double thrust = 0;
    /// Turns the striker to this angle at once.
    void turnTo(float yaw);
    /// Shoots the striker straight ahead with the force `thrust`. Returns false if it is already in flight.
    bool cpuMouseUp();
    /// Shows the aim of the computer or of a remote player until the shot. The parameters are the same as in
    /// `MatchLink::sendAim`. A `powerScale` of 0 removes the aim.
    void showAim(double powerScale, double force, float yaw);
    /// Cancels the current shot, and stops the striker and all tokens. The turn isn't passed on. The striker
    /// is locked until it enters the board again.
    void cancelShot();

    // --- Attributes of the striker that the player has chosen

    void applyAttributes(const StrikerAttributes& attributes);
    /// Factor for the force of a shot; see `BoardSheet::thrust`.
    double ApplyForceFactor = BoardSheet::ForceFactor;
    /// Length that is added to the standard aim line, in tenths of a board unit.
    double aimLineLength = 5;
    /// Duration of a turn in seconds.
    double turnTime = Rules::TURN_TIME;

    // --- Events during a shot

    /// Emitted when a finger takes the striker, when it shoots the striker, and when it cancels the aim.
    Signal<> onAimStart, onShot, onAimCancelled;
    /// Emitted when the striker and all tokens are at rest after a shot. The default handler passes the turn
    /// on. Trick shots replace this handler.
    Signal<> onSettled;

    // --- Resetting the board

    /// Restarts the match with all tokens on their home spots. No shot is possible for two seconds.
    void resetCoins();
    /// Removes the current aim. Despite its name, the function moves no tokens.
    void resetCoinsSettled();
    /// Removes the current aim, and turns the striker to face the middle of the board again. The striker
    /// stays where it is.
    void resetStrikerToPos();

private:
    friend class StrikerBaseMover;
    friend class StrikerTriggerController;

    /// Phases of a shot: at rest, aimed by a finger, in flight, all tokens nearly still, whole board at rest.
    enum ShotPhase { Resting, Aiming, Flying, NearlyStill, Settled };

    void physicsStep() override;
    void frame() override;
    void lateFrame() override;
    void paused(bool on) override;

    // A finger
    void handleTouch(Surface::Touch touch);
    bool isOnBoard() const;
    bool canShoot() const;
    void press(Vec2 point, int finger);
    void release();
    void cancelAim();
    double aimedThrust() const;
    void turnToAim();
    void drawAim(double powerScale, double force);

    // The shot
    void shoot();
    void handlePocketed(PhysicsBody& pocket);
    Routine animateFall(Vec2 pocket);
    void setThrustedTrue();
    void resetShot();
    void endShot();
    void passTurn();
    Routine startTurnAfterAnimations();

    // Online
    void sendAim(double powerScale, double thrust, double yaw);
    void sendShot(double powerScale);

    void enter(std::function<void()> done);

    ShotPhase phase = Resting;
    /// The finger that aims.
    int aimingFinger = 0;
    /// Fingers that touch the board besides the aiming finger. The aim doesn't change while there are any.
    std::set<int> otherFingers;
    StrikerAim fingerAim;
    /// The parameters of the last call of `showAim`.
    struct ExternalAim {
        double powerScale, force;
    };
    std::optional<ExternalAim> externalAim;
    StrikerEntrance entrance;
    std::optional<StrikerEntrance> leavingCopy;
    StrikerTriggerController triggerController;
};
