#pragma once

#include "platform/Controls.h"

/// Lets a new player choose one of three languages: the device's language, Arabic, and Hindi.
class LanguageSelector : public Group {
public:
    explicit LanguageSelector(Node& login);

    /// Returns the English names of the offered languages, such as "French", "Arabic" and "Hindi". If
    /// `deviceLanguage` is "Arabic" or "Hindi", the third language is "English".
    static std::array<std::string, 3> offeredLanguages(const std::string& deviceLanguage);

    struct Choice : Button {
        using Button::Button;
        Text label{*this, "label"};
        Prop<bool> isChosen{*this, "isChosen", false};
    };
    Text title{*this, "title", "first_language_title"};
    Choice En_Button{*this, "En_Button"}, Ar_Button{*this, "Ar_Button"}, Hi_Button{*this, "Hi_Button"};

    /// Raised after the game has switched to the chosen language.
    Signal<> onLanguageSelected;

private:
    std::array<Choice*, 3> choices() { return {&En_Button, &Ar_Button, &Hi_Button}; }
    void setDeviceLanguage();
    void SelectLanguage(const Choice& pressed, const std::string& code);
};
