#pragma once

#include "ReplaceService.h"
#include "home/developer/DebugModes.h"
#include "home/screen/InAppUpdate.h"
#include "platform/Device.h"
#include "platform/Scenes.h"
#include "shared/services/Campaign.h"
#include "shared/services/DeveloperAids.h"
#include "shell/SceneManager.h"
#include "shell/developer/DeveloperAccess.h"

/// Fake of all services that the developers' screen can control. It records the calls as text, such as
/// "ping 192.0.2.1". The test triggers the answers.
struct FakeDeveloperServices : Object, AdUnits, TestCatalogues, InAppUpdate, Pings, Campaign {
    FakeDeveloperServices() {
        replaceService<AdUnits>(*this);
        replaceService<TestCatalogues>(*this);
        replaceService<InAppUpdate>(*this);
        replaceService<Pings>(*this);
        replaceService<Campaign>(*this);
        if (!app().scenes().has(SceneManager::onlineMatchSceneName1))
            app().scenes().add(SceneManager::onlineMatchSceneName1, [](Object&) {});
    }

    Ids unitIds() const override {
        std::string longId = "unit-0123456789012345/0123456789-"; // as long as real ones
        return {.banner = longId + "b",
                .rectangle = longId + "q",
                .reward = longId + "r",
                .rewardTimeline = longId + "t",
                .interstitial = longId + "i",
                .exitInterstitial = longId + "e",
                .computerInterstitial = longId + "c",
                .localInterstitial = longId + "l"};
    }
    void getOneTimeSaleDebug(const std::string& id) override { calls.push_back("one-time sale " + id); }
    void getSaleDataDebug(const std::string& id) override { calls.push_back("limited sale " + id); }
    void getShopData(const std::string& id, Reply<std::string>) override { calls.push_back("shop " + id); }
    void checkForUpdate() override { calls.push_back("check for update"); }
    void startUpdate(Reply<bool> done) override {
        calls.push_back("start update");
        finishDownload = done;
    }
    void completeUpdate() override { calls.push_back("complete update"); }
    void lookUp(const std::string& host, Reply<std::string> done) override {
        calls.push_back("look up " + host);
        answerLookUp = done;
    }
    void ping(const std::string& address, Reply<int> done) override {
        calls.push_back("ping " + address);
        answerPing = done;
    }
    bool hasLevels() const override { return true; }

    std::vector<std::string> calls;
    Reply<bool> finishDownload;
    Reply<std::string> answerLookUp;
    Reply<int> answerPing;
};

/// Opens the developers' screen as if the player had entered the right code.
inline DebugModes& openDebugScene() {
    developerAccess() = {.code = "code", .isGranted = true};
    sceneManager().GoToDebugScene();
    for (int frame = 0; frame < 2; ++frame) app().tick(0.05, app().utc());
    return dynamic_cast<DebugModes&>(*app().scenes().root()->children().at(0));
}

/// Opens one of the screens that newer ones have replaced.
inline void openOlderScreen(const std::string& screen) {
    auto& scene = openDebugScene();
    scene.olderBtn.press();
    dynamic_cast<Button&>(*scene.older.node(screen)).press();
    for (int frame = 0; frame < 3; ++frame) app().tick(0.05, app().utc());
}
