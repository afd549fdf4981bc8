#pragma once

#include "ReplaceService.h"
#include "drive/MatchByHand.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/result/GameOverChallenge.h"
#include "match/MatchScene.h"
#include "platform/Scenes.h"
#include "shared/services/Backend.h"

/// An ended level, in a campaign of 35 levels.
struct EndedLevel {
    int position = 0; ///< in the campaign, counted from 0
    int stars = 0;    ///< 0 if the level was lost
    int tokens = 6, tokensLeft = 0, shotsLeft = 0;

    /// Opens the level's board, and above it the screen with the result.
    GameOverChallenge& open() const {
        LevelObjectClass level{.numberOfShots = 5};
        for (int i = 0; i < tokens; ++i)
            level.coinsList.push_back({i == 18 ? "Queen"
                                       : i % 2 ? "White"
                                               : "Black",
                                       float(i % 5) * 0.4f - 0.8f, 0, float(i / 5) * 0.4f});
        auto& levels = levelManager();
        levels.loadLevels();
        levels.LevelList.assign(35, level); // two blocks of 16 levels, and an incomplete one
        levels.SelectedLevel = position;
        matchByHand() = {.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = position};

        auto& scenes = app().scenes();
        scenes.add("EndedLevel", [](Object& root) { root.make<MatchScene>(); });
        scenes.load("EndedLevel");
        for (int i = 0; i < 5; ++i) app().tick(0.1, app().utc());
        auto& match = dynamic_cast<MatchScene&>(*scenes.root()->children()[0]).match;
        match.startGameWithLevel(level);
        auto& rules = *match.levelRules;
        for (size_t token = 0; int(rules.board.count()) > tokensLeft; ++token) rules.board.reset(token);
        rules.total_Shots_left = shotsLeft;
        return scenes.root()->make<GameOverChallenge>(match, stars);
    }
};
