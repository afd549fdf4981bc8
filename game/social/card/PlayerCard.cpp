#include "social/card/PlayerCard.h"

#include "platform/Device.h"
#include "records/UserStats_Node.h"
#include "shared/AssetsList.h"
#include "shared/AvatarsList.h"
#include "shared/Formatter.h"
#include "shared/GameTerms.h"
#include "shared/Portrait.h"
#include "shared/XpBar.h"
#include "shared/services/Backend.h"
#include "shared/services/League.h"
#include "shared/services/PlayerCards.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

PlayerCard::PlayerCard(Node& screen) : Group(screen, "card") {
    league.hide();
    CopyToClipboard_Btn.onClick = [this] {
        auto* device = find<DeviceActions>();
        if (device && device->copy(playerIdStats.text()))
            showToast("Copied_successfully_on_clip_board_PrivateRoomconnector_S");
    };
}

void PlayerCard::showPlayer(const CardSubject& player) {
    Name = isOwnPage ? player.name : shortName(player.name);
    // "OT" means that the country isn't known.
    flag.show(!player.countryId.empty() && player.countryId != "OT");
    flag = FlagList::GetFlag(player.countryId);
    avatarId = player.avatarId;
    showLooks(avatarId, player.equippedAssets);
    if (player.level > 0) OppStatsLevel = std::to_string(player.level);
    playerIdStats = player.uid;
    CopyToClipboard_Btn.show(!player.uid.empty());
}

void PlayerCard::showLooks(const std::string& avatar, const TextMap<int>& equippedItems) {
    auto portrait = portraitOf({.avatarId = avatar, .equippedAssets = equippedItems});
    Opponent_Profile.source = portrait.avatar;
    FrameImage.source = portrait.frame;
    auto itemLook = [&](AssetType type) {
        constexpr int DefaultItem = -1; // `GetAssets` returns the default item for an unknown id
        auto* id = equippedItems.find(equippedKey(type));
        return assetsList().GetAssets(id ? *id : DefaultItem, type).imageName;
    };
    board = itemLook(AssetType::THEME);
    tokens = itemLook(AssetType::PUCK);
    striker = itemLook(AssetType::STRIKER);
}

void PlayerCard::showStats(const UserStats_Node& stats) {
    auto& online = stats.multiplayerStats;
    int level = std::max(1, online.level);
    XpBar bar(level, online.xp);
    OppStatsLevel = std::to_string(level);
    Level = std::to_string(level + 1); // the level that the player reaches next
    xp = bar.text;
    xpProgress = bar.filled;

    OppStatsCoins = Formatter::AbbreviateNumber(std::max(0LL, online.totalCoins));
    OppStatsGems = Formatter::AbbreviateNumber(std::max(0LL, online.totalGems));
    auto friends = stats.extras ? stats.extras->friendSlots.value_or(SocialBuddies{}) : SocialBuddies{};
    friendsStats = Formatter::AbbreviateNumber(friends.friendCount);
    buddiesStats = Formatter::AbbreviateNumber(friends.buddyCount);

    tier = stats.league ? stats.league->tier : 0;
    league.term(leagueTerm(tier));
    league.show(find<League>() && !league.term().empty());

    // Shows the equipped items again, because `stats` may have newer ones.
    showLooks(avatarId, stats.UserAssets);
    records.fill(stats, isOwnPage);
}

void PlayerCard::showOwn() {
    auto* account = find<Account>();
    auto name = PlayerIdentity::PlayerName();
    showPlayer({.uid = account ? account->getCurrentUserId() : "",
                .name = name,
                .avatarId = PlayerIdentity::PlayerAvatarId(),
                .countryId = PlayerIdentity::PlayerCountry()});
    if (name.empty()) Name.term("YOU"); // a player who has never been online has no name yet
    showStats(PlayerStats());
}
