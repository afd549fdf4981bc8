#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

class CountryPicker;

/// How the player changes what others call him and how they see him. Nothing of it counts before it is saved.
class ProfileEditor : public PopupAnimation {
public:
    ProfileEditor();

    /// As many as a record takes in any script.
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
        /// It is the picture of his social account, which he has yet to sign in with.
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

    /// -1: none. One that is no built-in one is worn from the collection, and stays on.
    int SelectedAvatar = -1;
    std::string selectedCountry;
    Ref<CountryPicker> countyView;
};

/// One of the collection would hide that of the profile. False where he wears none.
bool takeOffAvatar();
