#pragma once

#include "online/talk/TalkPanel.h"
#include "platform/List.h"

class AssetSetter;
struct UserTheme;

/// Lets the player choose the board to play on, among the boards that the players of the match own.
class ThemePopup : public TalkPanel {
public:
    explicit ThemePopup(AssetSetter& assetSetter);

    /// Opens the popup. If the player selected a board the last time without confirming it, that selection is
    /// forgotten.
    void show();

    struct ThemeDataCard : Row {
        explicit ThemeDataCard(const UserTheme& theme);

        Button button{*this, "button"};
        /// The name of the board's appearance, as in `Board::look`.
        Prop<std::string> board{*this, "board"};
        /// True if this version of the app has a picture of the board. Other boards belong to a newer
        /// version, and can't be chosen.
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

    AssetSetter& assetSetter;
    int tempSelectedThemeCard = 0;
};
