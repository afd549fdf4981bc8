/*
 * Adds to the app the object that chooses how matches look.
 */
#include "platform/App.h"
#include "store/looks/AssetSetter.h"

void installLooks(App& app) { app.make<AssetSetter>(); }
