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

void StoredHotWheelHours::store(const HotWheelMatchStartedResponse& response) {
    if (response.startConfigData.empty() || app().dataFolder().empty()) return;
    auto problem = writeWholeFile(hoursFile(), recordText(response.startConfigData));
    if (problem.empty()) Prefs::HotWheelFileVersion = response.hoursVersion;
}

int StoredHotWheelHours::version() { return read().empty() ? 0 : Prefs::HotWheelFileVersion; }
