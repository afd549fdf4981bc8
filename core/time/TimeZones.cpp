#include "time/TimeZones.h"

#include "platform/App.h"
#include "platform/Device.h"

namespace {

struct Zone {
    int hours, minutes;
    const char* name;
    constexpr int offset() const { return hours * 3600 + minutes * 60; }
};
constexpr Zone zones[] = {
    {-12, 0, "Etc/GMT+12"},        {-11, 0, "Etc/GMT+11"},
    {-10, 0, "America/Adak"},      {-9, -30, "Pacific/Marquesas"},
    {-9, 0, "America/Anchorage"},  {-8, 0, "America/Dawson"},
    {-7, 0, "America/Boise"},      {-6, 0, "America/Bahia_Banderas"},
    {-5, 0, "America/Atikokan"},   {-4, 0, "America/Anguilla"},
    {-3, -30, "America/St_Johns"}, {-3, 0, "America/Araguaina"},
    {-2, 0, "America/Noronha"},    {-1, 0, "America/Scoresbysund"},
    {0, 0, "Africa/Abidjan"},      {1, 0, "Africa/Algiers"},
    {2, 0, "Africa/Blantyre"},     {3, 0, "Africa/Addis_Ababa"},
    {3, 30, "Asia/Tehran"},        {4, 0, "Asia/Baku"},
    {4, 30, "Asia/Kabul"},         {5, 0, "Antarctica/Mawson"},
    {5, 30, "Asia/Kolkata"},       {5, 45, "Asia/Kathmandu"},
    {6, 0, "Antarctica/Vostok"},   {6, 30, "Asia/Rangoon"},
    {7, 0, "Antarctica/Davis"},    {8, 0, "Antarctica/Casey"},
    {8, 45, "Australia/Eucla"},    {9, 0, "Asia/Chita"},
    {9, 30, "Australia/Adelaide"}, {10, 0, "Antarctica/DumontDUrville"},
    {10, 30, "Australia/LHI"},     {11, 0, "Antarctica/Macquarie"},
    {12, 0, "Antarctica/McMurdo"}, {12, 45, "NZ-CHAT"},
    {13, 0, "Etc/GMT-13"},         {14, 0, "Etc/GMT-14"},
};

} // namespace

const char* TimeZones::getTimeZone() {
    // Prefer the current offset, because it includes daylight saving time. With the standard offset, the
    // player's day would begin at 1 a.m. in summer.
    auto& device = app().device();
    for (int offset : {device.utcOffsetNow, device.utcOffset})
        for (auto& zone : zones)
            if (zone.offset() == offset) return zone.name;
    return "";
}

int TimeZones::offsetOf(std::string_view name) {
    for (auto& zone : zones)
        if (zone.name == name) return zone.offset();
    return 0;
}
