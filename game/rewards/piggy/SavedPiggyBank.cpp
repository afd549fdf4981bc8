#include "rewards/piggy/SavedPiggyBank.h"

#include "shared/prefs/DecodedPref.h"
#include "shared/prefs/RewardPrefs.h"

PiggyBankResponseData* SavedPiggyBank::SavedPiggyBankData() {
    return decodeOnce(savedPiggyBankData, Prefs::SavedPiggyBankData);
}

void SavedPiggyBank::SetSavedPiggyBankData(std::optional<PiggyBankResponseData> bank) {
    if (bank) Prefs::SavedPiggyBankData = recordText(*bank);
    savedPiggyBankData = std::move(bank);
}

bool SavedPiggyBank::IsAllPiggyBankClaimed() {
    auto* bank = SavedPiggyBankData();
    return bank && bank->allClaimed();
}

bool SavedPiggyBank::IsCurrentPiggyBankisFull() {
    auto* bank = SavedPiggyBankData();
    return bank && bank->currentIsFull();
}
