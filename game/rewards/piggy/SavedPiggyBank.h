#pragma once

#include "platform/App.h"
#include "records/PiggyBankResponseData.h"

#include <optional>

/// The last state of the money box that the server has sent, stored on the device.
class SavedPiggyBank {
public:
    /// Returns null if no state is stored, or if it can't be parsed.
    PiggyBankResponseData* SavedPiggyBankData();
    void SetSavedPiggyBankData(std::optional<PiggyBankResponseData> bank);
    bool IsAllPiggyBankClaimed();
    bool IsCurrentPiggyBankisFull();

private:
    std::optional<PiggyBankResponseData> savedPiggyBankData;
};

inline SavedPiggyBank& savedPiggyBank() { return app().singleton<SavedPiggyBank>(); }
