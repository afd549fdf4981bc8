#pragma once

#include "platform/Controls.h"
#include "platform/Record.h"

/// The floating icon itself. Where a finger has dragged it only its picture knows.
class FloatingAction : public Button {
public:
    /// The makers' wish, in `Prefs::FloatingIconPrefs`.
    struct FloatingIconData {
        static constexpr int Link = 0, Code = 1;

        int s = 0;      ///< 1: it is shown
        std::string i;  ///< the picture's address
        std::string t;  ///< the caption
        int at = Link;  ///< what `ac` is
        std::string ac; ///< where a tap leads

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"s", &Me::s}, {"i", &Me::i}, {"t", &Me::t}, {"at", &Me::at}, {"ac", &Me::ac}};
    };

    FloatingAction(Node& parent, const char* name) : Button(parent, name) {}

    Picture image{*this, "image"};
    /// Drawn in capitals.
    Text FloatingTitleText{*this, "FloatingTitleText"};
};
