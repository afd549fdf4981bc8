#pragma once

#include <string>

class PopupAnimation;

/// The screens around the board: players, counters, results. Seats are 0 to 3.
class MatchHud {
public:
    virtual ~MatchHud() = default;

    // --- Players

    /// The match knows its players by now.
    virtual void setProfile() = 0;
    /// Whose turn it is.
    virtual void bounceProfile(int seat) = 0;
    /// The pulse of the second panel.
    virtual void bounceOpponentProfile() = 0;
    virtual void hideExit() = 0;

    // --- Counters

    /// Adds to a seat's shown tokens of a colour.
    virtual void addTokens(int seat, int kind, int count) = 0;
    /// Marks who holds the queen; -1 is nobody.
    virtual void setQueen(int seat) = 0;
    /// Online: a record has set all scores anew.
    virtual void updateScores() {}

    // --- Time

    /// What is left of a seat's turn, 1 to 0.
    virtual void setProgress(int seat, double left) = 0;
    /// The last seconds of a turn.
    virtual void showTimeAlert(bool on) = 0;
    /// The time was up.
    virtual void Set_BoltGray() = 0;

    /// Whether something flies over the board, a glove or an extra striker: no shot and no next turn before
    /// it is there.
    virtual bool Check_GloveAnim_Complete() const { return false; }

    // --- What the player opens over the board meanwhile

    /// A finger at this device aims: nothing may come over the board.
    virtual bool isAimed() const { return false; }
    /// The match stands still below it, or sees it off when it needs the player.
    virtual void coveredBy(PopupAnimation&) {}

    // --- Ends

    /// An offline match is over and booked: time to show its outcome.
    virtual void gameOver() = 0;
    /// The win or lose banner is up or was.
    virtual void winOrLossShown() = 0;
};

/// What a level shows beside its board.
class LevelHud {
public:
    virtual ~LevelHud() = default;

    virtual void showCounts(int shotsLeft, int tokensLeft) = 0;
    /// A shot is lost.
    virtual void breakStriker() = 0;
    /// How far the bar is filled, 0 to 1.
    virtual void UpdateProgress(double value) = 0;
    /// Between two turns: time to speak of extra lives.
    virtual void ApplyExtraLife_On_TurnChange() = 0;
    virtual void gameOverChallenges(bool won) = 0;
};

/// The words of the first lesson.
class TutorialHud {
public:
    virtual ~TutorialHud() = default;

    /// How to aim and shoot: at first, and after each try that missed.
    virtual void setViewForStep2() = 0;
    /// The token is in: fireworks, and the way out.
    virtual void finish() = 0;
};

/// An online match as its board sees it. Two people at one device need none.
class MatchLink {
public:
    virtual ~MatchLink() = default;

    /// The connection is up.
    virtual bool isConnected() const = 0;
    /// The player at this device may slide, aim and shoot.
    virtual bool isOwnTurn() const = 0;
    /// Seconds since the server dated the running turn.
    virtual double turnAge() const = 0;

    // Told by the striker of the player at this device, as often as it likes.

    /// How strong, and how it is turned; zeros while it only slides.
    virtual void sendAim(double powerScale, double thrust, double yaw) = 0;
    virtual void sendShot(double powerScale, double thrust, double yaw) = 0;

    /// All rests after a shot, whoever's it was. The link sees to what follows.
    virtual void shotSettled() = 0;

    /// Adds to the day's tally of the local player.
    virtual void addTokenPotted(int count) = 0;
    /// Something worth experience: "b" the queen with a token, "c" her cover, "d" a perfect game, "e" a
    /// streak.
    virtual void fireXpEvent(const std::string& event, int seat) = 0;
};
