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

/// Fake of the services that a tap on the floating icon can open. `opened` names those that were opened.
struct FakeTargets : Object, DeviceActions, HomeSales, InAppUpdate {
    FakeTargets() {
        replaceService<DeviceActions>(*this);
        replaceService<HomeSales>(*this);
        replaceService<InAppUpdate>(*this);
        foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = true;
        app().scenes().add(SceneManager::settingSceneName, [this](Object&) { opened += "settings"; });
        app().scenes().onLoaded = [this] {
            if (auto* home = find<HomeScreen>()) addModes(*home);
        };
    }
    void addModes(HomeScreen& home) {
        for (auto [mode, name] :
             {std::pair{HomeMode::Gold, "gold"}, {HomeMode::Live, "live"}, {HomeMode::Private, "private"}})
            home.addMode(mode, name, "", "HOME").onClick = [this, name = name] { opened += name; };
    }
    /// Returns what was opened since the last call.
    std::string takeOpened() { return std::exchange(opened, ""); }

    void openLink(const std::string& address) override { opened += address.substr(0, address.find('@')); }
    void share(const SharedContent&) override {}
    bool hasApp(const std::string&) const override { return false; }
    void capture(const std::string&, Reply<bool>) override {}
    void quit() override {}
    bool isSaleActive() const override { return hasSale; }
    void showSalePopup() override { opened += "sale"; }
    std::optional<std::string> oneTimeProduct() const override { return product; }
    void OnBtnClick_OneTimeSale() override { opened += "one-time sale"; }
    void checkForUpdate() override {}
    void startUpdate(Reply<bool> done) override { finishDownload = done; }
    void completeUpdate() override { opened += "installed update"; }

    std::string opened;
    bool hasSale = true;
    std::optional<std::string> product = "coins_25000";
    Reply<bool> finishDownload;
};

/// Fixture with a guest whose home screen can have a floating icon. The remote configuration defines the
/// icon. Its action is a link, or a code for a place in the game.
struct FloatingTest : SignInWorld {
    using IconData = FloatingAction::FloatingIconData;
    static constexpr int Link = 0, Code = 1; ///< values of `actionType` in the remote configuration
    /// Codes for places in the game.
    static constexpr const char *LocalMatch = "gc", *GoldMatch = "gg", *LiveMatch = "gmp",
                                *PrivateMatch = "gpr", *SocialFriends = "if", *RecentPlayers = "ft",
                                *CoinShop = "os", *Rewards = "fc", *Feedback = "am", *Sale = "sl",
                                *OneTimeSale = "ots", *Update = "iau", *SignIn = "fbl", *Settings = "st";
    /// Codes without a place: the icon never appears, or a tap only hides it.
    static constexpr const char *NeverShown = "wn", *HiddenByTap = "vcp";
    static constexpr const char* ImageOnGameServer = "server:/graph/7000001/picture";

    Game& game = guest(StoresData); // so that the device can cache images
    Game::In in{game};
    FloatingWeb& web = app().make<FloatingWeb>();

    FloatingTest() { hub().isfirstSessionDone = false; } // keeps home's popups from covering the icon

    /// Returns the floating icon on the home screen, or null if the icon isn't visible.
    static FloatingAction* icon() {
        auto* manager = findScreen<FloatingIconManager>();
        return manager && manager->IsActive() ? &manager->FloatingIcon : nullptr;
    }
    static IconData iconWithCode(const char* code) {
        return {.isShown = true,
                .imageUrl = FloatingWeb::Address,
                .caption = "new",
                .actionType = Code,
                .action = code};
    }
    static IconData iconWithLink(const char* link) {
        auto data = iconWithCode(link);
        data.actionType = Link;
        return data;
    }
    static IconData iconWithImage(const char* imageUrl) {
        auto data = iconWithCode(LocalMatch);
        data.imageUrl = imageUrl;
        return data;
    }
    /// Opens the home screen with these settings of the icon.
    void visitHome(const IconData& data) {
        openHomeWith(data);
        wait(1);
    }
    void visitHome(const char* code) { visitHome(iconWithCode(code)); }
    FloatingAction* iconAtHome(const auto& dataOrCode) {
        visitHome(dataOrCode);
        return icon();
    }
    void tapIcon() {
        ASSERT_TRUE(icon());
        press(*icon(), 1);
    }
};

// The remote configuration can show an icon over the home screen. A tap on it opens a link, or the place in
// the game that a code stands for.
TEST_F(FloatingTest, EachActionCodeOpensItsScreen) {
    auto& targets = app().make<FakeTargets>();
    const struct {
        const char *code, *opened = "";
        int page = TabNumber::Home; ///< the page of the home screen after the tap
    } cases[] = {{.code = SocialFriends, .page = TabNumber::Friends},
                 {.code = RecentPlayers, .page = TabNumber::Friends},
                 {.code = CoinShop, .page = TabNumber::Shop},
                 {.code = Rewards, .page = TabNumber::Reward},
                 {.code = GoldMatch, .opened = "gold"},
                 {.code = LiveMatch, .opened = "live"},
                 {.code = PrivateMatch, .opened = "private"},
                 {.code = Feedback, .opened = "mailto:support"},
                 {.code = Sale, .opened = "sale"},
                 {.code = OneTimeSale, .opened = "one-time sale"},
                 {.code = ""},
                 {.code = "unknown"}};
    for (auto& [code, opened, page] : cases) {
        SCOPED_TRACE(code);
        userPrefs().TabNumber = TabNumber::Home;
        visitHome(code);
        tapIcon();
        EXPECT_EQ(targets.takeOpened(), opened);
        EXPECT_EQ(openScreen<MainMenuUI>().tabViewScroll.CurrentPageNumber(), page);
        EXPECT_TRUE(icon()) << "the icon stays for another tap";
    }
    for (auto* code : {LocalMatch, "gl", "gt"}) { // all three open the choice of a local match
        visitHome(code);
        tapIcon();
        EXPECT_TRUE(findScreen<ChooseModePopUp>()) << code;
        EXPECT_FALSE(icon()->canTouch()) << "the icon is below popups";
    }
    visitHome(HiddenByTap);
    tapIcon();
    EXPECT_FALSE(icon());
    visitHome(Settings);
    tapIcon();
    EXPECT_EQ(targets.takeOpened(), "settings");
}

TEST_F(FloatingTest, IconWithoutATargetIsNotShown) {
    // This device has neither other apps nor a store that could offer the update or a sale.
    foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = true;
    Prefs::isPurchaser = 0; // players who haven't bought anything get no one-time offer
    for (auto* code : {Feedback, Sale, OneTimeSale, Update, NeverShown})
        EXPECT_FALSE(iconAtHome(code)) << code;

    app().make<FakeTargets>();
    auto showsIconFor = [&](const std::string& settings) {
        Prefs::FloatingIconPrefs = settings;
        sceneManager().RestartScene();
        wait(1);
        return icon() != nullptr;
    };
    // "at" 1 means that "ac" is the code of a place in the game: "gc" is a local match.
    const auto place = R"("i":")" + std::string(FloatingWeb::Address) + R"(","at":1,"ac":"gc"})";
    for (auto* hidden : {"0", "2", "false", R"("yes")"})
        EXPECT_FALSE(showsIconFor(R"({"s":)" + std::string(hidden) + "," + place)) << hidden;
    for (auto* invalidSettings : {"", "{"}) EXPECT_FALSE(showsIconFor(invalidSettings)) << invalidSettings;
    EXPECT_THAT(web.requests, IsEmpty()) << "images of hidden icons aren't loaded";
    for (auto* shown : {"1", R"("1")", "true"})
        EXPECT_TRUE(showsIconFor(R"({"s":)" + std::string(shown) + "," + place)) << shown;
}

TEST_F(FloatingTest, OnlyWebAddressesAreOpenedOrLoaded) {
    auto& targets = app().make<FakeTargets>();
    for (auto* address :
         {"file:///etc/passwd", "/bin/sh", "javascript:go('https://')", "mailto:a", "httpx://a"}) {
        EXPECT_FALSE(iconAtHome(iconWithLink(address))) << address;
        EXPECT_FALSE(iconAtHome(iconWithImage(address))) << address;
    }
    EXPECT_THAT(web.requests, IsEmpty());

    visitHome(iconWithLink("https://news.example/today"));
    Prefs::FloatingIconPrefs = recordText(iconWithLink("https://later.example"));
    tapIcon();
    EXPECT_EQ(targets.opened, "https://news.example/today") << "the link of the visible icon";
}

TEST_F(FloatingTest, ImageFromTheGameServerIsCached) {
    auto iconData = iconWithImage(ImageOnGameServer);
    iconData.caption = "";
    auto* shownIcon = iconAtHome(iconData);
    ASSERT_TRUE(shownIcon);
    EXPECT_FALSE(shownIcon->FloatingTitleText.shown());
    auto cachedFile = shownIcon->image.source->substr(std::string("file://").size());
    EXPECT_EQ(std::filesystem::file_size(cachedFile), data->social[0].picture.size());
}

TEST_F(FloatingTest, IconStaysHiddenIfItsImageFailsToLoad) {
    const auto image = web.answer;
    const std::string padding(ImageDownloader::MaxBytes, 'x');
    const HttpResponse failures[] = {{.status = 404, .body = image.body},
                                     {.status = 0, .error = "no connection"},
                                     {.status = 200, .body = "<html>Sign in to this network"},
                                     {.status = 200, .body = image.body + padding}}; // too large
    for (auto& failure : failures) {
        web.answer = failure;
        EXPECT_FALSE(iconAtHome(LocalMatch)) << failure.body.substr(0, 30);
    }
    EXPECT_EQ(web.requests.size(), std::size(failures)) << "one request for each visit";
    EXPECT_EQ(web.requests[0].mostBytes, ImageDownloader::MaxBytes);

    web.answer = image;
    web.answerDelay = ImageDownloader::TimeoutSeconds + 1;
    visitHome(LocalMatch);
    visitHome(LocalMatch); // the answer to the first request is ignored, because its screen is closed
    wait(web.answerDelay);
    EXPECT_FALSE(icon());

    web.answerDelay = 0;
    ASSERT_TRUE(iconAtHome(LocalMatch));
    EXPECT_EQ(icon()->FloatingTitleText.text(), "new");
}

TEST_F(FloatingTest, IconIsDisabledDuringTheTutorials) {
    for (auto setTutorialDue : {&Tutorials::SetTutorial, &Tutorials::SetTutorial2}) {
        openHomeWith(iconWithCode(LocalMatch));
        (tutorials().*setTutorialDue)(true);
        wait(1);
        ASSERT_TRUE(icon());
        EXPECT_FALSE(icon()->interactable) << "a tap would interrupt the tutorial";
    }
}

TEST_F(FloatingTest, RemovingAdvertsIsOfferedOnlyIfThereAreAdverts) {
    auto& targets = app().make<FakeTargets>();
    const struct {
        std::optional<std::string> product;
        bool areAdvertsRemoved, isOffered;
    } cases[] = {{.product = "pack_removeAds", .areAdvertsRemoved = false, .isOffered = true},
                 {.product = "pack_removeAds", .areAdvertsRemoved = true, .isOffered = false},
                 {.product = "gems_60", .areAdvertsRemoved = true, .isOffered = true},
                 {.product = {}, .areAdvertsRemoved = false, .isOffered = false}};
    for (auto& [product, areAdvertsRemoved, isOffered] : cases) {
        targets.product = product;
        Prefs::RemoveAdsTime = areAdvertsRemoved ? "2099-01-01 00:00:00" : "";
        EXPECT_EQ(iconAtHome(OneTimeSale) != nullptr, isOffered)
            << product.value_or("no product") << ", adverts removed: " << areAdvertsRemoved;
    }
}

TEST_F(FloatingTest, TapHidesTheIconIfItsSaleHasEnded) {
    auto& targets = app().make<FakeTargets>();
    visitHome(Sale);
    targets.hasSale = false;
    tapIcon();
    EXPECT_FALSE(icon());
    EXPECT_EQ(targets.opened, "");
    EXPECT_FALSE(iconAtHome(Sale));
}

TEST_F(FloatingTest, AnUpdateIsStartedOnceAndInstalledOnlyAtHome) {
    auto& targets = app().make<FakeTargets>();
    for (bool leavesHome : {true, false}) {
        foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = true;
        visitHome(Update);
        tapIcon(); // starts the download
        tapIcon(); // hides the icon, because the update is no longer on offer
        EXPECT_FALSE(icon());

        if (leavesHome) sceneManager().GoToExitScene();
        wait(0.5);
        targets.finishDownload(true);
        wait(0.5);
        EXPECT_EQ(targets.opened, leavesHome ? "" : "installed update");
    }
}

TEST_F(FloatingTest, SignInIconIsHiddenAfterTheSignIn) {
    visitHome(SignIn);
    tapIcon();
    pickAccount(Asha);
    EXPECT_TRUE(hub().isUserFbLoggedIn());
    EXPECT_FALSE(iconAtHome(SignIn)) << "the player is already signed in";
}

TEST_F(FloatingTest, IconAppearsIfHomeOpenedBeforeTheConnection) {
    for (auto* code : {SignIn, LocalMatch}) {
        Game::In onNewDevice(device()); // it isn't connected yet
        auto data = iconWithCode(code);
        data.imageUrl = ImageOnGameServer;
        openHomeWith(data);
        wait(1);
        EXPECT_TRUE(icon()) << code;
    }
}

} // namespace
