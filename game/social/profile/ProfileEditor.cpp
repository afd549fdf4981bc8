#include "social/profile/ProfileEditor.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "platform/Characters.h"
#include "platform/CleanLine.h"
#include "platform/Numbers.h"
#include "records/AssetConfig.h"
#include "shared/AvatarsList.h"
#include "shared/Constants.h"
#include "shared/Portrait.h"
#include "shared/services/SocialNetwork.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/waiting/Ask.h"
#include "social/profile/Countries.h"
#include "social/profile/CountryPicker.h"
#include "social/profile/SocialSignIn.h"

namespace {

/// The first avatar is the picture of the player's social account.
constexpr int SocialPicture = 0;

bool isBuiltIn(int avatar) { return avatar >= 0 && avatar < int(AvatarsList::avatars().size()); }

} // namespace

bool unequipAvatar() {
    if (!equippedAssets().erase(equippedKey(AssetType::AVATAR))) return false;
    StorePlayerStats();
    statsSync().UpdateAssetsData();
    return true;
}

ProfileEditor::Avatar::Avatar(int index) {
    auto* network = find<SocialNetwork>();
    bool isSocial = index == SocialPicture;
    // "0" is the id of the social account's picture.
    avatar.source = isSocial ? AvatarsList::getImage("0") : AvatarsList::avatars()[size_t(index)];
    asksToSignIn = isSocial && network && !network->isFbLoggedIn();
    show(!isSocial || (network && (network->isAvailable() || network->isFbLoggedIn())));
}

ProfileEditor::ProfileEditor() : PopupAnimation("ProfileEditor") {
    auto portrait = ownPortrait();
    ProfileChangePanel_Img.source = portrait.avatar;
    frameImg.source = portrait.frame;
    // The player uses an equipped avatar, or else the avatar of their profile. -1 means none.
    SelectedAvatar = numberOf<int>(PlayerIdentity::getUserAvatar()).value_or(-1);
    // In the profile, the id "0" means the picture of the social account. `isProfileAvatar` is false if an
    // equipped avatar replaces that picture.
    if (PlayerIdentity::PlayerAvatarId() == "0" && portrait.isProfileAvatar) SelectedAvatar = SocialPicture;
    nameField.text = PlayerIdentity::MyName();
    selectedCountry = PlayerIdentity::PlayerCountry();
    showCountry();
    for (int index = 0; isBuiltIn(index); ++index) {
        auto& item = avatarHandlers.add(index);
        item.tick = index == SelectedAvatar;
        item.pickBtn.onClick = [this, index] { setOnClick(index); };
    }
    dropdown.onClick = [this] { setOnClick_Country(); };
    save.onClick = [this] { saveClick(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void ProfileEditor::setOnClick(int index) {
    auto& item = avatarHandlers[size_t(index)];
    if (item.asksToSignIn) return signInFromProfile(*parent());
    if (isBuiltIn(SelectedAvatar)) avatarHandlers[size_t(SelectedAvatar)].tick = false;
    SelectedAvatar = index;
    item.tick = true;
    ProfileChangePanel_Img.source = item.avatar.source.get();
}

void ProfileEditor::showCountry() {
    auto name = countryName(selectedCountry);
    flag = FlagList::GetFlag(selectedCountry);
    if (name.empty())
        dropDownText.term("CHOOSE COUNTRY");
    else
        dropDownText = name;
}

void ProfileEditor::setOnClick_Country() {
    if (countyView) return; // the list of countries is already open
    auto onPicked = [this](const std::string& code) {
        selectedCountry = code;
        showCountry();
    };
    countyView = &parent()->make<CountryPicker>(selectedCountry, Reply<std::string>{this, onPicked});
}

void ProfileEditor::saveClick() {
    auto name = cleanLine(nameField.text.get());
    name = cleanLine(firstCharacters(name, MaxNameLength)); // the shorter text may end with a space
    if (name.empty()) return showToast("Name_can't_be_Empty");
    if (SelectedAvatar < 0) return showToast("Pls_select_a_avatar");
    // Avatars from the item store aren't built in. If such an avatar is still selected, it stays equipped.
    bool isProfileAvatar = isBuiltIn(SelectedAvatar);
    // If the server doesn't answer in time, `isSaved` is false.
    auto done = ask<bool>(
        this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true}, [this](bool isSaved) {
            showToast(isSaved ? "Updated_Successfully" : "Unable_to_update_pls_try_again_later");
            if (isSaved) HideAnim();
        });
    auto avatarId = isProfileAvatar ? std::to_string(SelectedAvatar) : PlayerIdentity::PlayerAvatarId();
    // This callback belongs to `hub()`, so that it unequips the old avatar even if the player has closed the
    // editor.
    updateUserInfo(name, avatarId, selectedCountry, {&hub(), [done, isProfileAvatar](bool isSaved) {
                                                         if (isSaved && isProfileAvatar) unequipAvatar();
                                                         done(isSaved);
                                                     }});
}
