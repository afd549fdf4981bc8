#include "social/profile/ProfileEditor.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "platform/Characters.h"
#include "platform/CleanLine.h"
#include "platform/Numbers.h"
#include "records/AssetConfig.h"
#include "shared/AvatarsList.h"
#include "shared/Portrait.h"
#include "shared/services/Answers.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/waiting/Ask.h"
#include "social/profile/Countries.h"
#include "social/profile/CountryPicker.h"
#include "social/profile/SocialSignIn.h"

namespace {

/// The first avatar is the picture of the player's social account.
constexpr int SocialPicture = 0;

/// Returns the avatar that the player has equipped from their collection, or 0.
int equippedAvatar() {
    auto* id = equippedAssets().find(equippedKey(AssetType::AVATAR));
    return id ? *id : 0;
}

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
    for (int index = 0; isBuiltIn(index); ++index)
        avatarHandlers.add(index).pickBtn.onClick = [this, index] { setOnClick(index); };
    dropdown.onClick = [this] { setOnClick_Country(); };
    save.onClick = [this] { saveClick(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    statsSync().onProfileChanged.connect(this, [this] { showProfile(); }); // changed on another device
    showProfile();
}

void ProfileEditor::showProfile() {
    auto portrait = ownPortrait();
    ProfileChangePanel_Img.source = portrait.avatar;
    frameImg.source = portrait.frame;
    // Selects the equipped avatar, or else the avatar of the profile. -1 means none.
    SelectedAvatar = numberOf<int>(PlayerIdentity::getUserAvatar()).value_or(-1);
    // In the profile, "0" means the picture of the social account. `getUserAvatar` returns the id of that
    // account instead, which isn't the number of an avatar.
    bool isAvatarEquipped = !portrait.isProfileAvatar;
    if (PlayerIdentity::PlayerAvatarId() == "0" && !isAvatarEquipped) SelectedAvatar = SocialPicture;
    nameField.text = PlayerIdentity::MyName();
    selectedCountry = PlayerIdentity::PlayerCountry();
    showCountry();
    for (int index = 0; isBuiltIn(index); ++index)
        avatarHandlers[size_t(index)].tick = index == SelectedAvatar;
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
    bool isBuiltInAvatar = isBuiltIn(SelectedAvatar);
    auto avatarId = isBuiltInAvatar ? std::to_string(SelectedAvatar) : PlayerIdentity::PlayerAvatarId();
    auto close = [this](bool isSaved) {
        if (isSaved) HideAnim();
    };
    auto onTimeout = [] { queueToast("Done_when_online"); };
    auto onAnswer = ask<bool>(this, {.seconds = UserChangeSeconds, .overlay = true}, close, onTimeout);
    // The result counts even if it is late or the player has closed the editor, so `hub()` owns this
    // callback.
    auto onResult = [=, avatarBefore = equippedAvatar()](bool isSaved) {
        // The player may have equipped another avatar since.
        if (isSaved && isBuiltInAvatar && equippedAvatar() == avatarBefore) unequipAvatar();
        queueToast(isSaved ? "Updated_Successfully" : "Unable_to_update_pls_try_again_later");
        onAnswer(isSaved);
    };
    updateUserInfo(name, avatarId, selectedCountry, {&hub(), onResult});
}
