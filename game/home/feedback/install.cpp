#include "home/feedback/FeedbackMail.h"
#include "platform/App.h"

void installFeedback(App& app) { app.make<FeedbackMail>(); }
