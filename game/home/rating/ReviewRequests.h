#pragma once

#include "platform/App.h"
#include "shared/services/RatingPrompt.h"
#include "shell/popups/PopupAnimation.h"

/// Remote settings that control how often the player is asked for a rating, and in which way.
struct RateConfig {
    int emojiPopupRate = 0; ///< percentage of prompts that use the game's own popup instead of the store's
    int daysGap = 0;        ///< minimum number of days between two prompts

    /// Returns the remote settings. All values are 0 if they are missing or invalid.
    static RateConfig GetRatingGo();
};

/// Decides when to ask the player for a rating, and handles the answer.
class ReviewRequests : public Object, public RatingPrompt {
public:
    ReviewRequests() { provide<RatingPrompt>(*this); }

    void ShowReviewPopup() override;
    void CreateReviewPopup(std::function<void(int)> onRated) override;
    bool isPromptDue() const override { return isPending("Prompt") || openPopup; }

private:
    void schedulePrompt(Ref<Object> scene);
    void CheckWhichOneToShowEmojiOrGoogleRatePopup();

    Ref<PopupAnimation> openPopup; ///< the rating popup while it is open
};
