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
    bool isAccepted = choice != 0, isBalanceKnown = decodedStats();
    if (!isAccepted) return CommonPopup::answer(choice);
    // If the player has too few coins, the shop offers more.
    if (isBalanceKnown && !requireFee(entryFee)) return;
    joinRoom(challenge.roomId, challenge.privateRoomType(), betId, {this, [this, choice](bool isAnswered) {
                                                                        if (isAnswered)
                                                                            CommonPopup::answer(choice);
                                                                    }});
}
