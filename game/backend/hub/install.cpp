#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/LoginManager.h"
#include "backend/hub/ServerTimeSyncer.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/prefs/RewardPrefs.h"
#include "shell/popups/PopupManager.h"

namespace {

class DamagePopup : public Object, public DamageNotice {
public:
    DamagePopup() { provide<DamageNotice>(*this); }
    void tell(bool hadCopy) override {
        if (auto* popups = find<PopupManager>())
            popups->ShowOneBtnPopup("saved_game_damaged", hadCopy ? "saved_game_restored" : "saved_game_lost",
                                    "ok");
    }
};

void followStats() {
    hub().checkIfStatsLoaded();
    hub().AddStatsListener();
    hub().AddPassListener();
}

void syncDeviceId(bool) {
    if (Prefs::IsAndroidIdSynced || !hub().isUserGuestLoggedIn()) return;
    LoginManager::SyncAndroidId(hub(), {&hub(), [](bool done) { Prefs::IsAndroidIdSynced = done; }});
}

void forgetAccount() {
    Prefs::deleteOldUserData();
    for (const PrefRow* row : std::initializer_list<const PrefRow*>{
             &Prefs::FcmToken, &Prefs::MapUser, &Prefs::AppleMapUser, &Prefs::Recieved_FB_Gem,
             &Prefs::StatsLoadedFor, &Prefs::IsSoloUnsent, &Prefs::IsCampaignUnsent})
        row->remove();
}

} // namespace

void installHub(App& app) {
    prefsTables().add(Prefs::hubRows);
    app.make<FirebaseHelper>();
    app.make<CloudFunctions>();
    app.make<ServerTimeSyncerOnHome>();
    app.make<DamagePopup>();

    afterSignIn().add(AfterSignIn::LaunchRow, [](auto& provider) {
        if (provider != AuthUser::Guest) hub().SendAppLaunchBigQueryData("guest_logout");
    });
    afterSignIn().add(AfterSignIn::Stats, [](auto&) { followStats(); });
    afterSignIn().add(AfterSignIn::Presence, [](auto&) { hub().MarkePresence(); });
    afterSignIn().add(AfterSignIn::Mapping, [](auto&) { hub().updateMapping(); });
    afterSignIn().add(AfterSignIn::FreeSlots, [](auto&) { hub().UpdateFreeSocialFdCount(); });
    afterSignIn().add(AfterSignIn::Analytics,
                      [](auto& provider) { hub().SendLoginAnalyticsAndBigQuery(provider); });

    afterReturn().add(AfterReturn::Stats, [](bool) { followStats(); });
    afterReturn().add(AfterReturn::Presence, [](bool) { hub().MarkePresence(); });
    afterReturn().add(AfterReturn::Mapping, [](bool) { hub().updateMapping(); });
    afterReturn().add(AfterReturn::DeviceId, syncDeviceId);
    afterReturn().add(AfterReturn::FreeSlots, [](bool) { hub().UpdateFreeSocialFdCount(); });

    steps<Forgetting>().add(Forgetting::Account, forgetAccount);
}
