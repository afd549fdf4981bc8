#pragma once

#include "backend/hub/ServerEvents.h"
#include "platform/App.h"
#include "platform/Screen.h"

#include <deque>

/// Good news that slides in at the upper edge, above the players' panels, and goes by itself. It takes no
/// touch.
class NoticeBanner : public Screen {
public:
    struct Notice {
        std::string sign; ///< a picture of assets/art, beside the tick
        std::string text; ///< as it stands
        int points = 0;   ///< of a task
        int level = 0;    ///< in place of the tick: one that was reached
    };
    explicit NoticeBanner(const Notice& notice);

    Text text{*this, "text"};
    Prop<std::string> sign{*this, "sign"};
    Prop<int> points{*this, "points"}, level{*this, "level"};
    /// On its way out.
    Prop<bool> leaving{*this, "leaving", false};
};

/// That the player was given what he hadn't collected.
std::string arrivedText(const EventData::Arrived& arrived);

/// Shows such news one after the other, in whatever scene the player is, and while he plays.
class InGameNotifier : public Object {
public:
    using Notice = NoticeBanner::Notice;

    InGameNotifier() { provide(*this); }
    void Show(Notice notice);

private:
    void started() override;
    void frame() override;
    /// Not before the first screens, or while something covers the game.
    static bool isGoodMoment();

    std::deque<Notice> notices;
    Ref<NoticeBanner> banner;
};

/// That of the running game.
inline InGameNotifier& inGameNotifier() { return *find<InGameNotifier>(); }
