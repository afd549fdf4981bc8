#include "records/PiggyBankResponseData.h"

const PiggyBank* PiggyBankResponseData::current() const {
    if (!data) return nullptr;
    if (data->currentBank == 1 && data->bank1) return &*data->bank1;
    if (data->currentBank == 2 && data->bank2) return &*data->bank2;
    return nullptr;
}

bool PiggyBankResponseData::allClaimed() const {
    if (!data || !data->bank2 || !data->bank2->isBroken()) return false;
    return data->currentBank == 2 || (data->bank1 && data->bank1->isBroken());
}
