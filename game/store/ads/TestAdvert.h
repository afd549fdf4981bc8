#pragma once

#include "platform/Screen.h"
#include "store/ads/AdNetwork.h"

/// A test page that replaces a full-screen advert. A running match is paused while the page is open.
class TestAdvert : public Screen {
public:
    /// Seconds until the advert can be finished.
    static constexpr int VideoSeconds = 5, OtherSeconds = 2;

    TestAdvert(AdKind kind, Reply<bool> done);
    /// The back gesture finishes the advert only if its time is over. Otherwise, the player could lose the
    /// reward by accident.
    bool back() override {
        finishBtn.press(); // does nothing while the button is hidden
        return true;
    }

    Text title{*this, "title", "TEST_ADVERT"}, message{*this, "message"}, tip{*this, "tip"};
    /// Number of seconds left.
    Text Timer{*this, "Timer"};
    Button finishBtn{*this, "finishBtn"}, closeBtn{*this, "closeBtn"};
    Text finishText{*this, "finishText", "ADVERT_finish"},
        closeText{*this, "closeText", "ADVERT_close_early"};
    /// Share of the advert that has been shown, from 0 to 1.
    Prop<double> progress{*this, "progress", 0};

private:
    void frame() override;
    void finish(bool isSeen);

    const bool isRewarded;
    const Reply<bool> done;
    const double seconds, startTime;
};
