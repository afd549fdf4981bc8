#include "backend/claims/ClaimPrefs.h"
#include "backend/claims/RewardClaims.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"

void installClaims(App& app) {
    prefsTables().add(Prefs::claimRows);
    auto& claims = app.make<RewardClaims>();
    afterSignIn().add(AfterSignIn::Claims, [&](auto&) { claims.sendNext(); });
    afterSignedInStart().add(AfterSignIn::Claims, [&](bool) { claims.sendNext(); });
}
