#pragma once

enum class ENUM_Device_Type { None, Tablet, Phone, LowResPhone };

/// Classifies the device by the physical size of its screen. Layouts depend on the size of the window
/// instead.
struct DeviceTypeChecker {
    static constexpr double TabletDeviceDiagonalInches = 6.5;
    /// Phones with a larger diagonal count as large phones.
    static constexpr double PhoneDeviceDiagonalInches = 5.5;

    static double DeviceDiagonalSizeInInches();
    /// Returns `Tablet` or `Phone`.
    static ENUM_Device_Type GetDeviceType();
    /// Returns whether the device is a tall, narrow phone.
    static bool IsLongDevice();
};
