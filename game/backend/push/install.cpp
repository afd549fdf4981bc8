#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/links/DeepLinks.h"
#include "backend/push/PushMessages.h"
#include "backend/push/PushToken.h"
#include "shared/Ranks.h"

void installPush(App& app) {
    auto& messages = app.make<PushMessages>();
    // Does nothing if no player is signed in, or if the inbox is already open.
    auto listen = [&messages] { messages.inbox.open(hub().getCurrentUserId()); };

    steps<BackendStart>().add(BackendStart::Push, [&messages, listen] {
        cloud().auth.onStateChanged.connect(&messages, [&messages] { // the account has changed
            messages.inbox.close();
            deepLinks().removeMessages(); // friends have sent them to the previous account
        });
        listen();
    });
    afterSignIn().add(AfterSignIn::PushToken, [listen](auto&) {
        UpdateFCM_Token(); // creates a new push token for this account
        listen();
    });
    afterSignedInStart().add(AfterSignIn::PushToken, [listen](bool) {
        if (hub().isUserLoggedIn()) UpdateTokenAfterCertainDays();
        listen();
    });
}
