#include "backend/login/SignInWorld.h"
#include "home/floating/FloatingWeb.h"
#include "home/screen/InAppUpdate.h"
#include "home/screen/MainMenuUI.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "server/numbers/SocialAccount.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/HomeSales.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "store/pictures/ImageDownloader.h"

using testing::IsEmpty;

namespace {

/// Fake of the services that a tap on the floating icon can open. `came` records which services were opened.
struct Places : Object, DeviceActions, HomeSales, InAppUpdate {
    Places() {
        standIn<DeviceActions>(*this);
        standIn<HomeSales>(*this);
        standIn<InAppUpdate>(*this);
        foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = true;
        app().scenes().add(SceneManager::settingSceneName, [this](Object&) { came += "settings"; });
        app().scenes().onLoaded = [this] {
            if (auto* home = find<HomeScreen>()) furnish(*home);
        };
    }
    void furnish(HomeScreen& home) {
        for (auto [way, name] :
             {std::pair{HomeMode::Gold, "gold"}, {HomeMode::Live, "live"}, {HomeMode::Private, "private"}})
            home.addMode(way, name, "", "HOME").onClick = [this, name = name] { came += name; };
    }

    void openLink(const std::string& address) override { came += address.substr(0, address.find('@')); }
    void share(const SharedContent&) override {}
    bool hasApp(const std::string&) const override { return false; }
    void capture(const std::string&, Reply<bool>) override {}
    void quit() override {}
    bool isSaleActive() const override { return hasSale; }
    void showSalePopup() override { came += "sale"; }
    std::optional<std::string> oneTimeProduct() const override { return product; }
    void OnBtnClick_OneTimeSale() override { came += "one-time sale"; }
    void checkForUpdate() override {}
    void startUpdate(Reply<bool> done) override { downloaded = done; }
    void completeUpdate() override { came += "updated"; }

    std::string came;
    bool hasSale = true;
    std::optional<std::string> product = "coins_25000";
    Reply<bool> downloaded;
};

struct FloatingTest : SignInWorld {
    Game& game = guest(true);
    Game::In in{game};
    FloatingWeb& web = app().make<FloatingWeb>();

    FloatingTest() { hub().isfirstSessionDone = false; } // keeps home's popups from covering the icon

    /// Returns the floating icon on the home screen, or null if the icon isn't visible.
    static FloatingAction* icon() {
        auto* manager = findScreen<FloatingIconManager>();
        return manager && manager->IsActive() ? &manager->FloatingIcon : nullptr;
    }
    FloatingAction* visit(const FloatingAction::FloatingIconData& data) {
        openHomeWith(data);
        wait(1);
        return icon();
    }
    FloatingAction* visit(const char* action, int type = 1) {
        return visit({1, FloatingWeb::Address, "new", type, action});
    }
    void tap() {
        ASSERT_TRUE(icon());
        press(*icon(), 1);
    }
};

TEST_F(FloatingTest, EachActionCodeOpensItsScreen) {
    auto& places = app().make<Places>();
    const struct {
        const char *code, *came;
        int page = TabNumber::Home;
    } codes[] = {{"if", "", TabNumber::Friends},
                 {"ft", "", TabNumber::Friends},
                 {"os", "", TabNumber::Shop},
                 {"gg", "gold"},
                 {"gmp", "live"},
                 {"gpr", "private"},
                 {"am", "mailto:support"},
                 {"sl", "sale"},
                 {"ots", "one-time sale"},
                 {"fc", "", TabNumber::Reward},
                 {"", ""},
                 {"unknown", ""}};
    for (auto& [code, came, page] : codes) {
        SCOPED_TRACE(code);
        userPrefs().TabNumber = TabNumber::Home;
        visit(code);
        tap();
        EXPECT_EQ(std::exchange(places.came, ""), came);
        EXPECT_EQ(openScreen<MainMenuUI>().tabViewScroll.CurrentPageNumber(), page);
        EXPECT_TRUE(icon());
    }
    for (auto* code : {"gc", "gl", "gt"}) {
        visit(code);
        tap();
        EXPECT_TRUE(findScreen<ChooseModePopUp>()) << code;
        EXPECT_FALSE(icon()->canTouch()) << "the icon is below popups";
    }
    visit("vcp");
    tap();
    EXPECT_FALSE(icon());
    visit("st");
    tap();
    EXPECT_EQ(places.came, "settings");
}

TEST_F(FloatingTest, IconWithoutATargetIsNotShown) {
    foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = true;
    Prefs::isPurchaser = 0; // players who haven't bought anything get no one-time offer
    for (auto* code : {"am", "sl", "ots", "iau", "wn"}) EXPECT_FALSE(visit(code)) << code;
    app().make<Places>();
    for (int s : {0, 2}) EXPECT_FALSE(visit({s, FloatingWeb::Address, "", 1, "gc"}));
    for (auto* text : {"", "{", R"({"s":"yes"})"}) {
        Prefs::FloatingIconPrefs = text;
        sceneManager().RestartScene();
        wait(0.5);
        EXPECT_FALSE(icon()) << text;
    }
    EXPECT_THAT(web.requests, IsEmpty());
}

TEST_F(FloatingTest, OnlyWebAddressesAreOpenedOrLoaded) {
    auto& places = app().make<Places>();
    for (auto* address :
         {"file:///etc/passwd", "/bin/sh", "javascript:go('https://')", "mailto:a", "httpx://a"}) {
        EXPECT_FALSE(visit(address, 0)) << address;
        EXPECT_FALSE(visit({1, address, "", 1, "gc"})) << address;
    }
    EXPECT_THAT(web.requests, IsEmpty());
    visit("https://news.example/today", 0);
    Prefs::FloatingIconPrefs = R"({"s":1,"at":0,"ac":"https://later.example"})";
    tap();
    EXPECT_EQ(places.came, "https://news.example/today") << "the link of the visible icon";
}

TEST_F(FloatingTest, ImageFromTheGameServerIsCached) {
    auto* seen = visit({1, "server:/graph/7000001/picture", "", 1, "gc"});
    ASSERT_TRUE(seen);
    EXPECT_FALSE(seen->FloatingTitleText.shown());
    auto file = seen->image.source->substr(std::string("file://").size());
    EXPECT_EQ(std::filesystem::file_size(file), data->social[0].picture.size());
}

TEST_F(FloatingTest, IconStaysHiddenIfItsImageFailsToLoad) {
    const auto good = web.answer;
    const HttpResponse bad[] = {{404, "", good.body},
                                {0, "no line"},
                                {200, "", "<html>Sign in to this network"},
                                {200, "", good.body + std::string(ImageDownloader::MaxBytes, 'x')}};
    for (auto& answer : bad) {
        web.answer = answer;
        EXPECT_FALSE(visit("gc"));
    }
    EXPECT_EQ(web.requests.size(), std::size(bad)) << "one request for each visit";
    EXPECT_EQ(web.requests[0].mostBytes, ImageDownloader::MaxBytes);
    web.answer = good;
    web.seconds = ImageDownloader::TimeoutSeconds + 1;
    visit("gc");
    visit("gc"); // the answer to the first request is ignored, because its screen is closed
    wait(web.seconds);
    EXPECT_FALSE(icon());
    web.seconds = 0;
    ASSERT_TRUE(visit("gc"));
    EXPECT_EQ(icon()->FloatingTitleText.text(), "new");
}

TEST_F(FloatingTest, IconIsDisabledDuringTheTutorials) {
    for (auto makeDue : {&Tutorials::SetTutorial, &Tutorials::SetTutorial2}) {
        openHomeWith({1, FloatingWeb::Address, "", 1, "gc"});
        (tutorials().*makeDue)(true);
        wait(1);
        ASSERT_TRUE(icon());
        EXPECT_FALSE(icon()->interactable);
    }
}

TEST_F(FloatingTest, RemovingAdvertsIsOfferedOnlyIfThereAreAdverts) {
    auto& places = app().make<Places>();
    const struct {
        std::optional<std::string> product;
        bool areRemoved, isOffered;
    } sales[] = {{"pack_removeAds", false, true},
                 {"pack_removeAds", true, false},
                 {"gems_60", true, true},
                 {{}, false, false}};
    for (auto& [product, areRemoved, isOffered] : sales) {
        places.product = product;
        Prefs::RemoveAdsTime = areRemoved ? "2099-01-01 00:00:00" : "";
        EXPECT_EQ(visit("ots") != nullptr, isOffered) << product.value_or("none") << areRemoved;
    }
}

TEST_F(FloatingTest, TapHidesTheIconIfItsSaleHasEnded) {
    auto& places = app().make<Places>();
    visit("sl");
    places.hasSale = false;
    tap();
    EXPECT_FALSE(icon());
    EXPECT_EQ(places.came, "");
    EXPECT_FALSE(visit("sl"));
}

TEST_F(FloatingTest, AnUpdateIsStartedOnceAndInstalledOnlyAtHome) {
    auto& places = app().make<Places>();
    for (bool leaves : {true, false}) {
        foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = true;
        visit("iau");
        tap();
        tap();
        EXPECT_FALSE(icon());
        if (leaves) sceneManager().GoToExitScene();
        wait(0.5);
        places.downloaded(true);
        wait(0.5);
        EXPECT_EQ(places.came, leaves ? "" : "updated");
    }
}

TEST_F(FloatingTest, SignInIconIsHiddenAfterTheSignIn) {
    visit("fbl");
    tap();
    pick(Asha);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_FALSE(visit("fbl"));
}

TEST_F(FloatingTest, IconAppearsIfHomeOpenedBeforeTheConnection) {
    for (auto* code : {"fbl", "gc"}) {
        Game::In other(device());
        openHomeWith({1, "server:/graph/7000001/picture", "", 1, code});
        wait(1);
        EXPECT_TRUE(icon()) << code;
    }
}

} // namespace
