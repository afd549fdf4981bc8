#include "Game.h"
#include "ReplaceService.h"
#include "app/ScreenRows.h"
#include "drive/PairedCalls.h"
#include "home/feedback/Feedback.h"
#include "home/settings/AccountView.h"
#include "home/settings/SettingUi.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/VoicePrefs.h"
#include "shell/developer/DeveloperAccess.h"
#include "shell/popups/PopupManager.h"

namespace {

/// A feedback form that never opens. Without any form, its button would be hidden.
struct EmptyFeedback : Object, Feedback {
    EmptyFeedback() { replaceService<Feedback>(*this); }
    void ShowIssueDialogDropDown(const std::string&, bool) override {}
};

SettingUi& openSettings() {
    installServer(app(), "server/data");
    app().make<EmptyFeedback>();
    app().make<PairedCalls>(std::make_shared<PairedCalls::CallMap>());
    VoicePrefs::IsVoiceActive = true;
    Prefs::PlayerInfo = R"({"a":"4","n":"Woozywoman","p":"0"})";
    app().scenes().load("Setting");
    for (int i = 0; i < 15; ++i) app().tick(0.1, 0);
    return dynamic_cast<SettingUi&>(*app().screens().front());
}

const ScreenRows settingsScreens{
    {"SettingUi", [] { openSettings().ChatButton.press(); }},
    {"SettingUi/Developer",
     [] {
         developerAccess().code = "123456";
         openSettings().DebugInputField.show();
     }},
    {"LanguageManager", [] { openSettings().OpenLanguageSetting(); }},
    {"AccountView", [] { openSettings().OpenAccountSetting(); }},
    {"AccountView/Linked",
     [] {
         openSettings().OpenAccountSetting();
         auto& view = dynamic_cast<AccountView&>(*app().screens().back());
         view.benefit.hide();
         view.AppleLogin.show();
         view.FacebookLogin.isLinked = true;
         view.AppleLogin.isLinked = true;
         view.FacebookLogin.label.term("signout");
         view.AppleLogin.label.term("Unlink");
     }},
    {"PopupUi/Unlink",
     [] { find<PopupManager>()->ShowTwoBtnPopup("Unlink", "unlink_confirmation", "No", "YES", {}); }},
};

} // namespace
