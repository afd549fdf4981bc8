#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

struct Country;

/// All countries, to choose the player's.
class CountryPicker : public PopupAnimation {
public:
    CountryPicker(const std::string& selected, Reply<std::string> picked);

    struct CountryItem : Row {
        CountryItem(const Country& country, bool isSelected);

        Text name{*this, "name"}, flag{*this, "flag"};
        Prop<std::string> code{*this, "code"};
        Prop<bool> tick{*this, "tick"};
    };
    List<CountryItem> countryHandlers{*this, "countryHandlers"};
    /// A tap on a row writes its code here. Rows have no button of their own, since only those in sight are
    /// drawn.
    Input choice{*this, "choice"};

    Text title{*this, "title", "CHOOSE COUNTRY"};
    Button closeBtn{*this, "closeBtn"};
};
