#pragma once

#include "platform/App.h"

#include <string>

/// What the makers' log is told of starts of the game and changes of account.
struct LaunchRows {
    void SendLoginAnalyticsAndBigQuery(const std::string& provider);
    void SendAppLaunchBigQueryData(const std::string& launchType);
    void SendGameLaunchBigQueryData();
    bool IsGameLaunchBigQueryDataSend = false;
};

/// Those of the running game.
inline LaunchRows& launchRows() { return app().the<LaunchRows>(); }
