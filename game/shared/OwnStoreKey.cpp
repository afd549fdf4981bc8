#include "shared/OwnStoreKey.h"

#include "platform/App.h"
#include "platform/Crypto.h"
#include "platform/PreferenceStore.h"

/// Returns the key that signs purchases in the test store. Creates it when it is needed for the first time.
std::string OwnStoreKey::get() {
    if (auto& fromEnvironment = app().singleton<OwnStoreKey>().environmentKey; !fromEnvironment.empty())
        return fromEnvironment;
    constexpr auto Name = "testStoreKey";
    auto& preferences = app().preferences();
    auto key = preferences.getText(Name);
    if (key.empty()) {
        key = newSecret();
        preferences.setSecret(Name, key);
        preferences.flush(); // written to disk immediately, because purchases are signed with this key
    }
    return key;
}
