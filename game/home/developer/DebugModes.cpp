#include "home/developer/DebugModes.h"

#include "backend/notifications/LocalNotificationManager.h"
#include "platform/Device.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Campaign.h"
#include "shared/services/DeveloperAids.h"
#include "shared/session/DeveloperSwitches.h"
#include "shell/SceneManager.h"

DebugModes::DebugModes() : Screen("DebugModes", Layer::Scene) {
    backBtn.onClick = [this] { HideDevMode(); };
    // `prev` is the first page, `next` the second, and `older` opens screens that were replaced.
    prevBtn.onClick = [this] { showPage(prev); };
    nextBtn.onClick = [this] { showPage(next); };
    olderBtn.onClick = [this] { showPage(older); };
    databasefield.text = Prefs::SetDatabaseId.get(); // shown here, but used nowhere else
    databasefield.applyBtn.onClick = [this] {
        Prefs::SetDatabaseId = databasefield.text.get();
        status = "Stored";
    };
    TestNotificationBtn.onClick = [this] { TestNotification(); };
    bool isAndroid = app().device().os == 'a';
    CrashNativeCode.show(isAndroid);
    addOlderScreens();
    showPage(prev);
    ShowDevMode();
    DevModeOnOff.isOn.onChange.connect(this, [this](bool) { DevModeOff(); }); // applies the switch
}

/// Shows the state of the developer mode, and the ids of the adverts.
void DebugModes::ShowDevMode() {
    DevModeOnOff.isOn = Prefs::DevModeOn.get();
    DevModeOff(); // applies the switch

    LevelFileName = Prefs::FileName.get(); // set by the remote configuration
    LevelFileName.show(find<Campaign>() != nullptr);
    auto* ads = find<AdUnits>();
    adIds.show(ads != nullptr);
    if (!ads) return;
    auto ids = ads->unitIds();
    BannerId = ids.banner;
    InterstitialId = ids.interstitial + "\n" + ids.exitInterstitial + "\n" + ids.computerInterstitial + "\n" +
                     ids.localInterstitial;
    RectangleId = ids.rectangle;
    RewardId = ids.reward;
    RewardId3 = ids.rewardTimeline;
}

/// Switches the developer mode on or off, despite the function's name.
void DebugModes::DevModeOff() {
    bool on = DevModeOnOff.isOn;
    Prefs::DevModeOn = on;
    developerSwitches().printFirebaseAnalytics = on;
    if (!on) next.AITestingTier(DebugSceneScript::NoTier);
}

void DebugModes::HideDevMode() { sceneManager().GoToSetting(); }

bool DebugModes::back() {
    if (next.shown() && next.OpenInternetPanel.shown()) // the second page's panel for pings
        next.OpenInternetCheckPanel(false);
    else
        HideDevMode();
    return true;
}

void DebugModes::TestNotification() {
    auto* notifications = find<LocalNotificationManager>();
    if (!notifications) return;
    notifications->TestLocalNotification();
    status = "A notification comes in a minute";
}

void DebugModes::showPage(Node& page) {
    status = "";
    for (Node* each : std::initializer_list<Node*>{&prev, &next, &older}) each->show(each == &page);
}
