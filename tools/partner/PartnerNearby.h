#pragma once

#include "partner/SmallPartner.h"

/// Connects a game to a simulated partner company without a network. All web requests of the game go to
/// `partner`, at any address. The partner uses the game's clock.
class PartnerNearby : public Object, public WebClient {
public:
    explicit PartnerNearby(SmallPartner& partner) : partner(partner) { provide<WebClient>(*this); }
    void send(HttpRequest request, Reply<HttpResponse> done) override {
        done(partner.answer(request, app().utc()));
    }

private:
    SmallPartner& partner;
};
