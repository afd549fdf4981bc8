#include "app/ScreenRows.h"
#include "backend/notifications/NotificationToast.h"

namespace {

const ScreenRows notificationsScreens{
    {"NotificationToast",
     [] {
         auto& toast = app().scenes().root()->make<NotificationToast>("", "-");
         toast.title.term("whoWin");
         toast.text.term("leagueWinnerAnticipation");
         toast.cancelAll();
     }},
};

} // namespace
