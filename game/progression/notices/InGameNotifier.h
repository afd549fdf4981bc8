#pragma once

#include "backend/hub/ServerEvents.h"
#include "platform/App.h"
#include "platform/Screen.h"

#include <deque>

/// A banner with good news for the player. It slides in at the upper edge, above the players' panels, and
/// disappears by itself. Touches pass through it.
class NoticeBanner : public Screen {
public:
    struct Notice {
        std::string image; ///< an image of `assets/art`, shown beside the tick
        std::string text;  ///< the translated text
        int points = 0;    ///< the points of a finished task
        int level = 0;     ///< a new level, shown instead of the tick
    };
    explicit NoticeBanner(const Notice& notice);

    Text text{*this, "text"};
    Prop<std::string> sign{*this, "sign"};
    Prop<int> points{*this, "points"}, level{*this, "level"};
    /// True while the banner slides out.
    Prop<bool> leaving{*this, "leaving", false};
};

/// Returns the text for rewards that the player had forgotten to collect, and that the server has now paid.
std::string arrivedText(const EventData::PaidRewards& arrived);

/// Shows banners one after another, on any screen and also during a match.
class InGameNotifier : public Object {
public:
    using Notice = NoticeBanner::Notice;

    InGameNotifier() { provide(*this); }
    void Show(Notice notice);

private:
    void started() override;
    void frame() override;
    /// Returns whether a banner can be shown now. False on the start and sign-in screens, while the scene
    /// changes, and while something covers the screen.
    static bool canShowBanner();

    std::deque<Notice> notices;
    Ref<NoticeBanner> banner;
};

inline InGameNotifier& inGameNotifier() { return *find<InGameNotifier>(); }
