#pragma once

#include "match/computer/AIProcessor.h"
#include "platform/Routine.h"

#include <array>
#include <optional>

class GameManager;

/// Finds the computer's next shot: gives each seat that it plays a searcher of its strength.
class AIHandler {
public:
    explicit AIHandler(GameManager& match) : match(match) {}

    /// What the seat's searches are like from now on. Only `EASY` to `HARD` search.
    void Init(int seat, AITier tier);
    /// Searches for the seat, one token and pocket each frame. Then `hit` is its shot, or nothing.
    Routine Process(int seat);
    /// `hit` was just played, so many degrees off its aim. Follows it, and bars it if it has its chance.
    Routine follow(int seat, float astray);

    std::optional<PossibleHit> hit;
    /// Of the search that found it.
    const AIModel& model(int seat) const { return moves[size_t(seat)]->model; }

private:
    std::vector<int> GetValidTokens(int seat) const;

    GameManager& match;
    std::array<std::optional<AIProcessor>, BoardSheet::Seats> moves;
};
