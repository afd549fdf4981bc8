#pragma once

#include "platform/Screen.h"

/// A notification for a player who is in the game. It goes by itself, and lets all touches through.
class NotificationToast : public Screen {
public:
    NotificationToast(const std::string& heading, const std::string& message)
        : Screen("NotificationToast", Layer::Toast) {
        title = heading;
        text = message;
        text.show(message != heading);
        later("Leave", ReadingTime, [this] { leaving = true; });
        later("HideToast", ReadingTime + LeaveTime, [this] { destroy(); });
    }

    Text title{*this, "title"}, text{*this, "text"};
    /// On its way out.
    Prop<bool> leaving{*this, "leaving", false};

private:
    static constexpr double ReadingTime = 4.5, LeaveTime = 0.5;
};
