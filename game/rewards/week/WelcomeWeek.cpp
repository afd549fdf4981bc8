#include "rewards/week/WelcomeWeek.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/notifications/LocalNotificationManager.h"
#include "platform/Json.h"
#include "platform/Texts.h"
#include "rewards/spins/RewardReminders.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "store/assets/AssetsManager.h"
#include "time/Spans.h"
#include "time/TimeZones.h"

namespace {

/// Result codes of the server: the player has just got a gift, has already got today's gift, or the week is
/// over.
constexpr int GivenNow = 200, NothingNew = 201, AllOver = 202;

constexpr const char *DayChannel = "Seven Days Reward", *MissChannel = "Seven Days Miss Reward";

/// Returns the id of the notification, or 0 if the app can't show notifications.
int scheduleReminder(const char* channel, int64_t at, const std::string& term,
                     const Texts::Parameters& parameters) {
    auto* notifications = find<LocalNotificationManager>();
    if (!notifications) return 0;
    auto& texts = app().singleton<Texts>();
    // `at` is in server time, but notifications need device time.
    return notifications->center.schedule({.channel = channel,
                                           .title = texts.translate("Rookie Rewards!").value_or(""),
                                           .text = texts.translate(term, parameters).value_or(""),
                                           .fireTime = app().utc() + at - serverNow()});
}

} // namespace

WelcomeWeek::WelcomeWeek() { provide(*this); }

void WelcomeWeek::started() {
    if (Prefs::RewardDayClaim.get().size() != Days) RewardDayClaimDefault();
}

// --- The state of the week

void WelcomeWeek::GetSevenDaysRewardCloudData() {
    if (!AssetsManager::isActive() || hub().getCurrentUserId().empty()) return;
    auto onReply = [this, user = hub().getCurrentUserId()](Snapshot reply) {
        if (user == hub().getCurrentUserId()) applyReply(reply);
    };
    cloud().call("assetStoreRelateFunctions-sevenDayReward",
                 {{"tz", TimeZones::getTimeZone()}, {"v", CommonUtill::GetVersionCode()}}, {this, onReply});
}

void WelcomeWeek::applyReply(const Snapshot& reply) {
    if (!reply.ok()) return; // the last known state stays
    auto result = reply.as<SevenDaysRewardData>();
    freshState.setExpiry(result ? result->ends : 0); // requests the next gift when the day ends
    Is7DaysHomeBtnActive = result && (result->code == GivenNow || result->code == NothingNew);
    if (Is7DaysHomeBtnActive) {
        Prefs::SevenDayRewardData = reply.json();
        SevenDaysRewardClassData = std::move(*result);
        DayNumber = GetDayNumber(valueInReply("cday")); // the current day, "d1" to "d7"
        SevenDayRewardNotification();                   // schedules reminders for the next days
        if (SevenDaysRewardClassData.code == GivenNow && DayNumber > 0) {
            // The gift is new. But an account on another server may have left this mark on the device.
            setOpened(DayNumber, false);
            auto number = std::to_string(DayNumber);
            logEvent("WR_Claim", {{"D" + number + "_claim", "Welcome reward claimed on day " + number}});
            assetsManager().GetUserAssetsData();
        }
    } else if (result && result->code == AllOver) {
        Prefs::IsAll7RewardCollected = true;
        cancelReminders();
    }
    CanShow7DaysRewardPopup(Is7DaysHomeBtnActive); // despite its name, notifies the listeners
}

/// Despite its name, deletes everything that this device knows about the welcome week.
void WelcomeWeek::RewardDayClaimDefault() {
    Prefs::RewardDayClaim = std::vector<bool>(Days);
    Prefs::SevenDayRewardData = "";
    Prefs::IsAll7RewardCollected = false;
    cancelReminders();
    SevenDaysRewardClassData = {};
    DayNumber = 0;
    Is7DaysHomeBtnActive = false;
    freshState.setExpiry(0);
    CanShow7DaysRewardPopup(/*isWeekRunning=*/false); // despite its name, notifies the listeners
}

std::string WelcomeWeek::valueInReply(const std::string& key) const {
    auto* found = SevenDaysRewardClassData.data.find(key);
    return found ? *found : "";
}

int WelcomeWeek::GetDayNumber(const std::string& day) {
    constexpr int NoDay = -1;
    bool isDay = day.size() == 2 && day[0] == 'd' && day[1] >= '1' && day[1] <= '0' + Days; // "d1" to "d7"
    return isDay ? day[1] - '0' : NoDay;
}

int WelcomeWeek::assetOf(int day) const { return std::atoi(valueInReply("d" + std::to_string(day)).c_str()); }

/// Returns the state of a day's gift. The server sends the gift's id for each day, and the state for each id.
WelcomeWeek::Gift WelcomeWeek::giftOf(int day) const {
    auto assetId = std::to_string(assetOf(day));
    int state = std::atoi(valueInReply(assetId).c_str());
    return Gift(std::clamp(state, int(Gift::ToCome), int(Gift::Given)));
}

// --- Opening a gift

bool WelcomeWeek::isWrapped(int day) const {
    auto opened = Prefs::RewardDayClaim.get();
    opened.resize(Days);
    return day > 0 && giftOf(day) == Gift::Given && !opened[size_t(day - 1)];
}

void WelcomeWeek::openGift(int day) {
    if (!isWrapped(day)) return;
    setOpened(day, true);
    CanShow7DaysRewardPopup(Is7DaysHomeBtnActive);
}

void WelcomeWeek::setOpened(int day, bool isOpened) {
    auto opened = Prefs::RewardDayClaim.get();
    opened.resize(Days);
    opened[size_t(day - 1)] = isOpened;
    Prefs::RewardDayClaim = opened;
}

// --- Reminders

/// Schedules two reminders: one for tomorrow's gift, and one a day later in case the player misses that gift.
/// Cancels older reminders.
void WelcomeWeek::SevenDayRewardNotification() {
    cancelReminders();
    Send7DaysRewardLocalNotification();
    auto midnight = SevenDaysRewardClassData.ends;
    bool hasGiftAfterTomorrow = DayNumber < Days - 1;
    if (hasGiftAfterTomorrow && midnight)
        Prefs::IsSevenDayRewardMissNotify =
            scheduleReminder(MissChannel, midnight + Span::Day, "dont_worry_we_got_you_covered", {});
}

void WelcomeWeek::Send7DaysRewardLocalNotification(Reply<> done) {
    RewardReminders::cancel(Prefs::IsSevenDayRewardNotify);
    int nextDay = std::max(0, DayNumber) + 1; // `DayNumber` is 0 or -1 before the first gift
    auto midnight = SevenDaysRewardClassData.ends;
    if (nextDay <= Days && midnight)
        Prefs::IsSevenDayRewardNotify =
            scheduleReminder(DayChannel, midnight, "hey_zelvar_your_day_X_special_reward_is_ready",
                             {{"param1", std::to_string(nextDay)}});
    done();
}

void WelcomeWeek::cancelReminders() {
    RewardReminders::cancel(Prefs::IsSevenDayRewardNotify);
    RewardReminders::cancel(Prefs::IsSevenDayRewardMissNotify);
}
