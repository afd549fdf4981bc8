#include "backend/notifications/LocalNotificationManager.h"

#include "platform/Texts.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/League.h"

namespace {

struct Terms {
    const char *title, *text;
};

constexpr Terms LeagueOver{"checkLeagueRank", "checkLeagueRank"},
    LeagueWon{"congratsYouWon", "leagueRank_1_msg"}, LeagueResults{"resultsOut", "checkLeagueRank"};

/// Texts of the notification that a league ends soon: for a player without a rank, for the first in the
/// league, and for all others.
constexpr Terms LeagueEnding[] = {
    {"onlyFewHours", "secureLeagueBadge"},
    {"whoWin", "leagueWinnerAnticipation"},
    {"fewHoursLeft", "leaguePlayInvite"},
};

} // namespace

LocalNotificationManager::LocalNotificationManager() {
    provide<LocalNotificationManager>(*this);
    // These preferences contain the id of a scheduled notification, or 0 if none is scheduled.
    center.onDelivered.connect(this, [](const Notification& delivered) {
        if (delivered.channel == LuckySpin_ChannelId) Prefs::IsLuckyNotifyMe = 0;
        if (delivered.channel == DailySpin_ChannelId) Prefs::IsDailyNotifyMe = 0;
        if (delivered.channel == Reward_ChannelId) Prefs::IsRewardNotifyMe = 0;
        if (delivered.channel == SuperShot_ChannelId) Prefs::IsSuperShotNotifyMe = 0;
    });
}

LocalNotificationConfig LocalNotificationManager::localNotif_Config() {
    return readRecordText<LocalNotificationConfig>(Prefs::LocalNotificationConfig.get())
        .value_or(LocalNotificationConfig{});
}

int LocalNotificationManager::SendLocalNotification(int64_t fireTime, const std::string& channelId,
                                                    const std::string& titleTerm,
                                                    const std::string& textTerm) {
    auto& texts = app().singleton<Texts>();
    int id = center.schedule({.channel = channelId,
                              .title = texts.translate(titleTerm).value_or(titleTerm),
                              .text = texts.translate(textTerm).value_or(textTerm),
                              .fireTime = fireTime});
    // Stores the id, so that the notification can be cancelled. For other channels, the callers store it.
    if (channelId == LeaugeOver_ChannelId) Prefs::IsLeaugeOverNotifyMe1 = id; // says that the league is over
    if (channelId == LeaugeEnd_ChannelId) Prefs::IsLeaugeEndNotifyMe1 = id; // says that the league ends soon
    return id;
}

void LocalNotificationManager::withRank(std::function<void(int)> onRank) {
    auto onReply = [onRank](std::optional<LeaderboardRankResponse> answer) {
        if (answer && answer->status) onRank(answer->rank);
    };
    if (auto* league = find<LeagueRank>()) league->GetLeagueLeaderboardRank({this, onReply});
}

void LocalNotificationManager::SendLeaugeOverNotification(int64_t fireTime) {
    SendLocalNotification(fireTime, LeaugeOver_ChannelId, LeagueOver.title, LeagueOver.text);
    withRank([this, fireTime](int rank) {
        auto& terms = rank == 1 ? LeagueWon : LeagueResults;
        if (rank > 0) SendLocalNotification(fireTime, LeaugeOver_ChannelId, terms.title, terms.text);
    });
}

void LocalNotificationManager::SendLeaugeEndNotification(int64_t fireTime) {
    withRank([this, fireTime](int rank) {
        int textIndex = std::clamp(rank, 0, 2); // 0 without a rank, 1 for the first player, 2 for all others
        auto& terms = LeagueEnding[textIndex];
        SendLocalNotification(fireTime, LeaugeEnd_ChannelId, terms.title, terms.text);
    });
}

int LocalNotificationManager::TestLocalNotification() {
    return center.schedule(
        {.channel = "TestId",
         .title = "this is Test title",
         .text = "this is body msg for testing of Carrom Project by orvane to test Notification",
         .fireTime = app().utc() + 60'000,
         .repeatSeconds = 20});
}
