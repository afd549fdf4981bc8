#include "shell/home/PartnerEntry.h"

#include "records/MultiplayerStats_Node.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

/// A join that takes longer has failed.
constexpr double JoinSeconds = 20;

bool hasWallet() { return Prefs::KestroWalletAddress != ""; }
bool hasToken() { return Prefs::KestroAccessToken != ""; }

bool IsResultPopupAvailable() {
    auto end = Dates::GetParsedTime(Prefs::KestroTournamentEndTime.get()); // in UTC
    return end && end->time_since_epoch().count() <= app().utc() && Prefs::KestroCurrentTournamentId != "" &&
           !Prefs::KestroResultPopupShown;
}

KestroSeason player() {
    auto* account = find<Account>();
    auto name = PlayerIdentity::PlayerName();
    if (name.empty()) name.assign("na", 2);
    return {account ? account->getCurrentUserId() : "", name, name, CommonUtill::getAndroidId(),
            onlineStats().level};
}

} // namespace

PartnerEntry::PartnerEntry(HomeEntry& icon, Partner& partner) : partner(partner), _kestroIcon(icon) {
    provide<PartnerJoin>(*this);
    provide<PartnerEntry>(*this);
    auto config = partner.config();
    _kestroIcon.show(config.KestroFeatureIsOn);
    _kestroIcon.glint = config.KestroFeatureIsOn && config.KestroJoinPopup && !hasWallet() && !hasToken();
    if (partner.IsJoining()) beginJoin();
    _kestroIcon.onClick = [this] { OnClickKestroIcon(); };
    partner.JoiningCallback.connect(this, [this](bool hasJoined) { endJoin(hasJoined); });
}

void PartnerEntry::OnClickKestroIcon() {
    if (CheckAndShowKestroResultPopup()) return;
    partner.SendEvent(partner.config().GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON);
    logEvent("Quib_tr_icon");
    if (hasWallet() && hasToken()) sceneManager().GoToKestroJoinScene();
}

bool PartnerEntry::CheckAndShowKestroResultPopup() {
    if (!IsResultPopupAvailable()) return false;
    homePopupQueue().ShowOverlayPopup(partner.KestroWinLossPopupData());
    return true;
}

void PartnerEntry::refresh() {
    auto last = Dates::GetParsedTime(partner.LastTimeDataFetch());
    if (last && Dates::getLocalTime() - *last >= std::chrono::minutes(30)) partner.KestroJoin();
}

void PartnerEntry::greet() {
    if (hasWallet() && Prefs::KestroWalletBalance > 0 && !Prefs::UserHasJoinedKestroTournamentId) {
        if (Prefs::KestroActiveTournamentList == "")
            partner.FetchAndSaveActiveTournamentList();
        else if (!std::exchange(partner.TournamentJoinPopupShown, true))
            homePopupQueue().AddPopupinQueue(partner.KestroTournamentJoinPopupData(), true);
    }
}

// --- Joining

void PartnerEntry::KestroJoin(Reply<> joined) {
    _actionKestro = std::move(joined);
    beginJoin();
    Reply<bool> done{this, [this](bool hasJoined) { endJoin(hasJoined); }};
    if (hasToken()) return partner.GetSeasonData(done);
    partner.GetAccessToken(player(), {this, [this, done](std::string token) {
                                          if (token.empty()) return done(false);
                                          Prefs::KestroAccessToken = token;
                                          partner.GetSeasonData(done);
                                      }});
}

void PartnerEntry::beginJoin() {
    _kestroIcon.loading.show();
    cancel("giveUp");
    later("giveUp", JoinSeconds, [this] { endJoin(false); });
}

// The partner's event and its answer both tell of one join: the first counts.
void PartnerEntry::endJoin(bool hasJoined) {
    if (!_kestroIcon.loading.shown()) return;
    _kestroIcon.loading.hide();
    cancel("giveUp");
    auto joined = std::exchange(_actionKestro, {});
    if (hasJoined) {
        joined();
        _kestroIcon.glint = false;
        if (auto* toasts = find<Toasts>()) toasts->ShowGreenToast("partner_joined");
    } else if (joined.isWanted()) {
        showToast("Try_After_sometime");
    }
}
