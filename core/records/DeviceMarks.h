#pragma once

#include <cstddef>

/// In each part of the stats record that games write stands, by device, the number of its last write there.
/// So a game that was ended before it heard an answer finds out whether it was kept.
struct DeviceMarks {
    static constexpr const char* Key = "k";
    /// The device that has been silent for longest makes room.
    static constexpr std::size_t Most = 8, NameLength = 8;
};
