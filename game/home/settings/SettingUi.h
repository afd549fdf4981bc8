#pragma once

#include "home/settings/AccountPlate.h"
#include "platform/Screen.h"
#include "shell/developer/DeveloperDoor.h"

class AccountView;
class LanguageManager;

/// The settings scene. It has the player's switches, and buttons for the language, the account and feedback.
class SettingUi : public Screen {
public:
    SettingUi();

    Text title{*this, "title", "settings_title"};
    Button backBtn{*this, "backBtn"};

    AccountPlate player{*this};
    Button AccountBtn{*this, "AccountBtn"};

    Text MusicText{*this, "MusicText", "settings_music"}, SoundText{*this, "SoundText", "settings_sound"};
    Text chatText{*this, "chatText", "settings_chat"};
    Text VoiceText{*this, "VoiceText", "settings_voice"};
    Text HDAnimationText{*this, "HDAnimationText", "settings_smooth_animation"};
    Toggle musicButton{*this, "musicButton"}, sfxButton{*this, "sfxButton"}, ChatButton{*this, "ChatButton"},
        VoiceButton{*this, "VoiceButton"}, HDAnimationButton{*this, "HDAnimationButton"};

    /// Lets the player choose how amounts of coins are shown, for example as "12,500" or "12.5K".
    Text ShowCoinText{*this, "ShowCoinText", "account_coins"};
    Text InNumberText{*this, "InNumberText"}, InMillianText{*this, "InMillianText"};
    Button InNumberBtn{*this, "InNumberBtn"}, InMillianBtn{*this, "InMillianBtn"};
    Prop<bool> inNumber{*this, "inNumber"};

    Text LanguageText{*this, "LanguageText", "settings_language"}, LanguageLabel{*this, "LanguageLabel"};
    Button LanguageBtn{*this, "LanguageBtn"};

    Text writeToUsText{*this, "writeToUsText", "mail_us"};
    Text privacyText{*this, "privacyText", "settings_privacy"},
        termsText{*this, "termsText", "settings_terms"};
    Button writeToUsBtn{*this, "writeToUsBtn"}, privacyBtn{*this, "privacyBtn"}, termsBtn{*this, "termsBtn"};

    Text versionText{*this, "versionText"};
    /// An invisible button over the version number. It opens the developer's scene, see `DeveloperDoor`.
    Button Crashbtn{*this, "Crashbtn"};
    Input DebugInputField{*this, "DebugInputField"};

    void OpenLanguageSetting();
    void OpenAccountSetting();

    bool back() override;

private:
    void started() override;
    void languageChanged() override;
    void showCoinInNumber(bool on);

    Ref<LanguageManager> LanguageSetting;
    Ref<AccountView> accountView;
    DeveloperDoor door{Crashbtn, DebugInputField};
};
