#pragma once

/// The rewards page of the home screen.
class RewardPage {
public:
    virtual ~RewardPage() = default;
    /// Switches the home screen to the rewards page, and opens the reward panel if there is a reward to
    /// claim.
    virtual void ShowRewardPanel() = 0;
};
