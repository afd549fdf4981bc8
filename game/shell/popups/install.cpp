/*
 * Creates the app's `PopupManager` when `installPopups` is called.
 */
#include "platform/App.h"
#include "shell/popups/PopupManager.h"

void installPopups(App& app) { app.make<PopupManager>(); }
