#include "shell/home/WaysToPlay.h"

#include "shared/services/Analytics.h"

void FireAnalytics(const char* item) {
    logEvent("select_content", {{"content_type", "home"}, {"item_id", item}});
}
