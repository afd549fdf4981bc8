#include "home/developer/DebugSceneScript.h"

#include "backend/cloud/Cloud.h"
#include "home/screen/InAppUpdate.h"
#include "match/board/BoardPrefs.h"
#include "match/computer/ComputerPrefs.h"
#include "platform/Device.h"
#include "platform/Numbers.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/DeveloperAids.h"
#include "shared/session/DeveloperSwitches.h"
#include "shell/SceneManager.h"

namespace {

struct Pattern {
    DebugSceneScript::Entry DebugSceneScript::*entry;
    const Pref<int>& stored;
};
const Pattern patterns[] = {
    {&DebugSceneScript::localPattern, Prefs::TokenSetNoOffline},
    {&DebugSceneScript::localPatternRot, Prefs::TokenRotaionOffline},
    {&DebugSceneScript::onlinePattern, Prefs::TokenSetNoOnline},
    {&DebugSceneScript::onlinePatternRot, Prefs::TokenRotaionOnline},
};

/// Returns the strength of the computer opponent: the one that a developer has chosen, or else the player's.
AITier testedTier() {
    return Prefs::AITierTesting.get() == DebugSceneScript::NoTier ? Prefs::AITier.get()
                                                                  : Prefs::AITierTesting.get();
}

std::string crashMessage() {
    if (app().device().os == 'a') return TestError::OfTheBridge;
    return "Crash Genereted Mannauly. at time " + std::to_string(app().utc());
}

} // namespace

DebugSceneScript::DebugSceneScript(Node& scene, const char* name, Text& status)
    : Group(scene, name),
      // The next three buttons send a test error report. They don't crash the app.
      CrashlyticsBtn(tools, "CrashlyticsBtn", status, crashMessage),
      Crash(tools, "Crash", status, "Test error: out of memory"),
      whileLoop(tools, "whileLoop", status, "Test error: a loop without end"), status(status),
      // `updateCheck` belongs to the scene, so that the check continues on other pages.
      updateCheck(scene) {
    connectSwitches();
    connectPatterns();
    connectCatalogues();
    closeBtn.onClick = [] { sceneManager().GoToMainMenu(); };
    aiTierBtn.onClick = [this] { AITestingTier(); };
    remoteConfigBtn.onClick = [this] { LogAllValuesFromRemoteConfig(); };
    updateBtn.onClick = [this] { CheckAndUpdate(); };
    updateBtn.show(find<InAppUpdate>() != nullptr);
    internetBtn.onClick = [this] { OpenInternetCheckPanel(true); };
    internetBtn.show(find<Pings>() != nullptr);
    OpenInternetPanel.closeBtn.onClick = [this] { OpenInternetCheckPanel(false); };
    OpenInternetCheckPanel(false);
}

/// Shows the current settings when the page opens.
void DebugSceneScript::enabled() {
    toggleFirebaseAnalyatics.isOn = developerSwitches().printFirebaseAnalytics;
    toggleBigQueryLogging.isOn = developerSwitches().printBigQueryLogging;
    toggleBoardAids.isOn = developerSwitches().showBoardAids;
    toggleEnableTutorial.isOn = Prefs::EnableTutorials.get();
    toggleUnlockAssets.isOn = Prefs::ToggleUnlockAssets.get() == 1;
    // Each `entry` is a text field for how the tokens are arranged in new matches.
    for (auto& [entry, stored] : patterns) (this->*entry).text = std::to_string(stored.get());
    // Shows the strength of the computer opponent, and also stores it as the strength to test.
    AITestingTier(Prefs::DevModeOn ? testedTier() : Prefs::AITier.get());
}

void DebugSceneScript::OpenInternetCheckPanel(bool on) {
    status = "";
    OpenInternetPanel.show(on);
    tools.show(!on);
}

// --- Switches and fields

void DebugSceneScript::connectSwitches() {
    const std::pair<Toggle&, void (*)(bool)> switches[] = {
        {toggleFirebaseAnalyatics, [](bool on) { developerSwitches().printFirebaseAnalytics = on; }},
        {toggleBigQueryLogging, [](bool on) { developerSwitches().printBigQueryLogging = on; }},
        {toggleEnableTutorial, [](bool on) { Prefs::EnableTutorials = on; }},
        {toggleUnlockAssets, [](bool on) { Prefs::ToggleUnlockAssets = int(on); }},
        {toggleBoardAids, [](bool on) { developerSwitches().showBoardAids = on; }},
    };
    for (auto& [toggle, set] : switches) toggle.isOn.onChange.connect(this, set);
}

/// Connects the fields that choose the arrangement of the tokens in the next match, and its rotation.
void DebugSceneScript::connectPatterns() {
    for (auto& pattern : patterns)
        (this->*pattern.entry).applyBtn.onClick = [this, &pattern] {
            auto number = numberOf<int>((this->*pattern.entry).text.get());
            if (number) pattern.stored = *number;
            status = number ? "Stored: " + std::to_string(*number) : "Not stored: not a whole number";
        };
    for (auto* online : {&onlinePattern, &onlinePatternRot})
        online->show(app().scenes().has(SceneManager::onlineMatchSceneName1));
}

/// Connects the fields that load a sale or a shop by its id, to try it out.
void DebugSceneScript::connectCatalogues() {
    const std::pair<Entry&, void (*)(TestCatalogues&, const std::string&)> fetches[] = {
        {limitedSale,
         [](auto& shop, auto& id) {
             developerSwitches().printLimitedSale = true; // writes the loaded sale to the log
             shop.getSaleDataDebug(id);
         }},
        {ontTimeSale,
         [](auto& shop, auto& id) {
             developerSwitches().printOnetimeSale = true;
             shop.getOneTimeSaleDebug(id);
         }},
        {shopCongifId, [](auto& shop, auto& id) { shop.getShopData(id, {}); }},
    };
    for (auto& row : fetches)
        row.first.applyBtn.onClick = [this, &id = row.first.text.get(), fetch = row.second] {
            auto* shop = find<TestCatalogues>();
            if (!shop || id.empty()) return;
            fetch(*shop, id);
            status = "The catalogue has been asked for";
        };
    catalogues.show(find<TestCatalogues>() != nullptr);
}

// --- Strength of the computer opponent

/// Selects the next harder computer opponent. The easiest one follows after the hardest one.
void DebugSceneScript::AITestingTier() {
    auto tier = testedTier();
    bool hasHarderTier = tier >= AITier::OLD && tier < AITier::HARD;
    AITestingTier(hasHarderTier ? AITier(int(tier) + 1) : AITier::OLD);
}

void DebugSceneScript::AITestingTier(AITier tier) {
    Prefs::AITierTesting = tier;
    aiTierTXT =
        "Current AI: " + std::string(nameOf(testedTier())) + (Prefs::DevModeOn ? "" : " (Enable DevMode)");
}

// --- Tools

void DebugSceneScript::LogAllValuesFromRemoteConfig() {
    auto settings = cloud().config.all();
    for (auto& [key, value] : settings) {
        // Players may share their logs, so the logs must not contain API keys of other companies.
        bool isSecret = (key + value).find("API_KEY") != std::string::npos;
        logLine("remote configuration: " + key + " = " + (isSecret ? "(withheld)" : value));
    }
    status = std::to_string(settings.size()) + " values are in the log";
}

void DebugSceneScript::CheckAndUpdate() {
    auto* store = find<InAppUpdate>();
    if (!store || updateCheck.isRunning("WaitAndCheckForUpdate")) return;
    store->checkForUpdate();
    updateCheck.run("WaitAndCheckForUpdate", WaitAndCheckForUpdate(UpdateSeconds));
}

/// Waits until the store has found a newer version of the app, and then installs it.
Routine DebugSceneScript::WaitAndCheckForUpdate(double timeout) {
    for (; timeout > 0; timeout -= app().frameTime()) {
        bool hasVersion = foundUpdate().UPDATE_VERSION != -1; // -1 until the store has answered
        if (foundUpdate().IS_ANDROID_UPDATE_AVAILABLE && hasVersion) {
            if (auto* store = find<InAppUpdate>()) store->update(this);
            co_return;
        }
        co_await nextFrame();
    }
}
