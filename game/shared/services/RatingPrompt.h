#pragma once

#include <functional>

/// Asks players to rate the app, but not often.
class RatingPrompt {
public:
    virtual ~RatingPrompt() = default;
    /// Must be called at moments that are good for asking, such as after a win. The implementation decides
    /// whether it asks for a rating now.
    virtual void ShowReviewPopup() = 0;
    /// Opens the rating popup immediately, because the player has chosen to rate the app. `onRated` receives
    /// 1 for four or five stars, and 0 for fewer.
    virtual void CreateReviewPopup(std::function<void(int)> onRated) = 0;
    /// True while the rating popup is open or about to open. No other popup should open during this time.
    virtual bool isPromptDue() const { return false; }
};
