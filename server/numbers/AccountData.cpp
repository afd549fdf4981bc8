#include "server/numbers/AccountData.h"

#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

void readAccount(ServerData& data, const Json& file) {
    *data.account = readOrRefuse<AccountData>(file);
    require(data.account->coins > 0 && data.account->gems >= 0,
            "coins must be above 0, and gems must be 0 or more");
    require(data.account->mostADay > 0, "mostADay must be above 0");
}
