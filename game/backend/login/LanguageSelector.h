#pragma once

#include "platform/Controls.h"

/// Asks a new player to choose a language: the device's language, Arabic or Hindi. Each language is shown by
/// its own name.
class LanguageSelector : public Group {
public:
    explicit LanguageSelector(Node& login);

    /// Returns the English names of the three languages to choose from. If the device's language is Arabic or
    /// Hindi, English is offered instead of the duplicate.
    static std::array<std::string, 3> offered(const std::string& device);

    struct Choice : Button {
        using Button::Button;
        Text label{*this, "label"};
        Prop<bool> isChosen{*this, "isChosen", false};
    };
    Text title{*this, "title", "first_language_title"};
    Choice En_Button{*this, "En_Button"}, Ar_Button{*this, "Ar_Button"}, Hi_Button{*this, "Hi_Button"};

    /// Raised when the chosen language is in use. The game won't ask for the language again.
    Signal<> onLanguageSelected;

private:
    std::array<Choice*, 3> choices() { return {&En_Button, &Ar_Button, &Hi_Button}; }
    void setDeviceLanguage();
    void SelectLanguage(const Choice& pressed, const std::string& code);
};
