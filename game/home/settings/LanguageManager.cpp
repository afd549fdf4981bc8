#include "home/settings/LanguageManager.h"

LanguageManager::LanguageManager() : PopupAnimation("LanguageManager") {
    for (auto* language : app().singleton<Texts>().languages()) LanguageHolder.add(*language);
    closeBtn.onClick = [this] { ClosePopup(); };
}

LanguageManager::LanguageItem::LanguageItem(const Texts::Language& offered) : language(offered.name) {
    label = offered.ownName;
    pickBtn.onClick = [this] { SetLanguage(language); };
    languageChanged();
}

void LanguageManager::LanguageItem::languageChanged() {
    isCurrent = language == app().singleton<Texts>().languageName();
}

void LanguageManager::SetLanguage(const std::string& LanguageName) {
    auto& texts = ::app().singleton<Texts>();
    if (auto* language = Texts::find(LanguageName); language && LanguageName != texts.languageName())
        texts.setLanguage(language->code);
}
