#pragma once

#include "platform/Screen.h"
#include "shell/waiting/Loading.h"

class GameManager;

/// The result screen of a level, shown over the board. It doesn't save anything: a win is saved before this
/// screen opens.
///
/// The screen is modal from its first frame: it blocks all touches on the match below, and handles the back
/// key itself.
class GameOverChallenge : public Screen {
public:
    /// `stars` is 1 to 3 for a win, and 0 for a loss. The animation of a win begins after 1.5 s; a loss is
    /// shown at once.
    GameOverChallenge(const GameManager& match, int stars);

    /// The number of extra shots for watching a video after a loss.
    static constexpr int ExtraShots = 2;

    Prop<int> starsEarned{*this, "starsEarned"};

    /// Triggered when the player leaves for the map. `endBtnAction` is for the button, `onBack` for the back
    /// key.
    Signal<> endBtnAction, onBack;
    /// Triggered when the player has earned extra shots. The result screen has closed, and the level must
    /// continue.
    Signal<> onContinued;

    // --- State shown by QML

    enum EntranceStep : int { Unseen, Cloth, Words, Crown, Ways };
    /// The current step of the opening animation.
    Prop<EntranceStep> entrance{*this, "entrance", Unseen};
    Prop<bool> isBoss{*this, "isBoss"};
    Text LevelNumber{*this, "LevelNumber"}, headline{*this, "headline"};

    /// What was left at the end of the level: shots after a win, tokens after a loss.
    struct Leftover : Node {
        using Node::Node;
        Text title{*this, "title"};
        Prop<int> shots{*this, "shots", 0};
        Prop<int> black{*this, "black", 0}, white{*this, "white", 0}, queen{*this, "queen", 0};
    } leftover{*this, "leftover"};
    /// The appearance of the striker used in the level.
    Prop<std::string> strikerLook{*this, "strikerLook", "ivory"};

    struct Won : Node {
        using Node::Node;
        /// The number of stars that have fallen or are falling.
        Prop<int> starsShown{*this, "starsShown", 0};
        Prop<bool> confetti{*this, "confetti", false};
        /// Covers the whole screen during the animation. A tap skips the animation.
        Button skipBtn{*this, "skipBtn"};
        Button NextBtn{*this, "NextBtn"};
        Text NextText{*this, "NextText"};
        /// True if there is no next level. The button "Next" then leads to the home screen.
        Prop<bool> isLast{*this, "isLast", false};
    } gocWin{*this, "gocWin"};

    /// Offers extra shots in return for a video. If `areOwed` is true, the player has already watched one.
    struct Offer : Node {
        using Node::Node;
        static constexpr int Seconds = 6;

        Text wantToContinueTxt{*this, "wantToContinueTxt", "Want_to_continue"};
        Text get2ExtraShots{*this, "get2ExtraShots", "Get_2_extra_shots"};
        Prop<int> shots{*this, "shots", ExtraShots};
        /// The seconds left in the countdown. The offer stays valid when the countdown ends.
        Text gocLoseTimer{*this, "gocLoseTimer"};
        /// The fraction of the countdown that is left, from 1 to 0.
        Prop<double> timeLeft{*this, "timeLeft", 1};
        Button gocWatchBtn{*this, "gocWatchBtn"};
        Text watchText{*this, "watchText", "Watch_A_Video"};
        Prop<bool> areOwed{*this, "areOwed"};
        Loading adLoading{*this, "adLoading"};
    };
    struct Lost : Node {
        using Node::Node;
        Offer offer{*this, "offer"};
        Button RetryBtn{*this, "RetryBtn"};
        Text RetryText{*this, "RetryText", "Retry_level"};
    } gocLose{*this, "gocLose"};

    Button endGameBtn{*this, "endGameBtn"};
    Text endGameText{*this, "endGameText", "offline_levels"};

private:
    void started() override;
    bool back() override;
    bool takesTouches() const override;
    bool hasWon() const { return starsEarned > 0; }
    bool hasNextLevel() const;
    void showSummary(const GameManager& match);
    void logResult() const;

    Routine ShowGocWin();
    void skipAnimation();
    void showButtons();

    void showGocLose();
    Routine countDown();
    void stopCountdown();
    void RewardBtn_OnClick();
    void showVideo();
    void handleVideoEnd(bool isEarned);
    void continueLevel();

    bool isBusy() const;
    static bool startLevel(int level);
    void NextBtn_OnClick();
    void RetryBtn_OnClick();
    void leaveWith(Signal<>& exitSignal);

    const int position;
    bool isLeaving = false;
};
