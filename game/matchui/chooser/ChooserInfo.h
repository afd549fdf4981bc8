/*
 * Holds the texts of both pages at once, in two groups of which one is visible at a time.
 */
#pragma once

#include "shell/popups/PopupAnimation.h"

/// Explains the choices: the variants of the rules and, on a second page, the seats in a team match.
class ChooserInfo : public PopupAnimation {
public:
    explicit ChooserInfo(bool hasTeamsPage);

    Text infoHeader{*this, "infoHeader", "MODES"};
    Button closeBtn{*this, "closeBtn"}, leftButton{*this, "leftButton"}, rightButton{*this, "rightButton"};
    // `page` counts from 0, while `pages` is a total: with the teams page, `page` is 0 or 1 and
    // `pages` is 2.
    Prop<int> page{*this, "page", 0}, pages{*this, "pages", 1};

    struct Modes : Group {
        explicit Modes(Node& info) : Group(info, "modes") {}
        Text BW{*this, "BW", "CARROM_BW"}, BWInfo{*this, "BWInfo", "CARROM_BW_info"};
        Text FREESTYLE{*this, "FREESTYLE", "FREESTYLE"},
            FREESTYLEInfo{*this, "FREESTYLEInfo", "FREESTYLE_info"};
        Text DISCPOOL{*this, "DISCPOOL", "Disc_pool"}, DISCPOOLInfo{*this, "DISCPOOLInfo", "Disc_pool_info"};
    } modes{*this};
    struct Teams : Group {
        // Starts hidden to match the initial `page` of 0, because the constructor doesn't call
        // `showPage`.
        explicit Teams(Node& info) : Group(info, "teams") { hide(); }
        Text VSDUO{*this, "VSDUO", "VSDUO_info"}, DUO{*this, "DUO", "DUO_info"},
            VSSOLO{*this, "VSSOLO", "VSSOLO_info"};
    } teams{*this};

private:
    void showPage(int newPage);
};
