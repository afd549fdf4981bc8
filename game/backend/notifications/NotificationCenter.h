#pragma once

#include "platform/Record.h"
#include "platform/Signal.h"

#include <cstdint>

struct Notification {
    std::string channel;
    std::string title, text; ///< as they are shown
    int64_t fireTime = 0;    ///< Unix milliseconds, by the device's clock
    int repeatSeconds = 0;   ///< 0: once. Else again and again, until it is cancelled or missed
    int id = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"id", &Me::id},     {"channel", &Me::channel}, {"title", &Me::title},
        {"text", &Me::text}, {"at", &Me::fireTime},     {"every", &Me::repeatSeconds},
    };
};

/// Keeps notifications until their time, also from one run to the next, and shows them then: as a toast while
/// the game is in front, else by the `Notifier`. Without one they wait for the player's return.
class NotificationCenter : public Object {
public:
    /// One that could not be shown for so long is missed: what it tells of may be over.
    static constexpr int64_t MissedAfter = 15 * 60'000;

    explicit NotificationCenter(Object& parent);

    /// Answers its id, which is above 0 and never given twice.
    int schedule(Notification notification);
    /// Nothing happens for an id that isn't scheduled.
    void withdraw(int id);
    /// The earliest first.
    const std::vector<Notification>& scheduled() const { return waiting; }

    /// Its time has come, whether it was seen or missed.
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

    std::vector<Notification> waiting;
    bool isAway = false, hasFocus = true;
    /// The notifier has refused one since the game was last in front.
    bool isNotifierMute = false;
    Ref<Object> toast;
};
