#pragma once

#include "home/developer/DebugSceneScript.h"
#include "platform/Screen.h"

/// The developer's scene and its first page. The page has the switch for the developer mode, some of the
/// game's settings, and buttons for test errors. Its texts are always English.
class DebugModes : public Screen {
public:
    DebugModes();

    Button backBtn{*this, "backBtn"};
    /// Buttons that open the pages `prev`, `next` and `older`.
    Button prevBtn{*this, "prevBtn"}, nextBtn{*this, "nextBtn"}, olderBtn{*this, "olderBtn"};
    /// A message about what the last pressed button has done, such as "Stored".
    Text status{*this, "status"};

    Group prev{*this, "prev"};
    DebugSceneScript next{*this, "next", status};
    /// One button for each screen that a newer screen has replaced. The old screens can't be opened in any
    /// other way.
    Group older{*this, "older"};

    // --- First page

    Toggle DevModeOnOff{prev, "DevModeOnOff"};
    Text LevelFileName{prev, "LevelFileName"};
    /// An id that developers can store on the device. The game doesn't use it.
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
