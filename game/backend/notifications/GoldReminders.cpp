#include "backend/notifications/GoldReminders.h"

#include "backend/notifications/LocalNotificationManager.h"
#include "platform/Numbers.h"
#include "records/GoldRoomData.h"
#include "shared/prefs/RoomPrefs.h"
#include "time/Dates.h"
#include "time/DaySlots.h"

#include <sstream>

namespace {

/// Returns today's date as "dd-MM-yyyy", by the device's calendar.
std::string todayText() {
    auto day = Dates::GetCurrentDateLocal();
    std::ranges::replace(day, '/', '-');
    return day;
}

std::vector<std::string> splitList(const std::string& list) {
    std::vector<std::string> entries;
    std::istringstream rest(list);
    for (std::string entry; std::getline(rest, entry, ',');) entries.push_back(entry);
    return entries;
}

} // namespace

void GoldReminders::SendGoldMode_Notification(bool oncePerDay) {
    auto* notifications = find<LocalNotificationManager>();
    if (!isStartSetNotification || !notifications) return; // the home screen wasn't opened yet
    auto room = readRecordText<GoldRoomData>(Prefs::GoldModePrefs.get());
    if (!room || !room->goldModeActive) return;
    bool wasScheduledToday = Prefs::IsGoldModeNotifyMe == todayText();
    if (oncePerDay && wasScheduledToday) return;

    // Despite the names, the list contains the notifications' ids.
    for (auto& entry : splitList(Prefs::GoldModeChannelList))
        if (auto id = numberOf<int>(entry)) notifications->Cancel_LocalNotification_By_ChannelId(*id);
    Prefs::GoldModeChannelList = "";

    auto starts = splitList(room->goldStartNew); // the times of day at which the gold room opens
    for (size_t i = 0; i < starts.size(); ++i)
        if (auto start = timeOfDay(app().utc(), starts[i]))
            SendLocalNotificationSendGoldMode(*start, Gold_ChannelId + std::to_string(i));
}

void GoldReminders::SendLocalNotificationSendGoldMode(int64_t fireTime, const std::string& channelId) {
    auto* notifications = find<LocalNotificationManager>();
    if (!notifications || fireTime < app().utc()) return;
    Prefs::IsGoldModeNotifyMe = todayText();
    int id =
        notifications->SendLocalNotification(fireTime, channelId, "Gold_Room_is_LIVE", "Gold_Notify_msg");
    Prefs::GoldModeChannelList = Prefs::GoldModeChannelList.get() + std::to_string(id) + ",";
}
