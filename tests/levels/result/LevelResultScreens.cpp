/*
 * Builds named result screens of levels, each through a function that brings the screen into the
 * state to show: a win is run on for a while, a plain loss stays as it opens, and an offer gets
 * its fake services before the level opens.
 */
#include "FakeAds.h"
#include "FakeConnection.h"
#include "app/ScreenRows.h"
#include "levels/result/EndedLevel.h"

namespace {

void openWin(EndedLevel level) {
    level.open();
    // 50 frames of 0.1 take the app 5 seconds past the opening.
    for (int i = 0; i < 50; ++i) app().tick(0.1, 0);
}

/// Opens the result of a lost level that offers extra shots for a video.
void openOffer(EndedLevel level) {
    app().make<FakeConnection>();
    app().make<FakeAds>();
    auto& result = level.open();
    result.later("stop the countdown", 1.2, [&result] { result.stop("countDown"); });
}

const ScreenRows levelResultScreens{
    {"GameOverChallenge", [] { openWin({.position = 17, .stars = 2, .shotsLeft = 3}); }},
    {"GameOverChallenge/LastBoss",
     [] { openWin({.position = 31, .stars = 3, .tokens = 19, .shotsLeft = 11}); }},
    {"GameOverChallenge/Lost", [] { EndedLevel{.position = 4, .tokensLeft = 5}.open(); }},
    {"GameOverChallenge/Offer", [] { openOffer({.position = 20, .tokensLeft = 1}); }},
    {"GameOverChallenge/OfferAtBoss", [] { openOffer({.position = 15, .tokens = 19, .tokensLeft = 19}); }},
};

} // namespace
