#pragma once

#include "shell/popups/PopupAnimation.h"

/// Lists all languages of the app, each in its own script. A press changes the language immediately. The list
/// stays open, so that a player who has chosen a wrong language can easily correct that.
class LanguageManager : public PopupAnimation {
public:
    LanguageManager();

    struct LanguageItem : Row {
        explicit LanguageItem(const Texts::Language& language);

        const std::string language; ///< the language's English name
        Text label{*this, "label"};
        Prop<bool> isCurrent{*this, "isCurrent"};
        Button pickBtn{*this, "pickBtn"};

    private:
        void languageChanged() override;
    };

    Text title{*this, "title", "settings_language"};
    List<LanguageItem> LanguageHolder{*this, "LanguageHolder"};
    Button closeBtn{*this, "closeBtn"};

    /// Changes the language. `LanguageName` is its English name. Does nothing if the app already uses this
    /// language or doesn't have it.
    static void SetLanguage(const std::string& LanguageName);
};
