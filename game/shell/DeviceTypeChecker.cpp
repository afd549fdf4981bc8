/*
 * Classifies the device by its screen size and density, read again at each call.
 */
#include "shell/DeviceTypeChecker.h"

#include "platform/App.h"
#include "platform/Device.h"

#include <algorithm>
#include <cmath>

double DeviceTypeChecker::DeviceDiagonalSizeInInches() {
    auto& device = app().device();
    return std::hypot(device.width, device.height) / device.dpi;
}

ENUM_Device_Type DeviceTypeChecker::GetDeviceType() {
    auto [shortSide, longSide] = std::minmax({app().device().width, app().device().height});
    // A 6.7-inch screen of 1080 x 2400 is still a phone, because 2400 exceeds twice 1080.
    bool isTablet = DeviceDiagonalSizeInInches() > TabletDeviceDiagonalInches && longSide < 2 * shortSide;
    return isTablet ? ENUM_Device_Type::Tablet : ENUM_Device_Type::Phone;
}

bool DeviceTypeChecker::IsLongDevice() {
    // 1080 x 2340 gives 46, which counts as long. In landscape the value exceeds 100, so the
    // result is false.
    double widthPercent = std::round(100.0 * app().device().width / app().device().height);
    return widthPercent >= 45 && widthPercent <= 49; // of the height
}
