#pragma once

#include <optional>
#include <string>

/// The result of a trick shot.
struct TrickVerdict {
    enum How {
        Hit,
        Missed,
        Refused, ///< the shot was no longer available, because another device has used it
        Later,   ///< the server can't be reached now; the shot counts later
    } how = Later;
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
    Step step() const { return now; }
    /// Returns the result of the shot. Call this only after `receive`.
    const TrickVerdict& verdict() const { return *heard; }

    /// Reports that the board is set up. If `playsOn` is true, the player can shoot immediately, without an
    /// offer.
    bool arrived(bool playsOn) { return go(Step::Arrive, playsOn ? Step::Aim : Step::Offer); }
    bool play() { return go(Step::Offer, Step::Aim); }
    bool shoot() { return go(Step::Aim, Step::Roll); }
    bool rested() { return go(Step::Roll, heard ? Step::Tell : Step::Judge); }
    /// Stores the first result of the shot. Ignores further results and returns false for them.
    bool receive(const TrickVerdict& verdict) {
        if (heard || (now != Step::Roll && now != Step::Judge)) return false;
        heard = verdict;
        go(Step::Judge, Step::Tell);
        return true;
    }
    /// True if the result has arrived, but the tokens still move.
    bool isUntold() const { return now == Step::Roll && heard; }
    bool told() {
        return go(Step::Tell, heard && heard->how == TrickVerdict::Hit ? Step::Prize : Step::Over);
    }
    bool collect() { return go(Step::Prize, Step::Taken); }
    bool goOn() { return go(Step::Taken, Step::Over); }
    /// Begins the next shot. This is possible only in the steps `Offer` and `Over`.
    bool next() {
        if (!go(Step::Over, Step::Arrive) && !go(Step::Offer, Step::Arrive)) return false;
        heard.reset();
        return true;
    }

private:
    bool go(Step from, Step to) {
        if (now != from) return false;
        now = to;
        return true;
    }

    Step now = Step::Arrive;
    std::optional<TrickVerdict> heard;
};
