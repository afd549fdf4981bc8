#include "backend/analytics/FireBaseAnalyticsHelper.h"

void installAnalytics(App& app) { app.make<FireBaseAnalyticsHelper>(); }
