#pragma once

#include "platform/Screen.h"
#include "shell/waiting/Loading.h"

class GameManager;

/// The result of the selected level, over its board. It only shows: a win is booked before it comes.
///
/// It lies over what its scene has made before it. From its first moment no finger reaches that, and the back
/// key is its own.
class GameOverChallenge : public Screen {
public:
    /// `stars` is 1 to 3 for a win, which it begins to show 1.5 s later; 0 for a loss, shown at once.
    GameOverChallenge(const GameManager& match, int stars);

    /// What a video is worth after a loss.
    static constexpr int ExtraShots = 2;

    Prop<int> starsEarned{*this, "starsEarned"};

    /// The player gives the level up, or goes from a won one to the map. Once. With the back key he only
    /// goes.
    Signal<> endBtnAction, onBack;
    /// He has earned the extra shots: the result goes, and the level is to go on.
    Signal<> onContinued;

    // --- What it shows

    enum Beat : int { Unseen, Cloth, Words, Crown, Ways };
    /// How far it has come in. The stars fall between words and crown.
    Prop<Beat> entrance{*this, "entrance", Unseen};
    Prop<bool> isBoss{*this, "isBoss"};
    Text LevelNumber{*this, "LevelNumber"}, headline{*this, "headline"};

    /// What was left at the end: shots after a win, tokens after a loss.
    struct Leftover : Node {
        using Node::Node;
        Text title{*this, "title"};
        Prop<int> shots{*this, "shots", 0};
        Prop<int> black{*this, "black", 0}, white{*this, "white", 0}, queen{*this, "queen", 0};
    } leftover{*this, "leftover"};
    /// The one that the level was played with.
    Prop<std::string> strikerLook{*this, "strikerLook", "ivory"};

    struct Won : Node {
        using Node::Node;
        /// So many have fallen, or are falling.
        Prop<int> starsShown{*this, "starsShown", 0};
        Prop<bool> confetti{*this, "confetti", false};
        /// The whole screen, while the show lasts.
        Button skipBtn{*this, "skipBtn"};
        Button NextBtn{*this, "NextBtn"};
        Text NextText{*this, "NextText"};
        /// No level follows: the button leads home.
        Prop<bool> isLast{*this, "isLast", false};
    } gocWin{*this, "gocWin"};

    /// Extra shots for a video, or those that it has brought him before. The countdown only urges: the offer
    /// outlasts it.
    struct Offer : Node {
        using Node::Node;
        static constexpr int Seconds = 6;

        Text wantToContinueTxt{*this, "wantToContinueTxt", "Want_to_continue"};
        Text get2ExtraShots{*this, "get2ExtraShots", "Get_2_extra_shots"};
        Prop<int> shots{*this, "shots", ExtraShots};
        /// Shown while it runs.
        Text gocLoseTimer{*this, "gocLoseTimer"};
        /// The part of it that is left, 1 to 0.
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
    void describe(const GameManager& match);
    void report() const;

    Routine ShowGocWin();
    void skipShow();
    void showWays();

    void showGocLose();
    Routine countDown();
    void stopCountdown();
    void RewardBtn_OnClick();
    void showVideo();
    void videoEnded(bool earned);
    void goOn();

    bool isBusy() const;
    static bool play(int level);
    void NextBtn_OnClick();
    void RetryBtn_OnClick();
    void end(Signal<>& how);

    const int position;
    bool isLeaving = false;
};
