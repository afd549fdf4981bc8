#pragma once

#include "platform/Controls.h"
#include "rooms/result/OnlineOutcome.h"

/// Shows the local player's coins, gems and level, and animates what the match adds to them.
///
/// Each displayed value is the account's current value, minus the part that is still to be animated. So the
/// final values are correct, even if the player buys something during the animation.
class PlayerGains : public Node {
public:
    PlayerGains(Node& result, const OnlineOutcome& outcome);

    Text coins{*this, "coins"}, gems{*this, "gems"};
    Prop<int> level{*this, "level"};
    /// The progress to the next level, as a text and as the filled part of the bar, 0 to 1.
    Text xp{*this, "xp"};
    Prop<double> xpProgress{*this, "xpProgress"};

    /// True while the won coins fly to the player's balance, or the experience to the level badge.
    Prop<bool> coinsFly{*this, "coinsFly", false}, experienceFlies{*this, "experienceFlies", false};
    /// Starts the animation in which the won coins fly to the player's balance and are counted.
    void collectCoins() { run("collect", Collect()); }
    /// Adds the experience as soon as it is known, and fills the bar step by step.
    void addExperience();
    /// Ends all animations and shows the final values.
    void finish();

private:
    Routine Collect();
    Routine fillXpBar();
    Progress newProgress() const;
    void setStatsInfo();

    const OnlineOutcome& outcome;
    /// The part of the won coins that is already counted, 0 to 1.
    double countedCoinShare = 0;
    bool isExperienceAdded = false;
    int xpToFill = 0; ///< experience that the bar doesn't show yet. The text shows it at once.
};
