#pragma once

/// Asks players what they think of the game, seldom enough.
class RatingPrompt {
public:
    virtual ~RatingPrompt() = default;
    /// A good moment to ask; whether it does is its own affair.
    virtual void ShowReviewPopup() = 0;
    /// The player wants to say it.
    virtual void CreateReviewPopup() = 0;
    /// It asks, or may be about to: a popup that came now would take its moment.
    virtual bool isPromptDue() const { return false; }
};
