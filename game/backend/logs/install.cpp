#include "backend/logs/BigQueryManager.h"

void installLogs(App& app) { app.make<BigQueryManager>(); }
