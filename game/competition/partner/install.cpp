#include "backend/hub/FirebaseHelper.h"
#include "competition/partner/KestroJoinRoomUI.h"
#include "competition/partner/KestroManager.h"
#include "shared/Ranks.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shell/SceneManager.h"

/// Adds the tournaments of a partner company to the app.
void installTournaments(App& app) {
    auto& partner = app.make<KestroManager>();
    app.scenes().add(SceneManager::KestroJoinScene, [](Object& scene) { scene.make<KestroJoinRoomUI>(); });
    steps<DataDeletion>().add(DataDeletion::Partner, [&] { partner.ResetKestro(); });
    steps<BackendStart>().add(BackendStart::Partner, [&] {
        // Earlier versions didn't store which account the tournament partner's data belongs to. Such data is
        // assigned to the account that is signed in when the app starts.
        if (Prefs::KestroPlayer == "") Prefs::KestroPlayer = hub().getCurrentUserId();
        // `onPartnerRefresh` is raised every half hour.
        hub().onPartnerRefresh.connect(&partner, [&] { partner.KestroJoin(); });
        partner.KestroJoin();
    });
    afterSignIn().add(AfterSignIn::Partner, [&](auto&) { partner.KestroJoin(); });
}
