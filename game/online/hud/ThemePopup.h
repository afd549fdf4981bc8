#pragma once

#include "online/talk/TalkPanel.h"
#include "platform/List.h"

class AssetSetter;
struct UserTheme;

/// The boards that the players of a match own: each may play on any of them.
class ThemePopup : public TalkPanel {
public:
    explicit ThemePopup(AssetSetter& looks);

    /// Opens it. What was ticked and not used is forgotten.
    void show();

    struct ThemeDataCard : Row {
        explicit ThemeDataCard(const UserTheme& theme);

        Button button{*this, "button"};
        /// As `Board::look` has it.
        Prop<std::string> board{*this, "board"};
        /// This device has a picture of it. One of a newer version can't be chosen.
        Prop<bool> isKnown{*this, "isKnown", true};
        Prop<bool> tick{*this, "tick", false};
        Text themeNameTxt{*this, "themeNameTxt"}, userNameTxt{*this, "userNameTxt"};
        Picture profileImg{*this, "profileImg"}, frame{*this, "frame"};
    };
    List<ThemeDataCard> cards{*this, "cards"};

    Text title{*this, "title", "Choose_board"}, useText{*this, "useText", "Use_board"};
    Button useBtn{*this, "useBtn"};

private:
    void UpdateTick(int index);
    void OnClickUseBtn();

    AssetSetter& looks;
    int tempSelectedThemeCard = 0;
};
