#include "backend/hub/AccountMapping.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/LaunchRows.h"
#include "backend/hub/Linking.h"
#include "backend/hub/LoginManager.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/PurchaseCredits.h"
#include "backend/hub/ServerEvents.h"
#include "backend/hub/ServerTimeSyncer.h"
#include "backend/hub/SocialGems.h"
#include "backend/hub/StatsSync.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/PrefsTables.h"
#include "shell/popups/PopupManager.h"

namespace {

/// Tells the player if the stored game is damaged or can't be written.
class DamagePopup : public Object, public StorageNotice {
public:
    DamagePopup() { provide<StorageNotice>(*this); }
    void reportDamage(bool hadCopy) override {
        if (auto* popups = find<PopupManager>())
            popups->ShowOneBtnPopup("saved_game_damaged", hadCopy ? "saved_game_restored" : "saved_game_lost",
                                    "ok");
    }
    void reportUnwritable(const std::string& path) override {
        closedPath = path;
        bool isUnwritable = remindIfUnwritable(); // shows the popup if needed
        if (!isUnwritable && popup) popup->ClosePopup();
    }
    bool remindIfUnwritable() override {
        auto* popups = find<PopupManager>();
        bool isUnwritable = !closedPath.empty();
        if (popups && !popup && isUnwritable)
            popup = &popups->ShowOneBtnPopup("oops", "saved_game_closed", "ok", {}, {{"X", closedPath}});
        return isUnwritable;
    }

private:
    std::string closedPath;
    Ref<PopupUi> popup;
};

void followStats() {
    statsSync().checkIfStatsLoaded();
    statsSync().AddStatsListener();
    statsSync().AddPassListener();
    statsSync().AddProfileListener();
}

void syncDeviceId(bool) {
    if (Prefs::IsAndroidIdSynced || !hub().isUserGuestLoggedIn()) return;
    LoginManager::SyncAndroidId({&hub(), [](bool done) { Prefs::IsAndroidIdSynced = done; }});
}

} // namespace

void installHub(App& app) {
    prefsTables().add(Prefs::hubRows);
    app.make<FirebaseHelper>();
    app.make<AccountSession>();
    app.make<Linking>();
    app.make<StatsSync>();
    app.make<OwnPresence>();
    app.make<SocialGems>();
    app.make<PurchaseCredits>();
    app.make<ServerEvents>();
    app.make<CloudFunctions>();
    app.make<ServerTimeSyncerOnHome>();
    app.make<DamagePopup>();

    // The following steps run after a sign-in, or when the app starts with a player who is already signed in.
    // The values of `AfterSignIn` determine their order.

    // A player who signs in with a provider stops playing as a guest.
    afterSignIn().add(AfterSignIn::LaunchLog, [](auto& provider) {
        if (provider != AuthUser::Guest) launchRows().SendAppLaunchBigQueryData("guest_logout");
    });
    afterSignIn().add(AfterSignIn::Stats, [](auto&) { followStats(); });
    afterSignIn().add(AfterSignIn::Presence, [](auto&) { ownPresence().MarkePresence(); });
    afterSignIn().add(AfterSignIn::LinkSocialId, [](auto&) { updateMapping(); });
    afterSignIn().add(AfterSignIn::FreeSlots, [](auto&) { CloudFunctions::UpdateFreeSocialFdCount(); });
    afterSignIn().add(AfterSignIn::Analytics,
                      [](auto& provider) { launchRows().SendLoginAnalyticsAndBigQuery(provider); });

    // The argument tells whether the daily bonus is already loaded. These steps don't need it.
    afterSignedInStart().add(AfterSignIn::Stats, [](bool) { followStats(); });
    afterSignedInStart().add(AfterSignIn::Presence, [](bool) { ownPresence().MarkePresence(); });
    afterSignedInStart().add(AfterSignIn::LinkSocialId, [](bool) { updateMapping(); });
    afterSignedInStart().add(AfterSignIn::DeviceId, syncDeviceId);
    afterSignedInStart().add(AfterSignIn::FreeSlots, [](bool) { CloudFunctions::UpdateFreeSocialFdCount(); });

    steps<DataDeletion>().add(DataDeletion::Account, Prefs::deleteOldUserData);
}
