#pragma once

#include <cstddef>

/// Lets a device find out whether the server has received its last write to the stats record. Each device
/// numbers its writes, and stores the latest number in the record.
struct DeviceMarks {
    static constexpr const char* Key = "k";
    /// Largest number of devices in a stats record, and of characters in a device's name. If the record is
    /// full, a new device replaces the one with the oldest write.
    static constexpr std::size_t MaxDevices = 8, NameLength = 8;
};
