#pragma once

#include "match/GameManager.h"
#include "matchui/result/ResultScreen.h"

/// The result of an offline match. It shows the match's outcome, which is booked by then.
class GameOverUIManager : public ResultScreen {
public:
    explicit GameOverUIManager(const GameManager& match, const char* name = "GameOverUIManager");

protected:
    const Outcome outcome;

private:
    void started() override;
    void announce();
    void ShowLeadingToast();
    void showAds();

    void OnClickReplay();
    void ReplayGame();
};
