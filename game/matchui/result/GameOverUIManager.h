#pragma once

#include "match/GameManager.h"
#include "matchui/result/ResultScreen.h"

/// The result of an offline match. It shows the match's outcome, which is booked by then.
class GameOverUIManager : public ResultScreen {
public:
    explicit GameOverUIManager(const GameManager& match, const char* name = "GameOverUIManager");

    /// All the player's matches against the computer, this one included.
    struct Record : Node {
        using Node::Node;
        Text title{*this, "title", "Matches_against_computer"};
        Text winsText{*this, "winsText", "Wins"}, lossesText{*this, "lossesText", "Losses"};
        Prop<int> wins{*this, "wins", 0}, losses{*this, "losses", 0};
    } record{*this, "record"};

protected:
    const Outcome outcome;

private:
    void started() override;
    void announce();
    void fillRecord();
    void ShowLeadingToast();
    void showAds();

    void OnClickReplay();
    void ReplayGame();
};
