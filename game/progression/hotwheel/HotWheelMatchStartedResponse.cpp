#include "progression/hotwheel/HotWheelMatchStartedResponse.h"

#include "platform/App.h"
#include "platform/WholeFile.h"
#include "shared/prefs/HotWheelPrefs.h"

#include <fstream>
#include <sstream>

namespace {

std::string hoursFile() { return app().dataFolder() + StoredHotWheelHours::HotWheelFileVersionName; }

} // namespace

HotWheelHours StoredHotWheelHours::read() {
    if (app().dataFolder().empty()) return {};
    std::ostringstream text;
    text << std::ifstream(hoursFile(), std::ios::binary).rdbuf();
    return readRecordText<HotWheelHours>(text.view()).value_or(HotWheelHours{});
}

void StoredHotWheelHours::keep(const HotWheelMatchStartedResponse& told) {
    if (told.startConfigData.empty() || app().dataFolder().empty()) return;
    if (writeWholeFile(hoursFile(), recordText(told.startConfigData)).empty())
        Prefs::HotWheelFileVersion = told.fv;
}

int StoredHotWheelHours::version() { return read().empty() ? 0 : Prefs::HotWheelFileVersion; }
