#pragma once

#include "platform/Record.h"
#include "platform/Signal.h"

#include <cstdint>

struct Notification {
    std::string channel;
    std::string title, text; ///< as shown, already translated
    int64_t fireTime = 0;    ///< Unix milliseconds, by the device's clock
    /// Seconds between repetitions of the notification. 0 if it is shown only once.
    int repeatSeconds = 0;
    int id = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"id", &Me::id},     {"channel", &Me::channel}, {"title", &Me::title},
        {"text", &Me::text}, {"at", &Me::fireTime},     {"every", &Me::repeatSeconds},
    };
};

/// `NotificationCenter` stores notifications until they are due, even across restarts. It shows them as a
/// toast while the app is in the foreground, otherwise through the `Notifier`. Without a `Notifier`, they
/// wait until the player returns.
class NotificationCenter : public Object {
public:
    /// Milliseconds after which a due notification is no longer shown, because its event might be over.
    static constexpr int64_t MaxDelayMs = 15 * 60'000;

    explicit NotificationCenter(Object& parent);

    /// Schedules a notification. Returns its id, which is positive and never used again.
    int schedule(Notification notification);
    /// Cancels a notification. Does nothing if no notification with this id is scheduled.
    void cancelNotification(int id);
    /// Returns the scheduled notifications, the earliest first.
    const std::vector<Notification>& scheduled() const { return notifications; }

    /// Raised when a notification was due, whether it was shown or missed.
    Event<const Notification&> onDelivered;

private:
    void frame() override;
    void paused(bool on) override;
    void focused(bool on) override { hasFocus = on; }

    void deliver(int64_t now);
    bool show(const Notification& notification);
    void insert(Notification notification);
    void store();
    void setAlarm(int64_t now);

    std::vector<Notification> notifications;
    bool isInBackground = false, hasFocus = true;
    /// True if the `Notifier` has rejected a notification since the app was last in the foreground.
    bool isNotifierBlocked = false;
    Ref<Object> toast;
};
