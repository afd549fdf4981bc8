#include "matchui/livecall/LiveCallPrefs.h"
#include "shared/prefs/PrefsTables.h"

void installLiveCall(App& app) { app.the<PrefsTables>().add(Prefs::liveCallRows); }
