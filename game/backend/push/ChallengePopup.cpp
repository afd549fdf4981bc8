#include "backend/push/ChallengePopup.h"

#include "shared/services/ShopRedirection.h"
#include "shared/session/UserPrefs.h"

ChallengePopup::ChallengePopup(const std::string& challenger, int64_t entryFee) : entryFee(entryFee) {
    setText(challenger, entryFee);
}

void ChallengePopup::answer(int what) {
    if (what == 0 || !userPrefs().nodeY || canPay(ShopRedirection::Currency::Coins, entryFee))
        CommonPopup::answer(what);
}
