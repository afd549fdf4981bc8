#include "shell/home/PartnerEntry.h"

#include "shared/prefs/CompetitionPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/time/Countdown.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "time/Dates.h"

namespace {

// Returns whether the player has a wallet at the partner company. An earlier version of the app created
// wallets without asking. Such a wallet counts only after the player has accepted the terms.

bool hasWallet() { return Prefs::HasAcceptedKestroTerms && Prefs::KestroWalletAddress != ""; }
bool hasToken() { return Prefs::HasAcceptedKestroTerms && Prefs::KestroAccessToken != ""; }

bool IsResultPopupAvailable() {
    auto end = Dates::GetParsedTime(Prefs::KestroTournamentEndTime.get()); // in UTC
    return Prefs::HasAcceptedKestroTerms && end && end->time_since_epoch().count() <= serverNow() &&
           Prefs::KestroCurrentTournamentId != "" && !Prefs::KestroResultPopupShown;
}

} // namespace

PartnerEntry::PartnerEntry(HomeEntry& icon, Partner& partner) : partner(partner), _kestroIcon(icon) {
    provide<PartnerEntry>(*this);
    _kestroIcon.show(partner.config().KestroFeatureIsOn);
    _kestroIcon.onClick = [this] { OnClickKestroIcon(); };
    partner.JoiningCallback.connect(this, [this](bool) { updateIcon(); });
    updateIcon();
}

void PartnerEntry::updateIcon() {
    _kestroIcon.loading.show(partner.IsJoining());
    _kestroIcon.glint = partner.config().KestroJoinPopup && !hasWallet() && !hasToken();
}

/// Called when the player presses the icon of Kestro, the partner company that runs tournaments.
void PartnerEntry::OnClickKestroIcon() {
    if (IsResultPopupAvailable()) {
        homePopupQueue().ShowOverlayPopup(partner.KestroWinLossPopupData());
        return;
    }
    // Reports the press to the partner company, and to the game's own statistics.
    partner.SendEvent(partner.config().GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON);
    logEvent("Quib_tr_icon");
    // A player without a wallet or an access token must first register with the partner company.
    if (hasWallet() && hasToken())
        sceneManager().GoToKestroJoinScene();
    else
        homePopupQueue().ShowOverlayPopup(partner.KestroJoinPopupData());
}

void PartnerEntry::CheckAndShowKestroResultPopup() {
    if (_kestroIcon.shown() && IsResultPopupAvailable())
        homePopupQueue().ShowOverlayPopup(partner.KestroWinLossPopupData());
}

void PartnerEntry::refresh() {
    auto lastFetch = Dates::GetParsedTime(partner.LastTimeDataFetch());
    if (lastFetch && Dates::getLocalTime() - *lastFetch >= std::chrono::minutes(30)) partner.KestroJoin();
}

void PartnerEntry::offerTournament() {
    if (!_kestroIcon.shown() || !hasWallet() || Prefs::KestroWalletBalance <= 0 ||
        Prefs::UserHasJoinedKestroTournamentId)
        return;
    // Without a list of tournaments, request the list. The next call can then show the popup.
    if (Prefs::KestroActiveTournamentList == "") return partner.FetchAndSaveActiveTournamentList();
    if (partner.TournamentJoinPopupShown) return;
    partner.TournamentJoinPopupShown = true;
    constexpr bool ShowsIfQueueEmpty = true;
    homePopupQueue().AddPopupinQueue(partner.KestroTournamentJoinPopupData(), ShowsIfQueueEmpty);
}
