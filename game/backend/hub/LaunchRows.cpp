#include "backend/hub/LaunchRows.h"

#include "records/AuthUser.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"

/// Logs a sign-in for the developers' statistics. `launchType` is null if only the event is logged.
void LaunchRows::SendLoginAnalyticsAndBigQuery(const std::string& provider) {
    static constexpr struct {
        const char *provider, *status, *launchType;
    } logins[] = {{AuthUser::Guest, "Guest", nullptr},
                  {AuthUser::SocialNetwork, "Facebook", "fb_login"},
                  {AuthUser::Apple, "Apple", "apple_login"}};
    for (auto& login : logins) {
        if (login.provider != provider) continue;
        logEvent("Auth_success", {{"status", login.status}});
        if (login.launchType) SendAppLaunchBigQueryData(login.launchType);
    }
}

void LaunchRows::SendAppLaunchBigQueryData(const std::string& launchType) {
    if (auto* log = find<MatchLog>()) log->SendGameLaunchData(launchType);
}

void LaunchRows::SendGameLaunchBigQueryData() {
    SendAppLaunchBigQueryData("app_launch");
    IsGameLaunchBigQueryDataSend = true;
}
