#pragma once

#include "board/Tokens.h"
#include "match/Seating.h"
#include "matchui/hud/SpeechBubble.h"
#include "matchui/result/ResultSharing.h"
#include "platform/Screen.h"
#include "rules/Outcome.h"
#include "shared/CardButton.h"
#include "shared/CityProp.h"

/// Base class for the result screens of all matches between players. It has the two sides with their tokens,
/// the winner, the animations and the buttons. Derived classes fill in the values, and `parts/ResultPage.qml`
/// draws them.
class ResultScreen : public Screen {
public:
    struct Player : Node {
        Player(Node& parent, const char* name) : Node(parent, name) { Left_txt.hide(); }

        Text name{*this, "name"};
        Picture avatar{*this, "avatar"}, frame{*this, "frame"};
        CardButton ProfileBtn{*this, "ProfileBtn"};
        // Only online players have a flag and a level.
        Text flag{*this, "flag"};
        Prop<int> level{*this, "level", -1};
        /// Shown if the player has left the match.
        Text Left_txt{*this, "Left_txt", "Left_the_match"};
        // Shows messages from this player. Online players can still send some until they leave their result
        // screen.
        SpeechBubble bubble{*this, "bubble"};
        Prop<bool> hasGone{*this, "hasGone", false};
    };
    /// The tokens of one colour that a side has pocketed: their number, and the points for each.
    struct Potted : Node {
        Potted(Node& side, const char* name, int points) : Node(side, name), worth(*this, "worth", points) {}
        Prop<int> times{*this, "times", 0}, worth;
    };
    /// One side of the match: a player, or a team of two.
    struct Side : Player {
        Side(Node& result, const char* name) : Player(result, name) {
            team.hide();
            streak.hide();
        }

        /// Name of the team, if it has one.
        Text team{*this, "team"};
        /// Number of matches that the player has won in a row. Hidden if there are none.
        Text streak{*this, "streak"};
        Prop<bool> isStreakBroken{*this, "isStreakBroken", false};
        /// The second player of a team.
        Player partner{*this, "partner"};
        /// Colour of the tokens that the side had to pocket: "black" or "white". Empty if the side collected
        /// points.
        Prop<std::string> token{*this, "token"};
        /// Number of tokens that the side has pocketed, or its points.
        Text count{*this, "count"};
        /// Number of tokens of the side's colour at the start of the match.
        Prop<int> tokens{*this, "tokens", 9};
        Potted black{*this, "black", Tokens::BLACK_SCORE}, white{*this, "white", Tokens::WHITE_SCORE};
        Potted queen{*this, "queen", Tokens::QUEEN_SCORE};
    };
    /// The sides of the winner and the loser. After a draw, the side of seat 0 is first.
    Side golProfileI{*this, "golProfileI"}, golProfileJ{*this, "golProfileJ"};
    /// True if the variant is played with the queen.
    Prop<bool> hasQueen{*this, "hasQueen", true};
    /// The city where the match was played.
    CityProp city{*this, "city"};
    /// Announces the winner.
    Text WinnerTxt{*this, "WinnerTxt"};
    /// True if the first side has won. False after a draw.
    Prop<bool> hasWinner{*this, "hasWinner", true};
    /// Animations on the first side: a crown falls onto it, and a shine runs over it.
    Prop<bool> isCrowned{*this, "isCrowned", false}, isShining{*this, "isShining", false};
    /// True if the result is celebrated with confetti.
    Prop<bool> isCheerful{*this, "isCheerful", false};
    enum class Phase {
        Unseen,
        Sides, ///< both sides and the buttons appear
        Flash, ///< an effect flashes between the sides
        Names, ///< names and prizes appear
    };
    /// Current step of the opening animation.
    Prop<Phase> entrance{*this, "entrance", Phase::Unseen};
    enum class Celebration { None = -1, Rain, Cannons, Burst, Fountain };
    /// The celebration that is playing.
    Prop<Celebration> confetti{*this, "confetti", Celebration::None};
    /// For developers: plays the next celebration.
    Button confettiBtn{*this, "confettiBtn"};

    Button HomeBtn{*this, "HomeBtn"}, ReplayBtn{*this, "ReplayBtn"};
    Text HomeText{*this, "HomeText", "HOME"}, ReplayText{*this, "ReplayText", "REPLAY"};
    ResultSharing sharing{*this};

protected:
    explicit ResultScreen(const char* name);

    /// Fills in one side of the result: its players, in the order of their seats, and their pocketed tokens.
    static void fill(Side& side, const Outcome::Side& outcome, const Seating& players);
    Routine StartAnim();
    /// Starts this step of the opening animation.
    void startPhase(Phase phase);
    void shine();

    virtual void goHome();
    /// True after the player has pressed a button that leaves the screen. Further presses are ignored.
    bool isLeaving = false;

private:
    bool back() override;
    Routine PlayGameOverNewConfetti();
};
