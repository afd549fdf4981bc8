#pragma once

#include "rules/Rules.h"

/// The rules of the first lesson. The player has to pocket one token, and may try again after each miss.
class TutorialRules : public Rules {
public:
    /// The token that the player has to pocket.
    static constexpr int Token = 8;

    Decisions tokenPocketed(int token, int) override {
        isPocketed |= token == Token;
        return {};
    }
    void strikerPocketed() override {}
    Decisions shotOver() override;
    bool hasTimeLimit() const override { return false; }

private:
    bool isPocketed = false;
};
