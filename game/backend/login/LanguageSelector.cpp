#include "backend/login/LanguageSelector.h"

#include "platform/App.h"
#include "shared/prefs/AccountPrefs.h"

LanguageSelector::LanguageSelector(Node& login) : Group(login, "LanguageSelector") { setDeviceLanguage(); }

std::array<std::string, 3> LanguageSelector::offered(const std::string& device) {
    auto unlessFirst = [&](const char* name) { return device == name ? "English" : name; };
    return {device, unlessFirst("Arabic"), unlessFirst("Hindi")};
}

void LanguageSelector::setDeviceLanguage() {
    auto names = offered(app().the<Texts>().name());
    for (size_t i = 0; auto* choice : choices()) {
        auto* language = Texts::find(names[i++]);
        choice->label = language->ownName;
        choice->onClick = [=, this] { SelectLanguage(*choice, language->code); };
    }
    En_Button.isChosen = true;
}

void LanguageSelector::SelectLanguage(const Choice& pressed, const std::string& code) {
    for (auto* choice : choices()) choice->isChosen = choice == &pressed;
    if (auto& texts = app().the<Texts>(); !texts.use(code)) texts.use("en");
    Prefs::FirstInstall = 0;
    onLanguageSelected();
}
