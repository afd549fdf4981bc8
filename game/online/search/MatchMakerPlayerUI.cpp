#include "online/search/MatchMakerPlayerUI.h"

#include "backend/social/FacebookHandler.h"
#include "shared/AvatarsList.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "shared/Portrait.h"

#include <algorithm>

MatchMakerPlayerUI::MatchMakerPlayerUI(Node& screen, const char* name) : Group(screen, name) {}

void MatchMakerPlayerUI::StopFindAnim() {
    if (reel == Rolling) reel = Nobody;
}

void MatchMakerPlayerUI::stopRollingAt(const UserInPs& player, double seconds) {
    fill(player);
    landing = seconds;
    reel = Landing;
}

void MatchMakerPlayerUI::SetPlayer(const UserInPs& player) {
    fill(player);
    reveal();
}

/// Shows a player's name, portrait and results on this card.
void MatchMakerPlayerUI::fill(const UserInPs& player) {
    constexpr int MaxNameLength = 16;
    constexpr bool WithEllipsis = true;
    nameTxt = Formatter::FormatName(player.name, MaxNameLength, WithEllipsis);
    Flag.show(player.countryId.size() == 2 && player.countryId != "OT"); // "OT" stands for any other country
    Flag = FlagList::GetFlag(player.countryId);
    level = std::to_string(std::max(1, player.level));
    winStreak = std::to_string(player.streak);
    int played = player.multiplayerStats.totalPlayed, won = player.multiplayerStats.totalWon;
    winRateValue = CommonUtill::Get_RoundValue(played > 0 ? 100.f * float(won) / float(played) : 0) + "%";

    auto portrait = portraitOf(player);
    avatarImg.source = portrait.avatar;
    Frame.source = portrait.frame;
    // `isProfileAvatar` is false if the player has equipped an avatar from the store instead. In a profile,
    // built-in avatars have short ids. All others belong to the social network.
    bool isSocialPicture = portrait.isProfileAvatar && player.avatarId.size() > 3;
    if (isSocialPicture) facebook().Download_Friend_FB_Pic(player.avatarId, avatarImg);
}
