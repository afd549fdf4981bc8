#include "backend/links/DeepLinks.h"

void installLinks(App& app) { app.make<DeepLinks>(); }
