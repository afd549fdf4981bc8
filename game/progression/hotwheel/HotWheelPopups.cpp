#include "progression/hotwheel/HotWheelPopups.h"

#include "records/HotWheel.h"

#include <algorithm>

HotWheelInfoPopup::HotWheelInfoPopup() : PopupAnimation("HotWheelInfoPopup") {
    for (int color = 1; color <= HotWheelSegments::Colors; ++color) {
        auto segments = std::ranges::count(HotWheelSegments::colors, ColorCodeEnum(color));
        shares.add().fields = std::to_string(segments) + "/" + std::to_string(HotWheelSegments::Count);
    }
    closeBtn.onClick = [this] { ClosePopup(); };
}

HotWheelTrendPopup::HotWheelTrendPopup(const std::vector<double>& colors)
    : PopupAnimation("HotWheelTrendPopup") {
    TrendRecords = colors;
    for (int color = 1; color <= HotWheelSegments::Colors; ++color)
        ballCountTexts.add().times = int(std::ranges::count(colors, color));
    closeBtn.onClick = [this] { ClosePopup(); };
}
