#pragma once

#include "match/computer/AIProcessor.h"
#include "platform/Routine.h"

#include <array>
#include <optional>

class GameManager;

/// Finds the computer's next shot. Each seat that the computer plays has its own search, with its own
/// strength.
class AIHandler {
public:
    explicit AIHandler(GameManager& match) : match(match) {}

    /// Sets the strength of a seat's search. Only `EASY` to `HARD` search for shots.
    void Init(int seat, AITier tier);
    /// Searches for a shot, one combination of token and pocket in each frame. The result is in `hit`, which
    /// is empty if there is no shot.
    Routine Process(int seat);
    /// Excludes `hit` from later searches, after it was played `astray` degrees off its aim. If the shot
    /// missed its token because of that error, it isn't excluded.
    Routine follow(int seat, float astray);

    std::optional<PossibleHit> hit;
    /// The settings of the seat's search.
    const AIModel& model(int seat) const { return moves[size_t(seat)]->model; }

private:
    std::vector<int> GetValidTokens(int seat) const;

    GameManager& match;
    std::array<std::optional<AIProcessor>, BoardSheet::Seats> moves;
};
