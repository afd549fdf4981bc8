#pragma once

#include "home/developer/InternetPanel.h"
#include "home/developer/TestError.h"
#include "records/GameTypes.h"

/// The second page of the developer's scene: switches, settings for matches, and tools.
class DebugSceneScript : public Group {
public:
    static constexpr AITier NoTier = AITier(-1);
    static constexpr double UpdateSeconds = 10;

    /// A text field with a button that applies the text.
    struct Entry : Input {
        using Input::Input;
        Button applyBtn{*this, "applyBtn"};
    };

    DebugSceneScript(Node& scene, const char* name, Text& status);

    /// Sets the computer opponent's strength while the developer mode is on. `NoTier` uses the player's own
    /// choice.
    void AITestingTier(AITier tier);
    void OpenInternetCheckPanel(bool on);

    Button closeBtn{*this, "closeBtn"};
    /// Hidden while `OpenInternetPanel` is shown.
    Group tools{*this, "tools"};
    InternetPanel OpenInternetPanel{*this, "OpenInternetPanel"};

    Toggle toggleFirebaseAnalyatics{tools, "toggleFirebaseAnalyatics"};
    Toggle toggleBigQueryLogging{tools, "toggleBigQueryLogging"};
    Toggle toggleEnableTutorial{tools, "toggleEnableTutorial"};
    Toggle toggleUnlockAssets{tools, "toggleUnlockAssets"};
    Toggle toggleBoardAids{tools, "toggleBoardAids"};

    Text aiTierTXT{tools, "aiTierTXT"};
    Button aiTierBtn{tools, "aiTierBtn"};
    Entry localPattern{tools, "localPattern"}, localPatternRot{tools, "localPatternRot"};
    Entry onlinePattern{tools, "onlinePattern"}, onlinePatternRot{tools, "onlinePatternRot"};

    Group catalogues{tools, "catalogues"};
    Entry limitedSale{catalogues, "limitedSale"}, ontTimeSale{catalogues, "ontTimeSale"};
    Entry shopCongifId{catalogues, "shopCongifId"};

    Button internetBtn{tools, "internetBtn"}, remoteConfigBtn{tools, "remoteConfigBtn"};
    Button updateBtn{tools, "updateBtn"};
    TestError CrashlyticsBtn, Crash, whileLoop;

private:
    void enabled() override;
    void connectSwitches();
    void connectPatterns();
    void connectCatalogues();

    void AITestingTier();
    void LogAllValuesFromRemoteConfig();
    void CheckAndUpdate();
    Routine WaitAndCheckForUpdate(double timeout);

    Text& status;
    /// Parent object of the routine that checks for updates. It belongs to the scene, so that the check
    /// continues while another page is shown.
    Object updateCheck;
};
