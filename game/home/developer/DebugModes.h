#pragma once

#include "home/developer/DebugSceneScript.h"
#include "platform/Screen.h"

/// The developer's scene and its first page: the developer mode's switch, what the game runs with, and test
/// errors. Its texts are English, in any language.
class DebugModes : public Screen {
public:
    DebugModes();

    Button backBtn{*this, "backBtn"};
    /// To each of its pages.
    Button prevBtn{*this, "prevBtn"}, nextBtn{*this, "nextBtn"}, olderBtn{*this, "olderBtn"};
    /// What came of the last press, where nothing else shows it.
    Text status{*this, "status"};

    Group prev{*this, "prev"};
    DebugSceneScript next{*this, "next", status};
    /// A button for each screen that another one has replaced, with its name. No other way leads there.
    Group older{*this, "older"};

    // --- On the first page

    Toggle DevModeOnOff{prev, "DevModeOnOff"};
    Text LevelFileName{prev, "LevelFileName"};
    /// Kept for who looks after the databases.
    DebugSceneScript::Entry databasefield{prev, "databasefield"};
    Group adIds{prev, "adIds"};
    Text BannerId{adIds, "BannerId"}, InterstitialId{adIds, "InterstitialId"},
        RectangleId{adIds, "RectangleId"};
    Text RewardId{adIds, "RewardId"}, RewardId3{adIds, "RewardId3"};
    Button TestNotificationBtn{prev, "TestNotificationBtn"};
    TestError ThrowCrash{prev, "ThrowCrash", status, "Test exception please ignore 2"};
    TestError CrashNativeCode{prev, "CrashNativeCode", status, TestError::OfTheBridge};
    TestError ProcessCrash{prev, "ProcessCrash", status, "Test error: the process ends"};
    TestError NullPointerException{prev, "NullPointerException", status, "Test error: a null pointer"};

    bool back() override;

private:
    void ShowDevMode();
    void DevModeOff();
    void HideDevMode();
    void TestNotification();
    void addOlderScreens();
    void showPage(Node& page);
};
