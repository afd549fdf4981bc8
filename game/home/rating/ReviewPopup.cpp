#include "home/rating/ReviewPopup.h"

#include "shared/prefs/HomePrefs.h"

namespace {

/// It comes unasked, over buttons that a finger may be on its way to.
constexpr double ReadingTime = 0.8;
/// In which the player may still change his mind.
constexpr double SecondThoughts = 1;

} // namespace

ReviewPopup::ReviewPopup(Reply<int> callback)
    : PopupAnimation("ReviewPopup", ReadingTime), callback(std::move(callback)) {
    modal = false; // nobody has to answer before he goes on
    for (int index = 0; index < 5; ++index)
        stars.add().pickBtn.onClick = [this, index] { onClickStar(index); };
    CloseBtn.onClick = [this] { ClosePopup(); };
}

void ReviewPopup::onClickStar(int index) {
    selectedRating = index + 1;
    bool isPositive = selectedRating > 3;
    SelectedFeedbackText.term(isPositive ? "positive_feedback_msg" : "negative_feedback_msg");
    if (!isPositive) Prefs::HasSelectedNegativeRating = true;
    cancel("selectStar");
    later("selectStar", SecondThoughts, [=, this] { HideAnim([=, this] { callback(isPositive); }); });
}
