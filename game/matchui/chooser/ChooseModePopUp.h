#pragma once

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "matchui/chooser/ChooserRoles.h"
#include "matchui/chooser/ChooserTabs.h"
#include "shell/popups/PopupAnimation.h"

/// Where the player chooses what to play: the variant of the rules and, on two tabs, how many play.
///
/// The kind of match decides where a variant leads: to the page with the computer's strength and the looks,
/// or to an online screen, which gets the choice.
class ChooseModePopUp : public PopupAnimation {
public:
    ChooseModePopUp();

    /// Chooser types.
    enum Type { Usual, Local };

    /// Opens it, or opens it anew, for a match against the computer or at this device.
    void ShowPopup(int type) {
        ShowPopup(type, {.GameType = type == Usual ? GameTypeEnum::COMPUTER : GameTypeEnum::LOCAL});
    }
    /// The same for any kind of match. `callback` takes the place of the room creator after a private
    /// variant. Closing leads back to the private match that is `interrupted`, if any.
    void ShowPopup(int type, ChosenMatch match, Reply<ChosenMatch> callback = {},
                   std::optional<ChosenMatch> interrupted = {});
    /// Back to the variants, or away.
    void ClosePopup() override;
    /// Whether it can be played against others now. If not, the player is told.
    static bool isOpen(const ChosenMatch& match, bool atAnyHour = false);

    /// What is chosen so far.
    ChosenMatch match;

    // --- The head

    Text title{*this, "title"};
    /// A sign for the kind of match.
    Prop<std::string> emblem{*this, "emblem"};
    /// What was chosen, over the second page: the variant and the size, and which picture goes with it.
    Text TXT_ComputerAlt{*this, "TXT_ComputerAlt"}, sizeText{*this, "sizeText"};
    Prop<GameModeEnum> variant{*this, "variant", GameModeEnum::BW};
    Button closeBtn{*this, "closeBtn"}, infoBtn{*this, "infoBtn"};

    // --- The first page

    struct Variants : Group {
        Variants(Node& chooser, ChosenMatch& match) : Group(chooser, "panel1"), togglesBtn(*this, match) {}

        TogglesBtn togglesBtn;
        Button CarromBWBtn{*this, "CarromBWBtn"}, FreeStyleBtn{*this, "FreeStyleBtn"},
            DiscPoolBtn{*this, "DiscPoolBtn"};
        /// Their names, and the hours of those that are played online at some hours only.
        Text BWText{*this, "BWText", "CARROM_BW"}, FreestyleText{*this, "FreestyleText", "FREESTYLE"},
            DiscpoolText{*this, "DiscpoolText", "Disc_pool"};
        VariantHours BWMode{*this, "BWMode"}, FreestyleMode{*this, "FreestyleMode"},
            DiscpoolMode{*this, "DiscpoolMode"};
    } panel1{*this, match};

    // --- The second page

    ChooserDificultyPanel dificultyPopup{*this, match};
    /// One page is on its way out, the other one comes.
    Prop<bool> turning{*this, "turning", false};

    bool takesTouches() const override;

private:
    void SetupHeader();
    void resetTimers();

    void choose(GameModeEnum variant);
    void choosePrivate();
    void chooseLive();

    void turnTo(Group& page);
    void HidePopup();

    int type = Usual;
    std::optional<ChosenMatch> interrupted;
    double touchableFrom = 0;
    Reply<ChosenMatch> Callback;
};
