#include "backend/push/ChallengePopup.h"

#include "backend/links/InviteLinks.h"
#include "shared/CommonUtill.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/PlayerStats.h"

ChallengePopup::ChallengePopup(const PushMessage& challenge, int betId)
    : challenge(challenge), betId(betId), entryFee(CommonUtill::getCoinFromBetId(betId).value_or(0)) {
    setText(challenge.sName, entryFee);
}

void ChallengePopup::answer(int choice) {
    bool isAccepted = choice != 0;
    if (!isAccepted) return CommonPopup::answer(choice);
    // The balance is part of the statistics. If the player has too few coins, the shop offers more.
    bool areStatsLoaded = decodedStats() != nullptr;
    if (areStatsLoaded && !requireFee(entryFee)) return;
    auto onReply = [this, choice](bool hasServerAnswered) {
        if (hasServerAnswered) CommonPopup::answer(choice); // otherwise the player can try again
    };
    joinRoom(challenge.roomId, challenge.privateRoomType(), betId, {this, onReply});
}
