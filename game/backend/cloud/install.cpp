#include "backend/cloud/Cloud.h"

void installCloud(App& app) { app.make<Cloud>(); }
