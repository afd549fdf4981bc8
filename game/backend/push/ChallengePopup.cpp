#include "backend/push/ChallengePopup.h"

#include "shared/services/ShopRedirection.h"
#include "shared/session/PlayerStats.h"

ChallengePopup::ChallengePopup(const std::string& challenger, int64_t entryFee) : entryFee(entryFee) {
    setText(challenger, entryFee);
}

void ChallengePopup::answer(int choice) {
    if (choice == 0 || !decodedStats() || canPayFee(entryFee)) CommonPopup::answer(choice);
}
