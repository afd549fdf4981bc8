#include "app/ScreenRows.h"
#include "matchui/livecall/OfflineToOnlineNotification.h"
#include "matchui/livecall/OfflineToOnlineNotificationManager.h"

namespace {

const ScreenRows liveCallScreens{
    {"OfflineToOnlineNotification",
     [] {
         OfflineToOnlinePojo data{.Time = 1000};
         app().scenes().root()->make<OfflineToOnlineNotification>(data);
     }},
};

} // namespace
