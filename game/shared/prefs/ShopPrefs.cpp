#include "shared/prefs/ShopPrefs.h"

#include "platform/App.h"
#include "platform/PreferenceStore.h"

namespace {

bool owned(std::string_view kind, std::string_view id) {
    return app().preferences().getInt(std::string(kind).append(id)) == 1;
}
void setOwned(std::string_view kind, std::string_view id, bool owned) {
    app().preferences().setInt(std::string(kind).append(id), owned);
}

} // namespace

namespace Prefs {

bool IsCueOwned(std::string_view id) { return owned("CueOwnStatus", id); }
void SetCueOwnStatus(std::string_view id, bool owned) { setOwned("CueOwnStatus", id, owned); }
bool IsTableOwned(std::string_view id) { return owned("TableOwnStatus", id); }
void SetTableOwnStatus(std::string_view id, bool owned) { setOwned("TableOwnStatus", id, owned); }

} // namespace Prefs
