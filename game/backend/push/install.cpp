#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/push/PushMessages.h"
#include "backend/push/PushToken.h"
#include "shared/Ranks.h"

void installPush(App& app) {
    auto& messages = app.make<PushMessages>();
    auto listen = [&messages] { messages.inbox.open(hub().getCurrentUserId()); };

    steps<BackendStart>().add(BackendStart::Push, [&messages, listen] {
        cloud().auth.onStateChanged.connect(&messages, [&messages] {
            messages.inbox.close();
            messages.fcmData.reset();
        });
        listen();
    });
    afterSignIn().add(AfterSignIn::PushToken, [listen](auto&) {
        UpdateFCM_Token();
        listen();
    });
    afterSignedInStart().add(AfterSignIn::PushToken, [listen](bool) {
        if (hub().isUserLoggedIn()) UpdateTokenAfterCertainDays();
        listen();
    });
}
