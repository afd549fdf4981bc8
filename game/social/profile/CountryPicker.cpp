#include "social/profile/CountryPicker.h"

#include "shared/AvatarsList.h"
#include "shared/services/Clips.h"
#include "social/profile/Countries.h"

CountryPicker::CountryItem::CountryItem(const Country& country, bool isSelected) {
    name = country.name;
    flag = FlagList::GetFlag(country.code);
    code = country.code;
    tick = isSelected;
}

CountryPicker::CountryPicker(const std::string& selected, Reply<std::string> onPicked)
    : PopupAnimation("CountryPicker") {
    closeBtn.onClick = [this] { ClosePopup(); };
    for (auto& country : countries()) countryHandlers.add(country, country.code == selected);
    // When the player taps a country, QML writes its code into `choice`.
    choice.text.onChange.connect(this, [this, onPicked](auto& code) {
        playClip(Clip::Button);
        onPicked(code);
        HideAnim();
    });
}
