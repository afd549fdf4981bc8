#pragma once

#include "match/GameManager.h"
#include "matchui/result/ResultScreen.h"

/// The result screen of an offline match. The match is already in the statistics.
class GameOverUIManager : public ResultScreen {
public:
    explicit GameOverUIManager(const GameManager& match, const char* name = "GameOverUIManager");

protected:
    const Outcome outcome;

private:
    void started() override;
    void announceWinner();
    void ShowLeadingToast();
    void showAds();

    void OnClickReplay();
    void ReplayGame();
};
