#pragma once

#include "backend/cloud/Session.h"
#include "shared/time/Countdown.h"

/// Has its owner ask the server anew when the day ends that the last answer was about. What the server didn't
/// get to hear is asked again with the next line.
class FreshDay : public Object {
public:
    FreshDay(Object& parent, std::function<void()> ask);

    /// The answer holds until that moment of the server's clock; 0 is for good.
    void answered(int64_t until);
    void unanswered() { isUnanswered = true; }

private:
    void started() override;
    void frame() override;

    std::function<void()> ask;
    SecondHand secondHand;
    int64_t until = 0;
    bool isUnanswered = false;
    Listening connection;
};
