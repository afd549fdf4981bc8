#include "online/talk/GiftFlight.h"

#include "match/GameAudioHolder.h"
#include "platform/App.h"

GiftFlight::GiftFlight(const Gift& gift, const char* giver, const char* receiver)
    : Screen("GiftFlight", Layer::Toast) {
    look = std::string(gift.look);
    from = giver;
    to = receiver;
    constexpr double Arrival = RiseSeconds + FlightSeconds;
    later("Play_GiftSound", Arrival + gift.soundAt, [&gift] {
        if (auto* sounds = find<GameAudioHolder>()) sounds->PlayGiftSound(gift.id);
    });
    later("Arrives", Arrival, [this] {
        // This gift's position in the queue. Gifts to the same player are shown one after another.
        int waiting = 1;
        for (auto* screen : ::app().screens())
            if (auto* other = dynamic_cast<GiftFlight*>(screen); other && other->to.get() == to.get())
                waiting += other->isPending("GiftIconDestination");
        later("GiftIconDestination", waiting * PlaySeconds, [this] {
            onRest();
            destroy();
        });
    });
}
