#pragma once

#include "partner/SmallPartner.h"

/// Connects the app to a simulated partner company without a network. `partner` answers all web requests of
/// the app, whatever their address, and uses the app's clock.
class PartnerNearby : public Object, public WebClient {
public:
    explicit PartnerNearby(SmallPartner& partner) : partner(partner) { provide<WebClient>(*this); }
    void send(HttpRequest request, Reply<HttpResponse> done) override {
        done(partner.answer(request, app().utc()));
    }

private:
    SmallPartner& partner;
};
