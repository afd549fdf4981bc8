#pragma once

#include <optional>
#include <string>

/// The result of a trick shot.
struct TrickVerdict {
    enum Outcome {
        Hit,
        Missed,
        Refused, ///< the shot was no longer available, because another device has used it
        Later,   ///< the server can't be reached now; the shot counts later
    } outcome = Later;
    // For a hit: the circle's index in `TrickLayout`, and the prize.
    int circle = -1;
    std::string type = {};
    int amount = 0;
};

/// The state machine of a trick shot, from the setup of the board to the prize. The screen calls a function
/// for each event. The function returns false if the event doesn't fit the current step.
class TrickShotFlow {
public:
    enum class Step {
        Arrive, ///< the board is set up
        Offer,  ///< the player sees the board and the prizes
        Aim,    ///< the player may shoot
        Roll,   ///< the shot runs until nothing moves
        Judge,  ///< nothing moves, but the server hasn't answered yet
        Tell,   ///< the result is announced
        Prize,  ///< the player can collect the prize
        Taken,  ///< the prize is collected; the player sees the board until they continue
        Over,
    };
    Step step() const { return currentStep; }
    /// Returns the result of the shot. Call this only after `receiveVerdict`.
    const TrickVerdict& verdict() const { return *result; }

    /// Reports that the board is set up. If `skipsOffer` is true, the player can shoot immediately, without
    /// an offer.
    bool boardReady(bool skipsOffer) { return advance(Step::Arrive, skipsOffer ? Step::Aim : Step::Offer); }
    bool acceptOffer() { return advance(Step::Offer, Step::Aim); }
    bool shoot() { return advance(Step::Aim, Step::Roll); }
    bool tokensStopped() { return advance(Step::Roll, result ? Step::Tell : Step::Judge); }
    /// Stores the first result of the shot. Ignores further results and returns false for them.
    bool receiveVerdict(const TrickVerdict& verdict) {
        if (result || (currentStep != Step::Roll && currentStep != Step::Judge)) return false;
        result = verdict;
        advance(Step::Judge, Step::Tell); // in `Roll`, `tokensStopped` does this
        return true;
    }
    /// True if the result has arrived, but the tokens still move.
    bool isUnannounced() const { return currentStep == Step::Roll && result; }
    bool resultAnnounced() {
        bool hasWon = result && result->outcome == TrickVerdict::Hit;
        return advance(Step::Tell, hasWon ? Step::Prize : Step::Over);
    }
    bool collect() { return advance(Step::Prize, Step::Taken); }
    bool continueToNext() { return advance(Step::Taken, Step::Over); }
    /// Begins the next shot. This is possible only in the steps `Offer` and `Over`.
    bool beginNext() {
        if (!advance(Step::Over, Step::Arrive) && !advance(Step::Offer, Step::Arrive)) return false;
        result.reset();
        return true;
    }

private:
    bool advance(Step from, Step to) {
        if (currentStep != from) return false;
        currentStep = to;
        return true;
    }

    Step currentStep = Step::Arrive;
    std::optional<TrickVerdict> result;
};
