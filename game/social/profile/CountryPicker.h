#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

struct Country;

/// Lets the player choose their country from a list.
class CountryPicker : public PopupAnimation {
public:
    CountryPicker(const std::string& selected, Reply<std::string> onPicked);

    struct CountryItem : Row {
        CountryItem(const Country& country, bool isSelected);

        Text name{*this, "name"}, flag{*this, "flag"};
        Prop<std::string> code{*this, "code"};
        Prop<bool> tick{*this, "tick"};
    };
    List<CountryItem> countryHandlers{*this, "countryHandlers"};
    /// When the player taps a country, QML writes its code into this field.
    Input choice{*this, "choice"};

    Text title{*this, "title", "CHOOSE COUNTRY"};
    Button closeBtn{*this, "closeBtn"};
};
