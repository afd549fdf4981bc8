#include "backend/internet/Reachability.h"

void installInternet(App& app) { app.make<Reachability>(); }
