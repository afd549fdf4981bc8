#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "match/GameManager.h"
#include "matchui/result/ResultScreen.h"
#include "online/talk/SmileyCallout.h"
#include "rooms/result/OnlineOutcome.h"
#include "rooms/result/ResultShow.h"

/// The result of an online match: who gets the coins, how the player has grown, what the others say to it,
/// and the way to the next match.
///
/// All of it is decided and paid before it opens. The player's balance and level are those of the account;
/// they only hold back what the match has brought until it has flown there. Every way out is open from the
/// first moment, and a tap anywhere else ends the show.
class GameOverMultiplayer : public ResultScreen {
public:
    GameOverMultiplayer(const GameManager& match, OnlineOutcome outcome);

    /// What each winner gets, and the experience for the one at this device.
    Text WinAmount{*this, "WinAmount"}, Win_XP{*this, "Win_XP"};
    /// They are on their way to what the player has.
    Prop<bool> coinsFly{*this, "coinsFly", false}, experienceFlies{*this, "experienceFlies", false};
    /// What the player has.
    Text coins{*this, "coins"}, gems{*this, "gems"};
    struct Level : Node {
        using Node::Node;
        Prop<int> level{*this, "level"};
        /// On the way to the next one: in numbers, and the part that is done, 0 to 1.
        Text xp{*this, "xp"};
        Prop<double> xpProgress{*this, "xpProgress"};
    } level{*this, "level"};
    /// Shown for a while when he has reached one.
    struct NewLevel : Node {
        using Node::Node;
        Text title{*this, "title", "Level_up"};
        Prop<int> level{*this, "level"};
    } newLevel{*this, "newLevel"};

    /// To say something about it. They come in when `canTalk`.
    List<SmileyCallout::Smiley> emojiContainer{*this, "emojiContainer"};
    Prop<bool> canTalk{*this, "canTalk", false};

    /// The opponent would like to play once more, and waits for it: the button for that says so.
    Prop<bool> isRematchWanted{*this, "isRematchWanted", false};
    /// The whole screen below the other buttons, while there is something to hurry.
    Button skipBtn{*this, "skipBtn"};

private:
    void started() override { run("Show", Show()); }
    void showSide(Side& side, const OnlineOutcome::Side& with, const GameManager& match);
    void announce();

    Routine Show();
    void play(ResultShow::Moment moment);
    void endShow();
    Routine collect();
    Routine grow();
    Routine count(double GameOverMultiplayer::*part, double length);
    void setStatsInfo();
    std::optional<Standing> reached() const;
    void celebrate(int reached);
    void endCelebration();
    void ShowRatingPopup();

    void offerEmoji();
    void OnEmojiClicked(int index);
    void sendEmoji(int index);
    void ShowEmoji(int index, int seat);

    void followOpponents();
    void ShowReplayCall();
    void endReplayCall();

    void goHome() override;
    void ReplayBtn_OnClick();
    void ReplayContinue();

    const OnlineOutcome outcome;
    const std::vector<ResultShow::Cue> cues;
    size_t nextCue = 0;
    /// The parts of the coins and of the experience that have arrived, 0 to 1.
    double received = 0, grown = 0;
    std::array<Player*, 4> players{}; ///< by seat
    std::vector<Listening> presences;
    int totatEmojiSend = 0;
};
