/*
 * Registers the table with the stored rating date, and creates `ReviewRequests`, which provides
 * `RatingPrompt`.
 */
#include "home/rating/RatingPrefs.h"
#include "home/rating/ReviewRequests.h"
#include "shared/prefs/PrefsTables.h"

void installRating(App& app) {
    app.singleton<PrefsTables>().add(Prefs::ratingRows);
    app.make<ReviewRequests>();
}
