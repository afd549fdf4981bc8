/*
 * Creates the app's `ToastManager` when `installToasts` is called.
 */
#include "platform/App.h"
#include "shell/toasts/ToastManager.h"

void installToasts(App& app) { app.make<ToastManager>(); }
