#pragma once

/// The rewards' page of the home screen.
class RewardPage {
public:
    virtual ~RewardPage() = default;
    /// Turns to it, and opens its panel if there is something to claim.
    virtual void ShowRewardPanel() = 0;
};
