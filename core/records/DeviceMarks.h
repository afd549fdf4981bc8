#pragma once

#include <cstddef>

/// Lets a device find out which of its writes to the stats record have reached the server. Each device
/// numbers its writes, and the number is stored with the written values. So an app that was closed before it
/// received an answer can still check whether the write was committed.
struct DeviceMarks {
    static constexpr const char* Key = "k";
    /// Limits for the number of devices and the length of their names. If there are too many devices, the one
    /// with the oldest write is removed.
    static constexpr std::size_t Most = 8, NameLength = 8;
};
