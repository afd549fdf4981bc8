#include "online/talk/GiftFlight.h"

#include "match/GameAudioHolder.h"
#include "platform/App.h"

GiftFlight::GiftFlight(const Gift& gift, const char* giver, const char* receiver)
    : Screen("GiftFlight", Layer::Toast) {
    look = std::string(gift.look);
    from = giver;
    to = receiver;
    constexpr double Arrival = RiseSeconds + FlightSeconds;
    later("Play_GiftSound", Arrival + gift.soundDelay, [&gift] {
        if (auto* sounds = find<GameAudioHolder>()) sounds->PlayGiftSound(gift.id);
    });
    later("Arrives", Arrival, [this] {
        // This gift's position in the queue. Gifts to the same player are shown one after another.
        int queuePosition = 1;
        for (auto* screen : ::app().screens()) {
            auto* other = dynamic_cast<GiftFlight*>(screen);
            bool isBefore = other && other->to.get() == to.get() && other->isPending("GiftIconDestination");
            if (isBefore) ++queuePosition;
        }
        later("GiftIconDestination", queuePosition * PlaySeconds, [this] {
            onEnd();
            destroy();
        });
    });
}
