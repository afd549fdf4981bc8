#include "backend/push/ChallengePopup.h"

#include "shared/services/ShopRedirection.h"
#include "shared/session/PlayerStats.h"

ChallengePopup::ChallengePopup(const std::string& challenger, int64_t entryFee) : entryFee(entryFee) {
    setText(challenger, entryFee);
}

void ChallengePopup::answer(int choice) {
    bool isAccepted = choice != 0, isBalanceKnown = decodedStats();
    // If the player has too few coins, the shop offers more, and the popup stays open.
    if (isAccepted && isBalanceKnown && !requireFee(entryFee)) return;
    CommonPopup::answer(choice);
}
