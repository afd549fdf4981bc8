#pragma once

#include "backend/profile/Balance.h"
#include "match/GameManager.h"
#include "platform/List.h"
#include "progression/trickshots/SuperShotMainManager.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/Loading.h"

/// Leads a trick shot: lays out its board, offers it, watches the shot, tells how it went and hands over the
/// prize. Then the next one comes, as long as the player stays.
class SuperShotManager : public Screen {
public:
    explicit SuperShotManager(GameManager& match);

    using Step = TrickShotFlow::Step;
    Prop<Step> stage{*this, "stage", Step::Arrive};
    /// It is one that was bought, or could be.
    Prop<bool> isBumper{*this, "isBumper", false};
    Text title{*this, "title", "super_shot"};

    enum class BoardPlace {
        Away,   ///< none has come yet
        Slides, ///< over the table to its place
        Drops,  ///< there from above, and pushes the last one away
        Lies,
    };
    Prop<BoardPlace> boardPlace{*this, "boardPlace", BoardPlace::Away};
    /// What the last one looks like, where there is one to push away.
    Prop<std::string> lastBoard{*this, "lastBoard"};
    Prop<bool> pushesBoard{*this, "pushesBoard"};

    /// The large, the middle and the small one, with what they pay.
    struct Circle : Row {
        Prop<double> x{*this, "x"}, z{*this, "z"}, radius{*this, "radius"};
        Picture picture{*this, "picture"};
        Text amount{*this, "amount"}, called{*this, "called"};
    };
    List<Circle> circles{*this, "circles"};
    /// They lie there: one on the other first, then each in its place.
    Prop<bool> areOpen{*this, "areOpen", false}, areApart{*this, "areApart", false};
    /// The panel above the board, with what they pay, has slid in.
    Prop<bool> isPanelIn{*this, "isPanelIn", false};
    /// Where the golden token lies before the shot.
    Prop<double> tokenX{*this, "tokenX"}, tokenZ{*this, "tokenZ"};
    /// What to do with it.
    Text hint{*this, "hint", "Trick_shot_hint"};
    /// The circle that it has come to rest in; -1 for none.
    Prop<int> hitCircle{*this, "hitCircle", -1};
    /// The server has yet to answer, and the player has waited a while.
    Loading judging{*this, "judging"};

    struct Offer : Group {
        using Group::Group;
        /// Of the first one that can be bought on a visit.
        Text betterPrizeTxt{*this, "betterPrizeTxt", "Better_prize"},
            betterPrizeTxt2{*this, "betterPrizeTxt2", "Better_prize_2"};
        /// Plays a free one, or one of those that he has.
        Button playBtn{*this, "playBtn"};
        Text playText{*this, "playText"};
        Prop<int> owned{*this, "owned"};
        /// Buys some, where there is none.
        Button shotBtn{*this, "shotBtn"};
        Text shotText{*this, "shotText"};
        Text note{*this, "note"};
    } offer{*this, "offer"};

    struct Prize : Group {
        using Group::Group;
        /// Of the free one.
        Text congratulationsTxt{*this, "congratulationsTxt", "Congratulations"};
        Picture picture{*this, "picture"};
        Text amount{*this, "amount"}, called{*this, "called"};
        Button collectBtn{*this, "collectBtn"};
        Text collectText{*this, "collectText", "Collect"};
    } prize{*this, "prize"};

    /// The prize is taken.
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
    /// It has its own way of going on after a shot.
    struct TrickRules : Rules {
        Decisions tokenPocketed(int, int) override { return {}; }
        void strikerPocketed() override {}
        Decisions shotOver() override { return {}; }
        bool runsOnTime() const override { return false; }
    };

    void started() override;
    void frame() override;
    void destroyed() override;
    bool back() override;
    void leave();

    void layNext();
    void waitForServer();
    void layOut();
    void layCircles();
    Routine arrive();
    /// Shows the step that the flow has come to.
    void follow();
    void showPanel(bool on);
    void showOffer();
    void showNotes();
    void allowShot();
    void handIn();
    /// Says how many seconds that takes.
    double tell();
    void collect();
    void buy();

    GameManager& match;
    Board& board = match.board;
    StrikerDragger& striker;
    TrickRules rules;
    TrickShotFlow flow;
    /// The one on the board. What comes next may change meanwhile, at midnight say.
    SuperShotData shot;
    TrickLayout layout;
    /// He has seen the offer of a bought one on this visit: from then on he shoots as soon as he has one.
    bool playsOn = false;
    SecondHand secondHand;
};
