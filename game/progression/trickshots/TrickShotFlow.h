#pragma once

#include <optional>
#include <string>

/// What has become of a shot.
struct TrickVerdict {
    enum How {
        Hit,
        Missed,
        Refused, ///< it wasn't there to be played: another device has
        Later,   ///< the server can't be reached. It counts when it can
    } how = Later;
    // Of a hit: which circle, as `TrickLayout` numbers them, and what it has paid.
    int circle = -1;
    std::string type = {};
    int amount = 0;
};

/// The way of one trick shot, from its board to its prize. It is told what happens, in whatever order, and
/// says whether that counts; whoever leads the shot shows the step that it has come to.
class TrickShotFlow {
public:
    enum class Step {
        Arrive, ///< the board is laid out
        Offer,  ///< the player looks at it, and at what it pays
        Aim,    ///< he may shoot
        Roll,   ///< until all rests
        Judge,  ///< the server hasn't answered by then
        Tell,   ///< it is called out how it went
        Prize,  ///< he takes it
        Taken,  ///< he sees which circle it was, until he goes on
        Over,
    };
    Step step() const { return now; }
    /// From `Tell` on, and while it `isUntold`.
    const TrickVerdict& verdict() const { return *heard; }

    /// The board lies there. Who plays on needs no offer.
    bool arrived(bool playsOn) { return go(Step::Arrive, playsOn ? Step::Aim : Step::Offer); }
    bool play() { return go(Step::Offer, Step::Aim); }
    bool shoot() { return go(Step::Aim, Step::Roll); }
    bool rested() { return go(Step::Roll, heard ? Step::Tell : Step::Judge); }
    /// The first answer holds.
    bool hear(const TrickVerdict& verdict) {
        if (heard || (now != Step::Roll && now != Step::Judge)) return false;
        heard = verdict;
        go(Step::Judge, Step::Tell);
        return true;
    }
    /// The answer is there, and the board still moves.
    bool isUntold() const { return now == Step::Roll && heard; }
    bool told() {
        return go(Step::Tell, heard && heard->how == TrickVerdict::Hit ? Step::Prize : Step::Over);
    }
    bool collect() { return go(Step::Prize, Step::Taken); }
    bool goOn() { return go(Step::Taken, Step::Over); }
    /// Another one comes, also in place of one on offer.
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
