#include "social/profile/ProfileUi.h"

#include "backend/profile/PlayerPortrait.h"
#include "platform/Texts.h"
#include "shared/Constants.h"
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

ProfileUi::ProfileUi() : Screen("ProfileUi", Layer::Scene) {
    card.isOwnPage = true;
    BackBtn.onClick = [this] { back(); };
    settingsBtn.onClick = [] { sceneManager().GoToSetting(); };
    CoinShopBtn.onClick = [this] { ShopBtn_OnClick(0); };
    GemShopBtn.onClick = [this] { ShopBtn_OnClick(1); };
    editBtn1.onClick = [this] { EditBtn_OnClick(); };
    ShareBtn.onClick = [this] { share(); };
    Login_btn.onClick = [this] { signInFromProfile(*parent()); };
    followAccount(*this, [this] { UpdateProfileInfo(); });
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

void ProfileUi::share() {
    if (!ShareBtn.interactable) return;
    ShareBtn.interactable = false;
    auto text = app().the<Texts>().translate(
        "Come_and_Play_Carrom_Zelvar_with_me_To_download_click_on_the_link_below");
    nativeShare.ShareScreenshotInAnroid("Carrom", text.value_or("") + " " + Constants::dynamicLinkUrl,
                                        [this] { ShareBtn.interactable = true; });
}

bool ProfileUi::back() {
    userPrefs().TabNumber = TabNumber::Home;
    if (!sceneManager().isLeaving()) sceneManager().GoToMainMenu();
    return true;
}
