#pragma once

#include "backend/social/SocialSdk.h"
#include "shell/popups/PopupAnimation.h"

/// A popup in which the player chooses one of the test accounts. It replaces the password page of a real
/// social network.
class SocialPicker : public PopupAnimation {
public:
    /// `onPicked` gets the id of the chosen account, or an empty text.
    SocialPicker(const std::vector<SocialProfile>& testAccounts, Reply<std::string> onPicked);

    struct Choice : Row {
        Text nameText{*this, "nameText"};
        Picture picture{*this, "picture"};
        Button pickBtn{*this, "pickBtn"};
    };

    Text title{*this, "title", "social_test_title"}, message{*this, "message", "social_test_message"};
    List<Choice> accounts{*this, "accounts"};
    Button closeBtn{*this, "closeBtn"};

private:
    void destroyed() override;

    Reply<std::string> onPicked;
    std::string chosenId;
};
