#include "home/rating/ReviewRequests.h"

#include "home/feedback/Feedback.h"
#include "home/rating/RatingPrefs.h"
#include "home/rating/ReviewPopup.h"
#include "home/rating/StoreReview.h"
#include "platform/Record.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/services/Backend.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "shell/toasts/ToastManager.h"

namespace {

struct Rating_go_Value {
    int emoji = 0, daysgap = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"emoji", &Me::emoji}, {"daysgap", &Me::daysgap}};
};

/// Returns whether the player may be asked for a rating today.
bool CheckShouldShowReviewDialog() {
    if (Prefs::HasSelectedNegativeRating) return false;
    auto today = CommonUtill::getCurrentDate();
    // Without an earlier date, the days are counted from today.
    if (Prefs::LastRatingTimeStamp.get().empty()) Prefs::LastRatingTimeStamp = today;
    bool wasAskedBefore = Prefs::Reviewed;
    if (!wasAskedBefore) return true;
    int daysSince = CommonUtill::getDayOfYearDifference(Prefs::LastRatingTimeStamp.get(), today);
    return daysSince >= RateConfig::GetRatingGo().daysGap; // a setting from the server
}

void recordPrompt() {
    Prefs::Reviewed = true;
    Prefs::LastRatingTimeStamp = CommonUtill::getCurrentDate();
}

/// Returns whether the player is leaving the scene, or has to answer a popup or watch an advert.
bool isPlayerBusy() {
    return sceneManager().isLeaving() || std::ranges::any_of(app().screens(), [](Screen* screen) {
               return screen->layer != Layer::Scene && screen->modal && screen->isAwake();
           });
}

bool isToastVisible() {
    return std::ranges::any_of(app().screens(), [](Screen* screen) { return dynamic_cast<Toast*>(screen); });
}

void handleRating(int isPositive) {
    if (isPositive == 1) return CommonUtill::goToStore();
    constexpr bool IsAboutMatch = true;
    if (auto* feedback = find<Feedback>()) feedback->ShowIssueDialogDropDown(Feedback::Subject, IsAboutMatch);
}

} // namespace

RateConfig RateConfig::GetRatingGo() {
    auto value = readRecordText<Rating_go_Value>(Prefs::Rating_go.get()).value_or(Rating_go_Value{});
    return {.emojiPopupRate = value.emoji, .daysGap = value.daysgap};
}

void ReviewRequests::ShowReviewPopup() {
    if (isPromptDue() || !hasInternet() || !CheckShouldShowReviewDialog()) return;
    schedulePrompt(app().scenes().root());
}

/// Asks for a rating after a second, or later if a toast is visible. Doesn't ask if the player has left
/// `scene`, because they may be in a match.
void ReviewRequests::schedulePrompt(Ref<Object> scene) {
    later("Prompt", 1, [this, scene] {
        if (!scene || isPlayerBusy()) return;
        if (isToastVisible())
            schedulePrompt(scene);
        else
            CheckWhichOneToShowEmojiOrGoogleRatePopup();
    });
}

/// Asks for a rating, either with the game's own popup or with the store's.
void ReviewRequests::CheckWhichOneToShowEmojiOrGoogleRatePopup() {
    auto* store = find<StoreReview>();
    bool usesOwnPopup = !store || app().random().range(0, 101) < RateConfig::GetRatingGo().emojiPopupRate;
    if (usesOwnPopup) return CreateReviewPopup(handleRating);
    store->RequestReview({this, [](bool launched) {
                              if (launched) recordPrompt();
                          }});
}

void ReviewRequests::CreateReviewPopup(std::function<void(int)> onRated) {
    auto open = [onRated](Object& scene) { return &scene.make<ReviewPopup>(Reply<int>(&scene, onRated)); };
    auto* popup = homePopupQueue().ShowOverlayPopup({HomePopupType::ReviewPopup, open});
    if (!popup) return;
    openPopup = popup;
    recordPrompt();
}
