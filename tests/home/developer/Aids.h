#pragma once

#include "StandIn.h"
#include "home/developer/DebugModes.h"
#include "home/screen/InAppUpdate.h"
#include "platform/Device.h"
#include "platform/Scenes.h"
#include "shared/services/Campaign.h"
#include "shared/services/DeveloperAids.h"
#include "shell/SceneManager.h"
#include "shell/developer/DeveloperAccess.h"

/// Fake of all services that the developers' screen can control. It records the calls, and the test triggers
/// the answers.
struct Aids : Object, AdUnits, TestCatalogues, InAppUpdate, Pings, Campaign {
    Aids() {
        standIn<AdUnits>(*this);
        standIn<TestCatalogues>(*this);
        standIn<InAppUpdate>(*this);
        standIn<Pings>(*this);
        standIn<Campaign>(*this);
        if (!app().scenes().has(SceneManager::onlineMatchSceneName1))
            app().scenes().add(SceneManager::onlineMatchSceneName1, [](Object&) {});
    }

    Ids unitIds() const override {
        std::string of = "unit-0123456789012345/0123456789-";
        return {of + "b", of + "q", of + "r", of + "t", of + "i", of + "e", of + "c", of + "l"};
    }
    void getOneTimeSaleDebug(const std::string& id) override { asked.push_back("once " + id); }
    void getSaleDataDebug(const std::string& id) override { asked.push_back("limited " + id); }
    void getShopData(const std::string& id, Reply<std::string>) override { asked.push_back("shop " + id); }
    void checkForUpdate() override { asked.push_back("check"); }
    void startUpdate(Reply<bool> done) override {
        asked.push_back("start");
        downloaded = done;
    }
    void completeUpdate() override { asked.push_back("complete"); }
    void lookUp(const std::string& host, Reply<std::string> done) override {
        asked.push_back("look up " + host);
        found = done;
    }
    void ping(const std::string& address, Reply<int> done) override {
        asked.push_back("ping " + address);
        echoed = done;
    }
    bool hasLevels() const override { return true; }

    std::vector<std::string> asked;
    Reply<bool> downloaded;
    Reply<std::string> found;
    Reply<int> echoed;
};

/// Opens the developers' screen as if the player had entered the right code.
inline DebugModes& openDebugScene() {
    developerAccess() = {.code = "code", .isGranted = true};
    sceneManager().GoToDebugScene();
    for (int frame = 0; frame < 2; ++frame) app().tick(0.05, app().utc());
    return dynamic_cast<DebugModes&>(*app().scenes().root()->children().at(0));
}

inline void openOlder(const std::string& screen) {
    auto& scene = openDebugScene();
    scene.olderBtn.press();
    dynamic_cast<Button&>(*scene.older.node(screen)).press();
    for (int frame = 0; frame < 3; ++frame) app().tick(0.05, app().utc());
}
