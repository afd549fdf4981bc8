#pragma once

#include "platform/Controls.h"

/// The first question to a new player: the device's language, Arabic or Hindi, each by its own name.
class LanguageSelector : public Group {
public:
    explicit LanguageSelector(Node& login);

    /// The English names of those three. Where the device's is one of the other two, English takes that
    /// place.
    static std::array<std::string, 3> offered(const std::string& device);

    struct Choice : Button {
        using Button::Button;
        Text label{*this, "label"};
        Prop<bool> isChosen{*this, "isChosen", false};
    };
    Text title{*this, "title", "first_language_title"};
    Choice En_Button{*this, "En_Button"}, Ar_Button{*this, "Ar_Button"}, Hi_Button{*this, "Hi_Button"};

    /// The game speaks it, and won't ask at another launch.
    Signal<> onLanguageSelected;

private:
    std::array<Choice*, 3> choices() { return {&En_Button, &Ar_Button, &Hi_Button}; }
    void setDeviceLanguage();
    void SelectLanguage(const Choice& pressed, const std::string& code);
};
