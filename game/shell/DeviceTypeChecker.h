#pragma once

enum class ENUM_Device_Type { None, Tablet, Phone, LowResPhone };

/// What kind of screen the game runs on. Screens fit themselves to their window; this is for what depends on
/// the device in the player's hands.
struct DeviceTypeChecker {
    static constexpr double TabletDeviceDiagonalInches = 6.5;
    /// Phones above it are large ones.
    static constexpr double PhoneDeviceDiagonalInches = 5.5;

    static double DeviceDiagonalSizeInInches();
    /// A tablet or a phone.
    static ENUM_Device_Type GetDeviceType();
    /// A tall, narrow phone.
    static bool IsLongDevice();
};
