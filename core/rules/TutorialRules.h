#pragma once

#include "rules/Rules.h"

/// The first lesson: one token to pocket, tried until it is in.
class TutorialRules : public Rules {
public:
    /// The token of the lesson.
    static constexpr int Token = 8;

    Decisions tokenPocketed(int token, int) override {
        isIn |= token == Token;
        return {};
    }
    void strikerPocketed() override {}
    Decisions shotOver() override;
    bool runsOnTime() const override { return false; }

private:
    bool isIn = false;
};
