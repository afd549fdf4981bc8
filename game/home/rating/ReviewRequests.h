#pragma once

#include "platform/App.h"
#include "shared/services/RatingPrompt.h"
#include "shell/popups/PopupAnimation.h"

/// How often the player is asked for a rating, and how: a remote setting.
struct RateConfig {
    int emojiPopupRate = 0; ///< percent: the game's own stars in place of the store's sheet
    int daysGap = 0;        ///< between two prompts, at least

    /// All 0 where the setting can't be read.
    static RateConfig GetRatingGo();
};

/// Decides whether a good moment is used to ask for a rating, and follows the answer up. A prompt counts
/// only when it has been shown.
class ReviewRequests : public Object, public RatingPrompt {
public:
    ReviewRequests() { provide<RatingPrompt>(*this); }

    void ShowReviewPopup() override;
    void CreateReviewPopup() override;
    bool isPromptDue() const override { return isPending("Prompt") || stars; }

private:
    void promptSoon(Ref<Object> scene);
    void CheckWhichOneToShowEmojiOrGoogleRatePopup();

    Ref<PopupAnimation> stars; ///< they are being shown
};
