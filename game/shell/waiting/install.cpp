#include "platform/App.h"
#include "shell/waiting/ProgressBar.h"

void installWaiting(App& app) { app.make<ProgressBar>(); }
