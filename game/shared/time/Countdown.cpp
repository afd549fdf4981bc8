#include "shared/time/Countdown.h"

#include "platform/App.h"
#include "shared/services/Backend.h"
#include "time/Dates.h"

#include <algorithm>
#include <utility>

int64_t serverNow() {
    auto* clock = find<ServerTime>();
    return clock ? clock->now() : app().utc();
}

std::string serverDay() { return Dates::utcDay(serverNow()); }

std::string timeLeftText(int64_t milliseconds, const TimeForm& form) {
    constexpr int64_t sizes[] = {24 * 3600, 3600, 60, 1};
    auto seconds = (std::max<int64_t>(0, milliseconds) + 999) / 1000;
    auto following = std::ranges::count_if(form.units, [](auto* unit) { return unit != nullptr; });
    std::string text;
    int shown = 0;
    for (size_t i = 0; i < std::size(sizes) && shown < form.most; ++i) {
        if (!form.units[i]) continue;
        auto count = std::to_string(seconds / sizes[i]);
        seconds %= sizes[i];
        if (!shown && count == "0" && following-- > form.least) continue;
        if (shown++) text += form.between;
        text += (form.twoDigits && count.size() < 2 ? "0" : "") + count + form.units[i];
    }
    return text;
}

bool SecondHand::hasMoved() {
    auto now = serverNow() / 1000;
    return std::exchange(second, now) != now;
}
