#include "shared/OwnStoreKey.h"

#include "platform/App.h"
#include "platform/Crypto.h"
#include "platform/PreferenceStore.h"

std::string OwnStoreKey::get() {
    if (auto& outside = app().the<OwnStoreKey>().fromOutside; !outside.empty()) return outside;
    constexpr auto Name = "testStoreKey";
    auto& secrets = app().preferences();
    auto key = secrets.getText(Name);
    if (key.empty()) {
        secrets.setSecret(Name, key = newSecret());
        secrets.flush(); // written to disk immediately, because purchases are signed with this key
    }
    return key;
}
