#pragma once

#include "platform/Controls.h"
#include "rooms/result/OnlineOutcome.h"

/// What the player at this device has, and what the match adds to it.
///
/// Coins and level are those of the account, less what hasn't arrived yet. So they go from the true old
/// values to the true new ones, however late the account's record comes, and whatever is spent meanwhile.
class PlayerGains : public Node {
public:
    PlayerGains(Node& result, const OnlineOutcome& outcome);

    Text coins{*this, "coins"}, gems{*this, "gems"};
    Prop<int> level{*this, "level"};
    /// On the way to the next level: in numbers, and the part that the bar shows, 0 to 1.
    Text xp{*this, "xp"};
    Prop<double> xpProgress{*this, "xpProgress"};

    /// What the win brings is on its way.
    Prop<bool> coinsFly{*this, "coinsFly", false}, experienceFlies{*this, "experienceFlies", false};
    /// The coins fly here, and are counted.
    void collect() { run("collect", Collect()); }
    /// The experience is there, as soon as it is known. The bar takes its time to follow.
    void grow();
    /// All of it is here at once, as far as it is known.
    void finish();

private:
    Routine Collect();
    Routine Grow();
    std::optional<Standing> reached() const;
    void setStatsInfo();

    const OnlineOutcome& outcome;
    /// The part of the coins that has arrived, 0 to 1.
    double received = 0;
    bool hasGrown = false;
    int missingXp = 0; ///< in the bar
};
