#include "social/profile/ProfileUi.h"

#include "backend/profile/PlayerPortrait.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "social/profile/Countries.h"
#include "social/profile/ProfileEditor.h"
#include "social/profile/SocialSignIn.h"
#include "store/purchases/PurchaseManager.h"

ProfileUi::ProfileUi() : Screen("ProfileUi", Layer::Scene) {
    card.isOwnPage = true;
    BackBtn.onClick = [this] { back(); };
    settingsBtn.onClick = [] { sceneManager().GoToSetting(); };
    CoinShopBtn.onClick = [this] { ShopBtn_OnClick(int(ShopPanel::Coins)); };
    GemShopBtn.onClick = [this] { ShopBtn_OnClick(int(ShopPanel::Gems)); };
    editBtn1.onClick = [this] { EditBtn_OnClick(); };
    Login_btn.onClick = [this] { signInFromProfile(*parent()); };
    listenToAccount(*this, [this] { UpdateProfileInfo(); });
    UpdateProfileInfo();
}

void ProfileUi::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Profile Scene");
}

void ProfileUi::UpdateProfileInfo() {
    card.showOwn();
    country = countryName(PlayerIdentity::PlayerCountry());
    auto* network = find<SocialNetwork>();
    Login_btn.show(network && network->isAvailable() && !network->isFbLoggedIn());
}

void ProfileUi::EditBtn_OnClick() {
    if (editor) return;
    editor = &parent()->make<ProfileEditor>();
    editor->onClosed = {this, [this] { UpdateProfileInfo(); }};
}

void ProfileUi::ShopBtn_OnClick(int shopType) {
    Prefs::ShopType = shopType;
    userPrefs().TabNumber = TabNumber::Shop;
    sceneManager().GoToMainMenu();
}

bool ProfileUi::back() {
    userPrefs().TabNumber = TabNumber::Home;
    if (!sceneManager().isLeaving()) sceneManager().GoToMainMenu();
    return true;
}
