#include "home/settings/SettingUi.h"

#include "home/feedback/Feedback.h"
#include "home/settings/AccountView.h"
#include "home/settings/LanguageManager.h"
#include "platform/Device.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/VoicePrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Sound.h"
#include "shared/services/VoiceController.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

namespace {

constexpr int64_t SampleAmount = 12500;

/// Connects a switch with a preference. `apply`, if given, passes each change to the sound system
/// immediately.
void bind(Toggle& toggle, const Pref<bool>& setting, void (Sound::*apply)(bool) = nullptr) {
    toggle.isOn = setting.get();
    toggle.isOn.onChange.connect(&toggle, [&setting, apply](bool on) {
        if (auto* sound = find<Sound>(); sound && apply) (sound->*apply)(on);
        setting = on;
    });
}

void openLink(const char* address) {
    if (auto* device = find<DeviceActions>()) device->openLink(address);
}

} // namespace

SettingUi::SettingUi() : Screen("SettingUi", Layer::Scene) {
    backBtn.onClick = [this] { back(); };
    AccountBtn.onClick = [this] { OpenAccountSetting(); };
    LanguageBtn.onClick = [this] { OpenLanguageSetting(); };
    languageChanged();

    // `bind` connects a switch with its stored setting, and with the function that applies a change at once.
    bind(musicButton, Prefs::IsMusicOn, &Sound::EnableMusic);
    bind(sfxButton, Prefs::IsSfxOn, &Sound::EnableSound);
    bind(ChatButton, Prefs::IsChatOn);
    bind(VoiceButton, VoicePrefs::IsVoiceChatActiveFromBetOrSetting);
    VoiceButton.show(VoiceController::getVoiceStatus() != VoiceController::NoVoice);
    bind(HDAnimationButton, Prefs::IsHighPerformanceOn);

    // The player chooses how amounts are written, with all digits or abbreviated. Both buttons show an
    // example.
    InNumberText = Formatter::FullNumber(SampleAmount);
    InMillianText = Formatter::DefaultFormatNumber(SampleAmount);
    inNumber = Prefs::IsCoinsNumeralValueOn.get();
    InNumberBtn.onClick = [this] { showCoinInNumber(true); };
    InMillianBtn.onClick = [this] { showCoinInNumber(false); };

    writeToUsBtn.show(find<Feedback>() != nullptr);
    writeToUsBtn.onClick = [] {
        if (auto* feedback = find<Feedback>()) feedback->ShowIssueDialogDropDown(Feedback::Subject);
    };
    privacyBtn.onClick = [] { openLink(Constants::PRIVACY_POLICY_URL); };
    termsBtn.onClick = [] { openLink(Constants::TERMS_AND_CONDITIONS_URL); };

    versionText.term("CARROM ZELLVAR X.X", {{"Version", app().device().version}});
}

void SettingUi::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Setting Scene");
}

void SettingUi::languageChanged() {
    LanguageLabel = CommonUtill::getLanguageName(app().singleton<Texts>().languageName());
}

void SettingUi::OpenLanguageSetting() {
    if (!LanguageSetting) LanguageSetting = &parent()->make<LanguageManager>();
}

void SettingUi::OpenAccountSetting() {
    if (!accountView) accountView = &parent()->make<AccountView>();
}

void SettingUi::showCoinInNumber(bool on) {
    Prefs::IsCoinsNumeralValueOn = on;
    inNumber = on;
}

bool SettingUi::back() {
    userPrefs().TabNumber = TabNumber::Home;
    if (!sceneManager().isLeaving()) sceneManager().GoToMainMenu();
    return true;
}
