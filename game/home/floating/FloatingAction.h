#pragma once

#include "platform/Controls.h"
#include "platform/Record.h"

/// A floating icon over the home screen. The player can drag it. Only QML knows its position.
class FloatingAction : public Button {
public:
    /// The remote settings of the floating icon, stored in `Prefs::FloatingIconPrefs`.
    struct FloatingIconData {
        static constexpr int Link = 0, Code = 1;

        bool isShown = false;
        std::string imageUrl;  ///< URL of the image
        std::string caption;   ///< the caption
        int actionType = Link; ///< type of `action`: `Link` or `Code`
        std::string action;    ///< the link to open, or a code for a place in the game

        template <class Me>
        static inline const Field<Me> fields[] = {{"s", &Me::isShown},
                                                  {"i", &Me::imageUrl},
                                                  {"t", &Me::caption},
                                                  {"at", &Me::actionType},
                                                  {"ac", &Me::action}};
    };

    FloatingAction(Node& parent, const char* name) : Button(parent, name) {}

    Picture image{*this, "image"};
    /// QML draws this text in capitals.
    Text FloatingTitleText{*this, "FloatingTitleText"};
};
