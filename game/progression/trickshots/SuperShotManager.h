#pragma once

#include "backend/profile/Balance.h"
#include "match/GameManager.h"
#include "platform/List.h"
#include "progression/trickshots/SuperShotMainManager.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/Loading.h"

/// The screen of the trick shots. It sets up the board, offers the shot, shows the result and the prize, and
/// then continues with the next trick shot.
class SuperShotManager : public Screen {
public:
    explicit SuperShotManager(GameManager& match);

    using Step = TrickShotFlow::Step;
    Prop<Step> stage{*this, "stage", Step::Arrive};
    /// True if the current shot is a bought one or is for sale. False for the free shot of the day.
    Prop<bool> isBumper{*this, "isBumper", false};
    Text title{*this, "title", "super_shot"};

    enum class BoardPlace {
        Away,   ///< no board is visible yet
        Slides, ///< the board slides in over the table
        Drops,  ///< the board drops onto the table and pushes the last board away
        Lies,
    };
    Prop<BoardPlace> boardPlace{*this, "boardPlace", BoardPlace::Away};
    /// The appearance of the previous board, which the new board pushes away if `pushesBoard` is true.
    Prop<std::string> lastBoard{*this, "lastBoard"};
    Prop<bool> pushesBoard{*this, "pushesBoard"};

    /// A target circle on the board and its prize. The list contains the large, the middle and the small
    /// circle.
    struct Circle : Row {
        Prop<double> x{*this, "x"}, z{*this, "z"}, radius{*this, "radius"};
        Picture picture{*this, "picture"};
        Text amount{*this, "amount"}, called{*this, "called"};
    };
    List<Circle> circles{*this, "circles"};
    /// Steps of the circles' animation: `areOpen` shows them on top of each other, `areApart` moves them to
    /// their positions.
    Prop<bool> areOpen{*this, "areOpen", false}, areApart{*this, "areApart", false};
    /// True if the list of prizes is visible at the top of the screen.
    Prop<bool> isPanelIn{*this, "isPanelIn", false};
    /// The position of the golden token before the shot.
    Prop<double> tokenX{*this, "tokenX"}, tokenZ{*this, "tokenZ"};
    /// Explains how to play the trick shot.
    Text hint{*this, "hint", "Trick_shot_hint"};
    /// The index of the circle in which the golden token has stopped. -1 if there is none.
    Prop<int> hitCircle{*this, "hitCircle", -1};
    /// Shown if the player has waited for the server for a second.
    Loading judging{*this, "judging"};

    struct Offer : Group {
        using Group::Group;
        /// Texts that advertise paid trick shots. Hidden as soon as the player has played such a shot.
        Text betterPrizeTxt{*this, "betterPrizeTxt", "Better_prize"},
            betterPrizeTxt2{*this, "betterPrizeTxt2", "Better_prize_2"};
        /// Plays the free shot, or one of the bought shots.
        Button playBtn{*this, "playBtn"};
        Text playText{*this, "playText"};
        Prop<int> owned{*this, "owned"};
        /// Buys trick shots. Visible if the player has none.
        Button shotBtn{*this, "shotBtn"};
        Text shotText{*this, "shotText"};
        Text note{*this, "note"};
    } offer{*this, "offer"};

    struct Prize : Group {
        using Group::Group;
        /// Shown only with the prize of a free shot.
        Text congratulationsTxt{*this, "congratulationsTxt", "Congratulations"};
        Picture picture{*this, "picture"};
        Text amount{*this, "amount"}, called{*this, "called"};
        Button collectBtn{*this, "collectBtn"};
        Text collectText{*this, "collectText", "Collect"};
    } prize{*this, "prize"};

    /// The button for the next shot, shown after the player has collected the prize.
    struct Taken : Group {
        using Group::Group;
        Text note{*this, "note"};
        Button nextBtn{*this, "nextBtn"};
        Text nextText{*this, "nextText", "NEXT"};
    } taken{*this, "taken"};

    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};
    Button backBtn{*this, "backBtn"};

private:
    /// Rules that do nothing, because `TrickShotFlow` decides what follows a shot.
    struct TrickRules : Rules {
        Decisions tokenPocketed(int, int) override { return {}; }
        void strikerPocketed() override {}
        Decisions shotOver() override { return {}; }
        bool hasTimeLimit() const override { return false; }
    };

    void started() override;
    void frame() override;
    void destroyed() override;
    bool back() override;
    void goHome();

    void requestNextShot();
    void waitForServer();
    void setUpBoard();
    void showCircles();
    Routine showNewBoard();
    /// Updates the screen for the current step of `flow`.
    void showStep();
    void showPanel(bool on);
    void showOffer();
    void showNotes();
    void allowShot();
    void submitShot();
    /// Announces the result. Returns how many seconds the announcement takes.
    double announceResult();
    void collect();
    void buy();

    GameManager& match;
    Board& board = match.board;
    StrikerDragger& striker;
    TrickRules rules;
    TrickShotFlow flow;
    /// The data of the shot on the board. `trickShots().shot` might already be the next shot, for example
    /// after midnight.
    SuperShotData shot;
    TrickLayout layout;
    /// True if the player has seen the offer of paid shots since the last free shot. The next paid shot then
    /// starts without it.
    bool hasSeenPaidOffer = false;
    SecondHand secondHand;
};
