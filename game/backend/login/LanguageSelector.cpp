#include "backend/login/LanguageSelector.h"

#include "platform/App.h"
#include "shared/prefs/AccountPrefs.h"

LanguageSelector::LanguageSelector(Node& login) : Group(login, "LanguageSelector") { setDeviceLanguage(); }

std::array<std::string, 3> LanguageSelector::offeredLanguages(const std::string& deviceLanguage) {
    auto nameOrEnglish = [&](const char* name) { return deviceLanguage == name ? "English" : name; };
    return {deviceLanguage, nameOrEnglish("Arabic"), nameOrEnglish("Hindi")};
}

/// Fills the buttons with the offered languages, and selects the first one, which is the device's language.
void LanguageSelector::setDeviceLanguage() {
    auto names = offeredLanguages(app().singleton<Texts>().languageName());
    for (size_t i = 0; auto* choice : choices()) {
        auto* language = Texts::find(names[i++]);
        choice->label = language->ownName;
        choice->onClick = [=, this] { SelectLanguage(*choice, language->code); };
    }
    En_Button.isChosen = true; // the first button, whatever its language is
}

void LanguageSelector::SelectLanguage(const Choice& pressed, const std::string& code) {
    for (auto* choice : choices()) choice->isChosen = choice == &pressed;
    if (auto& texts = app().singleton<Texts>(); !texts.setLanguage(code)) texts.setLanguage("en");
    Prefs::FirstInstall = 0;
    onLanguageSelected();
}
