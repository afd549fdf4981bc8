#pragma once

#include "board/Tokens.h"
#include "match/Seating.h"
#include "matchui/hud/SpeechBubble.h"
#include "matchui/result/ResultSharing.h"
#include "platform/Screen.h"
#include "rules/Outcome.h"
#include "shared/CardButton.h"
#include "shared/CityProp.h"

/// What the result of every match between players has: its two sides and what they potted, who won, how it
/// all comes in, and the ways on. Who makes it fills it; `parts/ResultPage.qml` draws it.
class ResultScreen : public Screen {
public:
    struct Player : Node {
        Player(Node& parent, const char* name) : Node(parent, name) { Left_txt.hide(); }

        Text name{*this, "name"};
        Picture avatar{*this, "avatar"}, frame{*this, "frame"};
        CardButton ProfileBtn{*this, "ProfileBtn"};
        // Only an account has these: a flag, and a level above 0.
        Text flag{*this, "flag"};
        Prop<int> level{*this, "level", -1};
        /// Says that the player has left.
        Text Left_txt{*this, "Left_txt", "Left_the_match"};
        // Players elsewhere still talk, until they go home.
        SpeechBubble bubble{*this, "bubble"};
        Prop<bool> hasGone{*this, "hasGone", false};
    };
    /// How many tokens of a colour a side has, and the points of each where points count.
    struct Potted : Node {
        Potted(Node& side, const char* name, int points) : Node(side, name), worth(*this, "worth", points) {}
        Prop<int> times{*this, "times", 0}, worth;
    };
    /// One side of the result.
    struct Side : Player {
        Side(Node& result, const char* name) : Player(result, name) {
            team.hide();
            streak.hide();
        }

        /// What a team is called, where it has a name.
        Text team{*this, "team"};
        /// Matches won in a row, where they are counted; and whether they have ended.
        Text streak{*this, "streak"};
        Prop<bool> isStreakBroken{*this, "isStreakBroken", false};
        /// The second one of a team.
        Player partner{*this, "partner"};
        /// What it potted: tokens of its colour with the queen, or points.
        Prop<std::string> token{*this, "token"};
        Text count{*this, "count"};
        /// How many of its colour there were.
        Prop<int> tokens{*this, "tokens", 9};
        Potted black{*this, "black", Tokens::BLACK_SCORE}, white{*this, "white", Tokens::WHITE_SCORE};
        Potted queen{*this, "queen", Tokens::QUEEN_SCORE};
    };
    /// The winner, or seat 0 after a draw; and the other one.
    Side golProfileI{*this, "golProfileI"}, golProfileJ{*this, "golProfileJ"};
    /// The variant is played with the queen.
    Prop<bool> hasQueen{*this, "hasQueen", true};
    /// Where it was played, as the board has it.
    CityProp city{*this, "city"};
    /// Says who won.
    Text WinnerTxt{*this, "WinnerTxt"};
    /// The first side has won: not after a draw.
    Prop<bool> hasWinner{*this, "hasWinner", true};
    /// Its crown falls, and a shine runs over it.
    Prop<bool> isCrowned{*this, "isCrowned", false}, isShining{*this, "isShining", false};
    /// Somebody at the device has something to celebrate.
    Prop<bool> isCheerful{*this, "isCheerful", false};
    enum class Beat {
        Unseen,
        Sides, ///< and the ways on
        Blow,  ///< between the two
        Names, ///< and what was won
    };
    /// How far it has come in.
    Prop<Beat> entrance{*this, "entrance", Beat::Unseen};
    enum class Celebration { None = -1, Rain, Cannons, Burst, Fountain };
    /// Which of them is on.
    Prop<Celebration> confetti{*this, "confetti", Celebration::None};
    /// For who works on them: plays the next one.
    Button confettiBtn{*this, "confettiBtn"};

    Button HomeBtn{*this, "HomeBtn"}, ReplayBtn{*this, "ReplayBtn"};
    Text HomeText{*this, "HomeText", "HOME"}, ReplayText{*this, "ReplayText", "REPLAY"};
    ResultSharing sharing{*this};

protected:
    explicit ResultScreen(const char* name);

    /// Fills a side with its players, the first of its seats first, and what they potted.
    static void fill(Side& side, const Outcome::Side& with, const Seating& players);
    Routine StartAnim();
    /// Brings in what comes with that beat.
    void enter(Beat beat);
    void shine();

    virtual void goHome();
    /// Only the first way out counts, whatever it opens on its way.
    bool isLeaving = false;

private:
    bool back() override;
    Routine PlayGameOverNewConfetti();
};
