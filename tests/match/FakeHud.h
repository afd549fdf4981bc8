#pragma once

#include "ReplaceService.h"
#include "match/roles.h"

#include <vector>

/// Fake HUD that records what it should show.
struct FakeHud : Object, MatchHud {
    FakeHud() { replaceService<MatchHud>(*this); }
    void setProfile() override {}
    void bounceProfile(int seat) override { turns.push_back(seat); }
    void bounceOpponentProfile() override {}
    void hideExit() override {}
    void addTokens(int, int, int) override {}
    void setQueen(int) override {}
    void setProgress(int, double part) override { timeLeft = part; }
    void showTimeAlert(bool on) override { hasTimeAlert = on; }
    void Set_BoltGray() override { ++timeUps; }
    void gameOver() override {}
    void handleEndBanner() override {}
    // Despite its name, it returns true while the glove's animation runs.
    bool Check_GloveAnim_Complete() const override { return isGloveMoving; }

    std::vector<int> turns; ///< the seat of each new turn
    double timeLeft = 1;    ///< part of the turn's time
    bool hasTimeAlert = false;
    int timeUps = 0;
    bool isGloveMoving = false; ///< set by the test
};
