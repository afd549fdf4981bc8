#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

class CountryPicker;

/// Lets the player edit their name, portrait and country. Changes take effect only when they are saved.
class ProfileEditor : public PopupAnimation {
public:
    ProfileEditor();

    /// Maximum length of a name in characters. The server allows 96 bytes, which is enough for 24 characters
    /// of any script.
    static constexpr int MaxNameLength = 24;

    Text title{*this, "title", "Edit_profile"};
    Picture ProfileChangePanel_Img{*this, "ProfileChangePanel_Img"}, frameImg{*this, "frameImg", "brass"};
    Input nameField{*this, "nameField"};
    Prop<int> longestName{*this, "longestName", MaxNameLength};
    Text nameHint{*this, "nameHint", "Your_name"};

    Text dropDownText{*this, "dropDownText"}, flag{*this, "flag"};
    Button dropdown{*this, "dropdown"};

    struct Avatar : Row {
        explicit Avatar(int index);
        Picture avatar{*this, "avatar"};
        Prop<bool> tick{*this, "tick"};
        /// True for the picture of the social account while the player isn't signed in there. A tap then
        /// starts the sign-in.
        Prop<bool> asksToSignIn{*this, "asksToSignIn"};
        Button pickBtn{*this, "pickBtn"};
    };
    List<Avatar> avatarHandlers{*this, "avatarHandlers"};

    Button save{*this, "save"}, closeBtn{*this, "closeBtn"};
    Text saveText{*this, "saveText", "Save"};

    void saveClick();

private:
    /// Shows the stored profile, and discards unsaved changes.
    void showProfile();
    void setOnClick(int index);
    void showCountry();
    void setOnClick_Country();

    /// Number of the selected avatar, or -1 if there is none. Avatars from the item store have higher numbers
    /// than the built-in ones.
    int SelectedAvatar = -1;
    std::string selectedCountry;
    Ref<CountryPicker> countyView;
};

/// Stops using the equipped avatar from the player's collection, because it would hide the one chosen in the
/// profile. Returns false if none was equipped.
bool unequipAvatar();
