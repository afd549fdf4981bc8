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

    /// Sets how well the computer searches for shots at this seat. `AITier::OLD` turns the search off.
    void Init(int seat, AITier tier);
    /// Searches for the best shot and stores it in `hit`. If there is no shot, `hit` is empty. The search
    /// takes many frames.
    Routine Process(int seat);
    /// Excludes the shot in `hit` from later searches, after it was played. A shot that missed its token
    /// because of a bad aim isn't excluded. `aimError` is the error of the aim in degrees.
    Routine excludeHit(int seat, float aimError);

    std::optional<PossibleHit> hit;
    /// The settings of the seat's search.
    const AIModel& model(int seat) const { return searchers[size_t(seat)]->model; }

private:
    std::vector<int> GetValidTokens(int seat) const;

    GameManager& match;
    std::array<std::optional<AIProcessor>, BoardSheet::SeatCount> searchers;
};
