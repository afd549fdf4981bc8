#include "matchui/livecall/LiveCallPrefs.h"
#include "shared/prefs/PrefsTables.h"

void installLiveCall(App& app) { app.singleton<PrefsTables>().add(Prefs::liveCallRows); }
