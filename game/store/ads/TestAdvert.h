#pragma once

#include "platform/Screen.h"
#include "store/ads/AdNetwork.h"

/// A page that stands for a full-screen advert. Game time stands still under it.
class TestAdvert : public Screen {
public:
    /// Until it can be finished.
    static constexpr int VideoSeconds = 5, OtherSeconds = 2;

    TestAdvert(AdKind kind, Reply<bool> done);
    /// Finishes what has been seen. Before that only its own button closes it: a slip must cost no reward.
    bool back() override { return finishBtn.press(), true; }

    Text title{*this, "title", "TEST_ADVERT"}, message{*this, "message"}, tip{*this, "tip"};
    /// Seconds left.
    Text Timer{*this, "Timer"};
    Button finishBtn{*this, "finishBtn"}, closeBtn{*this, "closeBtn"};
    Text finishText{*this, "finishText", "ADVERT_finish"},
        closeText{*this, "closeText", "ADVERT_close_early"};
    /// How much of it has been seen, 0 to 1.
    Prop<double> progress{*this, "progress", 0};

private:
    void frame() override;
    void end(bool isSeen);

    const bool isRewarded;
    const Reply<bool> done;
    const double seconds, begun;
};
