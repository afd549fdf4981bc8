#include "competition/partner/TournamentCard.h"

#include "competition/partner/KestroManager.h"
#include "competition/partner/KestroTime.h"
#include "platform/Characters.h"
#include "platform/CleanLine.h"
#include "shared/Formatter.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Toasts.h"

TournamentCard::TournamentCard(const KestroTournamentDataList& offered, bool joinsEarly)
    : tournament(offered), canJoinEarly(joinsEarly),
      _startTime(parseIsoTime(offered.starts_at_timestamp).value_or(0)),
      _endTime(parseIsoTime(offered.ends_at_timestamp).value_or(0)) {
    constexpr int LongestTitle = 32;
    auto name = cleanLine(firstCharacters(offered.title, LongestTitle));
    if (name.empty())
        title.term("Tournament");
    else
        title = name;
    players = Formatter::AbbreviateNumberInit(offered.participants_count);
    players.show(offered.participants_count > 0);
    _betAmount = Formatter::FullNumber(offered.buy_in_price);
    TimeInvoke(); // shows the time left
}

/// Shows whether the player can join now, and the time until the tournament begins or ends.
bool TournamentCard::TimeInvoke() {
    using enum CardTypeEnum;
    bool isLive = IsTournamentStarted(_startTime);
    bool isTooExpensive = Prefs::KestroWalletBalance < float(tournament.buy_in_price);
    auto liveType = isTooExpensive ? LOCKED : LIVE;
    _cardType = isLive ? liveType : COMING_SOON;
    auto nextChange = isLive ? _endTime : _startTime;
    _timeFormat.term(isLive ? "ends_in" : "Start_in");
    _timeText = timeLeftText(nextChange - serverNow(), TimeForms::Tournament);
    _liveText.show(isLive);
    _joinBtn.show(isLive || canJoinEarly);
    return !IsTournamentEnded(_endTime);
}

void TournamentCard::join(Reply<bool> done) {
    if (Prefs::KestroWalletBalance < float(tournament.buy_in_price)) {
        showToast("Not_enough_coins_FirebaseHelper");
        return done(false);
    }
    _joinBtn.interactable = false;
    _joinBtnLoading.show();
    kestro().JoinTournament(
        tournament, {this, [this, done](bool hasJoined) {
                         _joinBtn.interactable = true;
                         _joinBtnLoading.hide();
                         if (hasJoined) {
                             kestro().logAction(&KestroConfig::TOURNAMENT_TITLE_JOIN_CLICK, "Quib_trmnt_jcl");
                             logEvent("Quib_trmnt_joined");
                         }
                         done(hasJoined);
                     }});
}
