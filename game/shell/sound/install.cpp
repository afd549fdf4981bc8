/*
 * Creates the app's `SoundManager` when `installSound` is called.
 */
#include "platform/App.h"
#include "shell/sound/SoundManager.h"

void installSound(App& app) { app.make<SoundManager>(); }
