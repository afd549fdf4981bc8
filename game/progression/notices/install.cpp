/*
 * Creates the notifier, which other code then reaches through `inGameNotifier()`.
 */
#include "progression/notices/InGameNotifier.h"

void installNotices(App& app) { app.make<InGameNotifier>(); }
