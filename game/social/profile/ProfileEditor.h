#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

class CountryPicker;

/// Lets the player edit their name, portrait and country. Changes take effect only when they are saved.
class ProfileEditor : public PopupAnimation {
public:
    ProfileEditor();

    /// The longest name that fits into the server's record in any script.
    static constexpr int LongestName = 24;

    Text title{*this, "title", "Edit_profile"};
    Picture ProfileChangePanel_Img{*this, "ProfileChangePanel_Img"}, frameImg{*this, "frameImg", "brass"};
    Input nameField{*this, "nameField"};
    Prop<int> longestName{*this, "longestName", LongestName};
    Text nameHint{*this, "nameHint", "Your_name"};

    Text dropDownText{*this, "dropDownText"}, flag{*this, "flag"};
    Button dropdown{*this, "dropdown"};

    struct Avatar : Row {
        explicit Avatar(int index);
        Picture avatar{*this, "avatar"};
        Prop<bool> tick{*this, "tick"};
        /// True for the picture of the social account if the player isn't signed in there.
        Prop<bool> asksToSignIn{*this, "asksToSignIn"};
        Button pickBtn{*this, "pickBtn"};
    };
    List<Avatar> avatarHandlers{*this, "avatarHandlers"};

    Button save{*this, "save"}, closeBtn{*this, "closeBtn"};
    Text saveText{*this, "saveText", "Save"};

    void saveClick();

private:
    void setOnClick(int index);
    void showCountry();
    void setOnClick_Country();

    /// Index of the chosen built-in avatar, or -1 if there is none. With any other value, the player uses an
    /// avatar from the collection, and saving doesn't change that.
    int SelectedAvatar = -1;
    std::string selectedCountry;
    Ref<CountryPicker> countyView;
};

/// Takes off the avatar from the collection, because it would hide the one chosen in the profile. Returns
/// false if the player uses none.
bool takeOffAvatar();
