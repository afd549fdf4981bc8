#pragma once

enum class ENUM_Device_Type { None, Tablet, Phone, LowResPhone };

/// Distinguishes tablets from phones by the physical size of the screen. Layouts don't use this class: they
/// depend on the size of the window.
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
