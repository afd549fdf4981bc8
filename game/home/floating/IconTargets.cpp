#include "home/floating/IconTargets.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/push/roles.h"
#include "backend/social/FacebookHandler.h"
#include "home/screen/InAppUpdate.h"
#include "platform/Device.h"
#include "shared/CommonUtill.h"
#include "shared/Url.h"
#include "shared/services/HomeSales.h"
#include "shared/services/RewardPage.h"
#include "shell/SceneManager.h"
#include "shell/home/HomeScreen.h"

namespace {

/// Shows the icon, but a tap on it does nothing.
const IconTarget InertIcon{true, [] {}};

IconTarget friendsTab(HomeScreen& home, int tab) {
    auto* page = find<FriendsPage>();
    return {page && home.hasPage(TabNumber::Friends), [&home, page, tab] {
                home.ShowPage(TabNumber::Friends);
                page->OnClick_Btn(tab);
            }};
}

IconTarget playMode(HomeScreen& home, HomeMode mode) {
    auto* entry = home.modeEntry(mode);
    return {entry && entry->shown() && entry->interactable, [entry] { entry->onClick(); }};
}

IconTarget localMatch(HomeScreen& home) {
    return {true, [&home] { home.ShowGameTypePopup({.GameType = GameTypeEnum::LOCAL}); }};
}

/// True if there is an offer that is useful to this player. An offer that removes adverts isn't useful if the
/// player has no adverts.
bool hasOneTimeOffer(const HomeSales& sales) {
    auto product = sales.oneTimeProduct();
    return product && !(product->find("removeAds") != product->npos && CommonUtill::isAdsRemoved());
}

/// Returns the target for a code of the remote configuration. For example, "gg" starts a match in gold mode.
/// With an unknown code, a tap on the icon does nothing.
IconTarget targetOfCode(std::string_view wantedCode, HomeScreen& home) {
    constexpr int SocialFriends = 0, RecentPlayers = 2; // tabs of the friends' page
    constexpr int CoinPanel = 0;                        // a panel of the shop
    auto* sales = find<HomeSales>();
    auto* rewards = find<RewardPage>();
    auto* store = find<InAppUpdate>();
    bool canSignIn = facebook().fbSdkStatus == 1 && !hub().isUserFbLoggedIn(); // 1: available
    const struct {
        std::string_view code;
        IconTarget target;
    } targets[] = {
        {"if", friendsTab(home, SocialFriends)},
        {"ft", friendsTab(home, RecentPlayers)},
        {"gg", playMode(home, HomeMode::Gold)},
        {"gmp", playMode(home, HomeMode::Live)},
        {"gpr", playMode(home, HomeMode::Private)},
        // These three codes have the same target.
        {"gc", localMatch(home)},
        {"gl", localMatch(home)},
        {"gt", localMatch(home)},
        {"am", {find<DeviceActions>() != nullptr, CommonUtill::SendFeedback}},
        {"st", {app().scenes().has(SceneManager::settingSceneName), [] { sceneManager().GoToSetting(); }}},
        {"os", {home.hasPage(TabNumber::Shop), [&home] { home.ShopBtn_OnClick(CoinPanel); }}},
        {"fc", {rewards != nullptr, [rewards] { rewards->ShowRewardPanel(); }}},
        {"sl", {sales && sales->isSaleActive(), [sales] { sales->showSalePopup(); }}},
        {"ots", {sales && hasOneTimeOffer(*sales), [sales] { sales->OnBtnClick_OneTimeSale(); }}},
        {"iau",
         {store && foundUpdate().IS_ANDROID_UPDATE_AVAILABLE,
          [store, &home] { store->update(&home.lifetimeOwner()); }}},
        {"fbl", {canSignIn, [&home] { home.loginWithSocialNetwork(); }}},
        {"vcp", {.isAvailable = true}}, // opens nothing: a tap hides the icon
        {"wn", {.isAvailable = false}}, // never shows the icon
    };
    for (auto& [code, target] : targets)
        if (code == wantedCode) return target;
    return InertIcon;
}

} // namespace

IconTarget iconTarget(const FloatingAction::FloatingIconData& data, HomeScreen& home) {
    bool isTypeKnown = data.actionType <= data.Code; // the types are `Link` (0) and `Code` (1)
    if (data.action.empty() || !isTypeKnown) return InertIcon;
    if (data.actionType == data.Code) return targetOfCode(data.action, home);
    auto* device = find<DeviceActions>();
    bool canOpenLink = data.actionType == data.Link && device && isWebAddress(data.action);
    return {canOpenLink, [device, link = data.action] { device->openLink(link); }};
}
