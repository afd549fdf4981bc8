#include "records/PiggyBankResponseData.h"

const PiggyBank* PiggyBankResponseData::current() const {
    if (!data) return nullptr;
    if (data->c == 1 && data->p1) return &*data->p1;
    if (data->c == 2 && data->p2) return &*data->p2;
    return nullptr;
}

bool PiggyBankResponseData::allClaimed() const {
    if (!data || !data->p2 || !data->p2->isBroken()) return false;
    return data->c == 2 || (data->p1 && data->p1->isBroken());
}
