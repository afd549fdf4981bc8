#pragma once

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "matchui/chooser/ChooserRoles.h"
#include "matchui/chooser/ChooserTabs.h"
#include "shell/popups/PopupAnimation.h"

/// Popup in which players choose a match: the variant of the rules and, on two tabs, the number of players.
///
/// For an offline match, a second page follows, with the computer's strength and the look of the board. For
/// an online match, another screen opens next, such as the choice of a bet.
class ChooseModePopUp : public PopupAnimation {
public:
    ChooseModePopUp();

    enum Type { Usual, Local };

    /// Opens the popup for an offline match. `type` is `Usual` for a match against the computer, and `Local`
    /// for a match between people at this device.
    void ShowPopup(int type) {
        ShowPopup(type, {.GameType = type == Usual ? GameTypeEnum::COMPUTER : GameTypeEnum::LOCAL});
    }
    /// Opens the popup for any kind of match. If the player chooses a private match, `callback` receives it.
    /// If there is no `callback`, the screen that creates a room opens.
    ///
    /// `interrupted` is a private match that the player was setting up. If they close the popup, they return
    /// to it.
    void ShowPopup(int type, ChosenMatch match, Reply<ChosenMatch> callback = {},
                   std::optional<ChosenMatch> interrupted = {});
    /// Returns to the first page. If that page is already visible, closes the popup.
    void ClosePopup() override;
    /// Returns whether this match can be played online now. If not, tells the player why. If `ignoresHours`
    /// is true, the variant's hours are ignored.
    static bool checkAvailable(const ChosenMatch& match, bool ignoresHours = false);

    /// The match, as chosen so far.
    ChosenMatch match;

    // --- Header

    Text title{*this, "title"};
    /// Icon for the kind of match.
    Prop<std::string> emblem{*this, "emblem"};
    /// The chosen variant and number of players, shown above the second page.
    Text TXT_ComputerAlt{*this, "TXT_ComputerAlt"}, sizeText{*this, "sizeText"};
    Prop<GameModeEnum> variant{*this, "variant", GameModeEnum::BW};
    Button closeBtn{*this, "closeBtn"}, infoBtn{*this, "infoBtn"};

    // --- The first page

    struct Variants : Group {
        Variants(Node& chooser, ChosenMatch& match) : Group(chooser, "panel1"), togglesBtn(*this, match) {}

        TogglesBtn togglesBtn;
        Button CarromBWBtn{*this, "CarromBWBtn"}, FreeStyleBtn{*this, "FreeStyleBtn"},
            DiscPoolBtn{*this, "DiscPoolBtn"};
        /// Names of the variants. Variants that are open online only at certain hours also show these hours.
        Text BWText{*this, "BWText", "CARROM_BW"}, FreestyleText{*this, "FreestyleText", "FREESTYLE"},
            DiscpoolText{*this, "DiscpoolText", "Disc_pool"};
        VariantHours BWMode{*this, "BWMode"}, FreestyleMode{*this, "FreestyleMode"},
            DiscpoolMode{*this, "DiscpoolMode"};
    } panel1{*this, match};

    // --- The second page

    ChooserDificultyPanel dificultyPopup{*this, match};
    /// True while one page replaces the other.
    Prop<bool> turning{*this, "turning", false};

    bool takesTouches() const override;

private:
    void SetupHeader();
    void resetTimers();

    void chooseVariant(GameModeEnum variant);
    void choosePrivate();
    void chooseLive();

    void showPage(Group& page);
    void HidePopup();

    int type = Usual;
    std::optional<ChosenMatch> interrupted;
    double ignoresTouchesUntil = 0;
    Reply<ChosenMatch> Callback;
};
