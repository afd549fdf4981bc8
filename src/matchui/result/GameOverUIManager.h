#pragma once

#include "match/GameManager.h"
#include "matchui/result/ResultSharing.h"
#include "platform/Screen.h"
#include "shared/Constants.h"

/// The result of an offline match: who won and with what, and the ways on, a new match or home. It shows
/// the match's outcome, which is booked by then.
class GameOverUIManager : public Screen {
public:
    explicit GameOverUIManager(const GameManager& match, const char* name = "GameOverUIManager");

    struct Player : Node {
        using Node::Node;
        Text name{*this, "name"};
        Picture avatar{*this, "avatar"}, frame{*this, "frame"};
    };
    /// How many tokens of a colour a side has, and the points of each where points count.
    struct Potted : Node {
        Potted(Node& side, const char* name, int points) : Node(side, name), worth(*this, "worth", points) {}
        Prop<int> times{*this, "times", 0}, worth;
    };
    /// One side of the result.
    struct Side : Player {
        using Player::Player;
        /// The second one of a team.
        Player partner{*this, "partner"};
        /// What it potted: tokens of its colour with the queen, or points.
        Prop<std::string> token{*this, "token"};
        Text count{*this, "count"};
        Potted black{*this, "black", Constants::BLACK_SCORE}, white{*this, "white", Constants::WHITE_SCORE};
        Potted queen{*this, "queen", Constants::QUEEN_SCORE};
    };
    /// The winner, or seat 0 after a draw; and the other one.
    Side golProfileI{*this, "golProfileI"}, golProfileJ{*this, "golProfileJ"};
    /// The variant is played with the queen.
    Prop<bool> hasQueen{*this, "hasQueen", true};
    /// All the player's matches against the computer, this one included.
    struct Record : Node {
        using Node::Node;
        Text title{*this, "title", "Matches_against_computer"};
        Text winsText{*this, "winsText", "Wins"}, lossesText{*this, "lossesText", "Losses"};
        Prop<int> wins{*this, "wins", 0}, losses{*this, "losses", 0};
    } record{*this, "record"};
    /// Says who won.
    Text WinnerTxt{*this, "WinnerTxt"};
    /// The first side is crowned: not after a draw.
    Prop<bool> hasWinner{*this, "hasWinner", true};
    /// Somebody at the device has something to celebrate.
    Prop<bool> isCheerful{*this, "isCheerful", false};
    /// What comes in with which beat: 1 the two sides and the buttons, 2 a blow between them, 3 the crown.
    Prop<int> entrance{*this, "entrance", 0};
    /// Which of the celebrations is on, from 0; -1 for none.
    Prop<int> confetti{*this, "confetti", -1};

    Button HomeBtn{*this, "HomeBtn"}, ReplayBtn{*this, "ReplayBtn"};
    Text HomeText{*this, "HomeText", "HOME"}, ReplayText{*this, "ReplayText", "REPLAY"};
    ResultSharing sharing{*this};

protected:
    const GameManager& match;
    const Outcome outcome;

private:
    void started() override;
    bool back() override;
    void fill(Side& side, const Outcome::Side& with);
    void announce();
    void fillRecord();
    Routine StartAnim();
    Routine PlayGameOverNewConfetti();
    void ShowLeadingToast();
    void showAds();

    void goHome();
    void OnClickReplay();
    void ReplayGame();

    bool isLeaving = false;
};
