#pragma once

#include "online/talk/TalkPanel.h"
#include "platform/List.h"

class AssetSetter;
struct UserTheme;

/// Lets the player choose the board to play on, among the boards that the players of the match own.
class ThemePopup : public TalkPanel {
public:
    explicit ThemePopup(AssetSetter& looks);

    /// Opens the popup. A selection that wasn't confirmed the last time is forgotten.
    void show();

    struct ThemeDataCard : Row {
        explicit ThemeDataCard(const UserTheme& theme);

        Button button{*this, "button"};
        /// The name of the board's appearance, as in `Board::look`.
        Prop<std::string> board{*this, "board"};
        /// True if this version of the game has a picture of the board. A board of a newer version can't be
        /// chosen.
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
