#pragma once

#include "platform/App.h"

#include <string>

/// Reports starts of the app and changes of account to the developers' log.
struct LaunchRows {
    void SendLoginAnalyticsAndBigQuery(const std::string& provider);
    void SendAppLaunchBigQueryData(const std::string& launchType);
    void SendGameLaunchBigQueryData();
    bool IsGameLaunchBigQueryDataSend = false;
};

inline LaunchRows& launchRows() { return app().singleton<LaunchRows>(); }
