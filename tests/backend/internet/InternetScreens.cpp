#include "app/ScreenRows.h"
#include "backend/hub/Addresses.h"
#include "backend/internet/BadgeHolder.h"
#include "backend/internet/NoInternetUI.h"
#include "shared/services/Campaign.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"

namespace {

void openBadge(int milliseconds) {
    addresses().pingHost = "far.example";
    app().make<FarHost>(milliseconds);
    app().scenes().root()->make<BadgeHolder>();
}

const ScreenRows internetScreens{
    {"NoInternetUI", [] { app().scenes().root()->make<NoInternetUI>(); }},
    {"NoInternetUI/levels",
     [] {
         tutorials().SetTutorial(false);
         app().scenes().root()->make<NoInternetUI>();
     }},
    {"NoInternetUI/practice",
     [] {
         removeService<Campaign>();
         tutorials().SetTutorial(false);
         app().scenes().root()->make<NoInternetUI>();
     }},
    {"BadgeHolder/wow", [] { openBadge(20); }},
    {"BadgeHolder/ok", [] { openBadge(70); }},
    {"BadgeHolder/bad", [] { openBadge(300); }},
    {"BadgeHolder/none",
     [] {
         openBadge(20);
         userPrefs().DbOnline = false;
         Check_Internet_Connection::NoInternet();
     }},
};

} // namespace
