/*
 * Flies a gift between two panels by two timers: one for its sound, one that leaves the picture
 * with the receiver and ends the flight.
 */
#include "online/talk/GiftFlight.h"

#include "match/GameAudioHolder.h"
#include "matchui/hud/PlayerUI.h"

GiftFlight::GiftFlight(const Gift& gift, const PlayerUI& giver, PlayerUI& receiver)
    : Screen("GiftFlight", Layer::Toast) {
    look = std::string(gift.look);
    from = giver.name();
    to = receiver.name();
    // 0.9 + 1.25 = 2.15 s; the gift comes to rest 3.5 s later, at 5.65 s.
    constexpr double Arrival = RiseSeconds + FlightSeconds;
    later("Play_GiftSound", Arrival + gift.soundAt, [&gift] {
        if (auto* sounds = find<GameAudioHolder>()) sounds->PlayGiftSound(gift.id);
    });
    // The panel may go before the gift lands, hence the Ref. `gift` is captured by reference and
    // has to outlive the flight.
    later("GiftIconDestination", Arrival + PlaySeconds, [this, &gift, panel = Ref(&receiver)] {
        if (panel) panel->restGift(gift.picture());
        destroy();
    });
}
