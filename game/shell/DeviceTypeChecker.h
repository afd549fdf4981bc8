#pragma once

enum class ENUM_Device_Type { None, Tablet, Phone, LowResPhone };

/// Classifies the device by the size and shape of its screen. Layouts must not use this class, because they
/// adapt to the size of the window.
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
