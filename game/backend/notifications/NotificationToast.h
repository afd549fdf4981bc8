#pragma once

#include "platform/Screen.h"

/// A toast that shows a notification while the player uses the app. It closes by itself, and doesn't block
/// touches.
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
    /// True while the toast is closing.
    Prop<bool> leaving{*this, "leaving", false};

private:
    static constexpr double ReadingTime = 4.5, LeaveTime = 0.5;
};
