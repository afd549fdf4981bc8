#pragma once

/// Asks players for a rating of the game, but not often.
class RatingPrompt {
public:
    virtual ~RatingPrompt() = default;
    /// Must be called at a good moment to ask for a rating. The implementation decides whether to ask now.
    virtual void ShowReviewPopup() = 0;
    /// Opens the rating popup, because the player wants to rate the game.
    virtual void CreateReviewPopup() = 0;
    /// True while the rating popup is open or about to open. No other popup should open during this time.
    virtual bool isPromptDue() const { return false; }
};
