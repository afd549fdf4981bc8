#pragma once

#include <string>

class PopupAnimation;

/// The panels around the board: players, counters and results. Seats are 0 to 3.
class MatchHud {
public:
    virtual ~MatchHud() = default;

    // --- Players

    /// Shows the players' names and portraits, once they are known.
    virtual void setProfile() = 0;
    /// Marks the seat whose turn it is.
    virtual void bounceProfile(int seat) = 0;
    /// Lets the opponent's panel pulse once.
    virtual void bounceOpponentProfile() = 0;
    virtual void hideExit() = 0;

    // --- Counters

    /// Adds to the number of tokens of a colour that a seat's panel shows.
    virtual void addTokens(int seat, int kind, int count) = 0;
    /// Marks the seat that has the queen. -1 means that no seat has her.
    virtual void setQueen(int seat) = 0;
    /// Online matches: shows the scores that the server has sent.
    virtual void updateScores() {}

    // --- Time

    /// Shows how much of a seat's turn is left, from 1 (all) to 0 (none).
    virtual void setProgress(int seat, double timeLeft) = 0;
    /// Switches the warning in the last seconds of a turn on or off.
    virtual void showTimeAlert(bool on) = 0;
    /// Shows that the time for the turn is up.
    virtual void Set_BoltGray() = 0;

    /// Despite its name, returns true while the animation of a glove or an extra striker runs. No shot is
    /// possible and no turn begins until the animation ends.
    virtual bool Check_GloveAnim_Complete() const { return false; }

    // --- Popups over the board

    /// True while a finger at this device aims or slides a striker. Popups must not cover the board then.
    virtual bool isAiming() const { return false; }
    /// Called when a popup covers the board. An offline match pauses until the popup closes. An online match
    /// closes the popup when the local player's turn begins.
    virtual void handlePopup(PopupAnimation&) {}

    // --- Ends

    /// Shows the outcome of an offline match.
    virtual void gameOver() = 0;
    /// Tells the panels that the banner for a win or a loss is visible.
    virtual void handleEndBanner() = 0;
};

/// The panels around the board in a level.
class LevelHud {
public:
    virtual ~LevelHud() = default;

    virtual void showCounts(int shotsLeft, int tokensLeft) = 0;
    /// Shows that the player has fewer shots left: strikers on the panel break.
    virtual void breakStriker() = 0;
    /// Fills the progress bar up to `value`, from 0 to 1.
    virtual void UpdateProgress(double value) = 0;
    /// Called between two turns. Removes an unused booster from the board, and sometimes places a new one,
    /// such as an extra life.
    virtual void ApplyExtraLife_On_TurnChange() = 0;
    virtual void gameOverChallenges(bool won) = 0;
};

/// The instructions in the first lesson.
class TutorialHud {
public:
    virtual ~TutorialHud() = default;

    /// Explains how to aim and shoot. Called at the start and after each missed shot.
    virtual void setViewForStep2() = 0;
    /// Ends the lesson with fireworks, after the player has pocketed the token.
    virtual void finish() = 0;
};

/// The board's connection to an online match. Offline matches have none.
class MatchLink {
public:
    virtual ~MatchLink() = default;

    virtual bool isConnected() const = 0;
    /// True if the player at this device is allowed to slide, aim and shoot.
    virtual bool isOwnTurn() const = 0;
    /// Seconds since the start of the current turn, measured with the server's clock.
    virtual double elapsedTurnTime() const = 0;

    // Called by the local player's striker, as often as every frame. The implementation limits what is sent.

    /// Sends the current aim: size of the power circle, force and angle. All three are 0 while the striker
    /// only slides.
    virtual void sendAim(double powerScale, double thrust, double yaw) = 0;
    virtual void sendShot(double powerScale, double thrust, double yaw) = 0;

    /// Called when all pieces rest after a shot of any player. The implementation decides what happens next.
    virtual void shotSettled() = 0;

    /// Reports pocketed tokens for the daily tasks. The server ignores this report, and counts by itself.
    virtual void addTokenPotted(int count) = 0;
    /// Reports an event that earns experience points. "b": the queen and another token in one shot. "c": the
    /// queen is covered. "d": a perfect game. "e": a streak.
    virtual void fireXpEvent(const std::string& event, int seat) = 0;
};
