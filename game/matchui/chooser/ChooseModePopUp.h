#pragma once

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "matchui/chooser/ChooserRoles.h"
#include "matchui/chooser/ChooserTabs.h"
#include "shell/popups/PopupAnimation.h"

/// Where the player chooses what to play: the variant of the rules and, on two tabs, how many play.
///
/// Its opener has written the kind of match into the session state. That decides where a variant leads: into
/// the match, to the page with the computer's strength, or to an online screen.
class ChooseModePopUp : public PopupAnimation {
public:
    ChooseModePopUp();

    /// Chooser types.
    enum Type { Usual, Local };

    /// Opens it, or opens it anew for another kind of match. Unless `ignortype`, the type says which offline
    /// match it is about. `callback` takes the place of the room creator after a private variant.
    void ShowPopup(int type, bool ignortype = false, Reply<> callback = {});
    /// Back to the variants, or away.
    void ClosePopup() override;
    /// Whether it can be played against others now, by the team size that is chosen. If not, the player is
    /// told.
    static bool isOpen(GameModeEnum variant);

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
        explicit Variants(Node& chooser) : Group(chooser, "panel1") {}

        TogglesBtn togglesBtn{*this};
        Button CarromBWBtn{*this, "CarromBWBtn"}, FreeStyleBtn{*this, "FreeStyleBtn"},
            DiscPoolBtn{*this, "DiscPoolBtn"};
        /// Their names, and the hours of those that are played online at some hours only.
        Text BWText{*this, "BWText", "CARROM_BW"}, FreestyleText{*this, "FreestyleText", "FREESTYLE"},
            DiscpoolText{*this, "DiscpoolText", "Disc_pool"};
        VariantHours BWMode{*this, "BWMode"}, FreestyleMode{*this, "FreestyleMode"},
            DiscpoolMode{*this, "DiscpoolMode"};
    } panel1{*this};

    // --- The second page

    ChooserDificultyPanel dificultyPopup{*this};
    /// One page is on its way out, the other one comes.
    Prop<bool> turning{*this, "turning", false};

    bool takesTouches() const override;

private:
    void SetupHeader();
    void resetTimers();

    void choose(GameModeEnum variant);
    void choosePrivate(GameModeEnum variant);
    void chooseLive(GameModeEnum variant);
    void StartMatch();

    void turnTo(Group& page);
    void HidePopup();

    int type = Usual;
    bool fromPrivate = false; ///< the private matches' road opened it
    bool isStarting = false;
    double touchableFrom = 0;
    Reply<> Callback;
};
