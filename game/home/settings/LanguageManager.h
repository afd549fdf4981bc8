#pragma once

#include "shell/popups/PopupAnimation.h"

/// All languages of the game, each as its speakers write it. A press changes the language at once; the list
/// stays, so that a slip into a script that one can't read is undone by the next press.
class LanguageManager : public PopupAnimation {
public:
    LanguageManager();

    struct LanguageItem : Row {
        explicit LanguageItem(const Texts::Language& language);

        const std::string language; ///< in English
        Text label{*this, "label"};
        Prop<bool> isCurrent{*this, "isCurrent"};
        Button pickBtn{*this, "pickBtn"};

    private:
        void languageChanged() override;
    };

    Text title{*this, "title", "settings_language"};
    List<LanguageItem> LanguageHolder{*this, "LanguageHolder"};
    Button closeBtn{*this, "closeBtn"};

    /// By its English name. Nothing happens for the present one, and for one that the game doesn't have.
    static void SetLanguage(const std::string& LanguageName);
};
