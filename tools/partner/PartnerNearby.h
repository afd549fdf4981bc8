#pragma once

#include "partner/SmallPartner.h"

/// Has a game find that partner at every address, without any network and by the game's own clock.
class PartnerNearby : public Object, public WebClient {
public:
    explicit PartnerNearby(SmallPartner& partner) : partner(partner) { provide<WebClient>(*this); }
    void send(HttpRequest request, Reply<HttpResponse> done) override {
        done(partner.answer(request, app().utc()));
    }

private:
    SmallPartner& partner;
};
