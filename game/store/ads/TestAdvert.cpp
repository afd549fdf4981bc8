/*
 * Simulates a full-screen advert with a countdown and a tip. The constructor pauses the app's
 * time, so the countdown uses screen time instead. Both buttons end in `finish`, which answers
 * `done` and destroys the screen.
 */
#include "store/ads/TestAdvert.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* Tips[] = {"ADVERT_tip_pull", "ADVERT_tip_cut", "Queen_Need_a_Puck"};

} // namespace

TestAdvert::TestAdvert(AdKind kind, Reply<bool> done)
    : Screen("TestAdvert", Layer::Advert), isRewarded(::isRewarded(kind)), done(std::move(done)),
      seconds(isRewarded ? VideoSeconds : OtherSeconds), startTime(app().screenTime()) {
    modal = true;
    app().pauseTime(this);
    message.term(isRewarded ? "TEST_ADVERT_reward" : "TEST_ADVERT_plain");
    // The current second decides which tip is shown.
    tip.term(Tips[size_t(app().utc() / 1000) % std::size(Tips)]);
    finishBtn.onClick = [this] { finish(true); };
    closeBtn.onClick = [this] { finish(false); };
    frame();
}

void TestAdvert::frame() {
    double elapsed = std::min(app().screenTime() - startTime, seconds);
    bool isOver = elapsed >= seconds;
    progress = elapsed / seconds;
    // Rounds up, so 4.2 remaining seconds appear as 5 and the timer doesn't show 0 before the end.
    Timer = std::to_string(int(std::ceil(seconds - elapsed)));
    Timer.show(!isOver);
    finishBtn.show(isOver);
    closeBtn.show(!isOver && isRewarded); // closes a video early, without the reward
}

void TestAdvert::finish(bool isSeen) {
    // A further click after the screen is destroyed must not answer `done` again.
    if (isDestroyed()) return;
    done(isSeen && isRewarded);
    destroy();
}
