#include "FakeAds.h"
#include "FakeConnection.h"
#include "app/ScreenRows.h"
#include "levels/result/EndedLevel.h"

namespace {

void won(EndedLevel level) {
    level.open();
    for (int i = 0; i < 50; ++i) app().tick(0.1, 0);
}

void offered(EndedLevel level) {
    app().make<FakeConnection>();
    app().make<FakeAds>();
    auto& result = level.open();
    result.later("look at it", 1.2, [&result] { result.stop("countDown"); });
}

const ScreenRows levelResultScreens{
    {"GameOverChallenge", [] { won({.position = 17, .stars = 2, .shotsLeft = 3}); }},
    {"GameOverChallenge/LastBoss", [] { won({.position = 31, .stars = 3, .tokens = 19, .shotsLeft = 11}); }},
    {"GameOverChallenge/Lost", [] { EndedLevel{.position = 4, .tokensLeft = 5}.open(); }},
    {"GameOverChallenge/Offer", [] { offered({.position = 20, .tokensLeft = 1}); }},
    {"GameOverChallenge/OfferAtBoss", [] { offered({.position = 15, .tokens = 19, .tokensLeft = 19}); }},
};

} // namespace
