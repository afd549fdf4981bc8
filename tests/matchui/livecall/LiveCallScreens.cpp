/*
 * Shows the invitation card directly with sample data, so no shots have to be played first.
 */
#include "app/ScreenRows.h"
#include "matchui/livecall/OfflineToOnlineNotification.h"
#include "matchui/livecall/OfflineToOnlineNotificationManager.h"

namespace {

const ScreenRows liveCallScreens{
    {"OfflineToOnlineNotification",
     [] {
         // A large time keeps the card from soon closing by itself.
         OfflineToOnlinePojo data{.Time = 1000};
         auto& card = app().scenes().root()->make<OfflineToOnlineNotification>(data);
         card.fee.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", "999.99K"}});
         card.fee.show();
     }},
};

} // namespace
