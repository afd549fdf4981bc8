#include "backend/login/StatsComparisonPopup.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/UserRecords.h"
#include "backend/social/FacebookHandler.h"
#include "records/AuthUser.h"
#include "records/PublicRecord.h"
#include "shared/AvatarsList.h"
#include "shared/Formatter.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

StatsComparisonPopup::StatsComparisonPopup(const OtherAccount& other, Reply<int> onChoice)
    : PopupAnimation("StatsComparisonPopup") {
    auto provider = FirebaseHelper::getProvider();
    auto ownType = AccountType::APPLE;
    if (provider == AuthUser::Guest) ownType = AccountType::Guest;
    if (provider == AuthUser::SocialNetwork) ownType = AccountType::Facebook;
    // `getUserAvatarOld` returns the avatar of the profile, even if the player has equipped another one.
    ownAccount.fill(ownType, PlayerIdentity::MyName(), PlayerIdentity::getUserAvatarOld());
    ownAccount.showStats(PlayerStats());
    ownAccount.CardBtn.setPlayer({.name = ownAccount.ProfileName.text()});
    otherAccount.fill(other.type, other.name, other.avatarId);
    otherAccount.CardBtn.setPlayer(
        {.uid = other.userId, .name = other.name, .avatarId = other.avatarId, .isReadOnly = true});
    getPublicRecord(other.userId, {this, [this](std::optional<PublicRecord> record) {
                                       if (record) otherAccount.showStats(record->stats);
                                   }});

    for (auto* card : {&otherAccount, &ownAccount})
        card->ProfileBtn.onClick = [this, card] { ProfileBtn_OnClick(*card); };
    ProfileBtn_OnClick(ownAccount); // selects the player's own account first
    ContinueBtn.onClick = [this, onChoice] {
        HideAnim([onChoice, isOtherChosen = otherAccount.Selected.get()] { onChoice(isOtherChosen); });
    };
}

void StatsComparisonPopup::ProfileBtn_OnClick(Accounts& picked) {
    for (auto* card : {&otherAccount, &ownAccount}) card->Selected = card == &picked;
    warningText.show(&picked == &otherAccount && ownAccount.type == AccountType::Guest);
}

void StatsComparisonPopup::Accounts::fill(AccountType kind, const std::string& name,
                                          const std::string& avatarId) {
    type = kind;
    AccountName.term(kind == AccountType::Guest      ? "guest_account"
                     : kind == AccountType::Facebook ? "faecbook_account"
                                                     : "apple_account");
    ProfileName = name;
    ProfileImage.source = AvatarsList::getImage(avatarId);
    bool isSocialId = avatarId.size() > 2; // ids of avatars have at most two digits
    if (isSocialId) facebook().Download_Friend_FB_Pic(avatarId, ProfileImage);
}

void StatsComparisonPopup::Accounts::showStats(const UserStats_Node& stats) {
    auto& online = stats.multiplayerStats;
    level = std::to_string(std::max(online.level, 1));
    coins = Formatter::AbbreviateNumber(online.totalCoins);
    gems = Formatter::AbbreviateNumber(std::max(online.totalGems, 0LL));
    matches =
        Formatter::AbbreviateNumber(int64_t(std::max(online.totalPlayed, 0)) + stats.soloStats.playedCount);
    campaign = std::to_string(stats.challengeStats.level);
}
