#include "backend/cloud/Cloud.h"
#include "backend/cloud/Session.h"
#include "match/roles.h"
#include "platform/Scenes.h"
#include "social/card/OpponetStatsPopup.h"

namespace {

struct Cards : Object, PlayerCards {
    Cards() { provide<PlayerCards>(*this); }
    void ShowCard(const CardSubject& player) override {
        auto* match = find<MatchHud>();
        if (match && match->isAiming()) return; // the card would cover the board
        // During an online match, a card opens only if the device is connected to the server.
        if (find<MatchLink>() && !cloud().session.isConnected()) return;
        if (card) card->destroy();
        auto* scene = app().scenes().root();
        // The card belongs to the current scene, so that it disappears with the scene.
        card = &(scene ? *scene : *this).make<OpponetStatsPopup>(player);
        if (match) match->handlePopup(*card);
    }
    Ref<OpponetStatsPopup> card;
};

} // namespace

void installCard(App& app) { app.make<Cards>(); }
