#include "shared/MinVersion.h"

#include "shared/CommonUtill.h"
#include "shared/prefs/HomePrefs.h"

std::optional<MinVersion> MinVersion::missed() {
    auto least = readRecordText<MinVersion>(Prefs::MinVersion.get());
    if (!least || CommonUtill::GetVersionCode() >= least->V) return {};
    return *least;
}
