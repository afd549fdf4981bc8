/*
 * Compares the app's version code with a stored record; without a readable record, no update is
 * needed.
 */
#include "shared/MinVersion.h"

#include "shared/CommonUtill.h"
#include "shared/prefs/HomePrefs.h"

std::optional<MinVersion> MinVersion::neededUpdate() {
    auto oldest = readRecordText<MinVersion>(Prefs::MinVersion.get());
    if (!oldest || CommonUtill::GetVersionCode() >= oldest->versionCode) return {};
    return *oldest;
}
