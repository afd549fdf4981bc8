#pragma once

#include "platform/Controls.h"
#include "platform/Record.h"

/// A floating icon over the home screen. The player can drag it. Only QML knows its position.
class FloatingAction : public Button {
public:
    /// The remote settings of the floating icon, stored in `Prefs::FloatingIconPrefs`.
    struct FloatingIconData {
        static constexpr int Link = 0, Code = 1;

        int s = 0;      ///< 1 if the icon is shown
        std::string i;  ///< URL of the image
        std::string t;  ///< the caption
        int at = Link;  ///< type of `ac`: `Link` or `Code`
        std::string ac; ///< the link to open, or a code for a place in the game

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"s", &Me::s}, {"i", &Me::i}, {"t", &Me::t}, {"at", &Me::at}, {"ac", &Me::ac}};
    };

    FloatingAction(Node& parent, const char* name) : Button(parent, name) {}

    Picture image{*this, "image"};
    /// QML draws this text in capitals.
    Text FloatingTitleText{*this, "FloatingTitleText"};
};
