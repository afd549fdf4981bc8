#include "home/rating/ReviewPopup.h"

#include "shared/prefs/HomePrefs.h"

namespace {

/// Seconds in which touches are ignored after the popup has opened. It opens by itself, so the player might
/// just be about to tap something else.
constexpr double ReadingTime = 0.8;
/// Seconds in which the player can still choose another star.
constexpr double CorrectionSeconds = 1;

} // namespace

ReviewPopup::ReviewPopup(Reply<int> callback)
    : PopupAnimation("ReviewPopup", ReadingTime), callback(std::move(callback)) {
    modal = false; // the player may ignore the popup
    constexpr int StarCount = 5;
    for (int index = 0; index < StarCount; ++index)
        stars.add().pickBtn.onClick = [this, index] { onClickStar(index); };
    CloseBtn.onClick = [this] { ClosePopup(); };
}

void ReviewPopup::onClickStar(int index) {
    selectedRating = index + 1;
    bool isPositive = selectedRating > 3; // four or five stars
    SelectedFeedbackText.term(isPositive ? "positive_feedback_msg" : "negative_feedback_msg");
    if (!isPositive) Prefs::HasSelectedNegativeRating = true;
    cancel("selectStar");
    later("selectStar", CorrectionSeconds, [=, this] { HideAnim([=, this] { callback(isPositive); }); });
}
