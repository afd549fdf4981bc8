#pragma once

#include "platform/App.h"
#include "records/PiggyBankResponseData.h"

#include <optional>

/// The piggy bank as the server has last told it.
class SavedPiggyBank {
public:
    /// Null where none is stored, or an unreadable one.
    PiggyBankResponseData* SavedPiggyBankData();
    void SetSavedPiggyBankData(std::optional<PiggyBankResponseData> bank);
    bool IsAllPiggyBankClaimed();
    bool IsCurrentPiggyBankisFull();

private:
    std::optional<PiggyBankResponseData> savedPiggyBankData;
};

/// That of the running game.
inline SavedPiggyBank& savedPiggyBank() { return app().the<SavedPiggyBank>(); }
