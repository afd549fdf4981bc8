/*
 * Builds the popups that lead a player through the partner's tournaments: signing in, joining a
 * tournament, seeing its result and opening the wallet. The popups keep little state of their own.
 * They pass each action to `kestro()` and change what they show when its answer arrives in a
 * callback. Signing in is reported through the shared `JoiningCallback`, so the join popup has to
 * tell its own request from others. The result popup takes the player out of the tournament once
 * the leaderboard has arrived, which frees them to join another one.
 */
#include "competition/partner/KestroPopups.h"

#include "backend/hub/FirebaseHelper.h"
#include "competition/partner/Amounts.h"
#include "competition/partner/KestroManager.h"
#include "competition/partner/KestroTime.h"
#include "platform/Device.h"
#include "platform/Scenes.h"
#include "shared/Formatter.h"
#include "shared/Url.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "time/Spans.h"

// --- Prizes

RewardClasses::RewardClasses(Node& parent) : Group(parent, "classes") {
    // The texts are filled once, which is enough because these settings stay the same until the
    // next start.
    auto& config = kestro().KestroConfigClass();
    // Shows for example "Top 5% gets 3x of the entry fee".
    auto showPrize = [](Text& line, const char* term, const std::string& percent,
                        const std::string& multiple) {
        line.term(term, {{"X", percent}, {"Y", multiple}});
    };
    showPrize(_firstHeadingText, "partner_top_class", config.FirstClassRank, config.FirstClassPrice);
    showPrize(_secondHeadingText, "partner_next_class", config.SecondClassRank, config.SecondClassPrice);
    showPrize(_thirdHeadingText, "partner_next_class", config.ThirdClassRank, config.ThirdClassPrice);
    showPrize(_forthHeadingText, "partner_next_class", config.ForthClassRank, config.ForthClassPrice);
}

KestroInfoPopup::KestroInfoPopup() : PopupAnimation("KestroInfoPopup") {
    closeBtn.onClick = [this] { ClosePopup(); };
}

// --- Signing in at the tournament partner

KestroJoinPopup::KestroJoinPopup() : PopupAnimation("KestroJoinPopup") {
    kestro().logAction(&KestroConfig::GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_OVERLAY, "Quib_tr_pup");
    // The button works only while the box is ticked. `OnClickJoinBtn` relies on this when it
    // records the terms as accepted without checking the box itself.
    _button.interactable = false;
    _checkBox.isOn.onChange.connect(this, [this](bool isOn) { _button.interactable = isOn; });
    _button.onClick = [this] { OnClickJoinBtn(); };
    termsBtn.onClick = [] {
        auto& config = kestro().KestroConfigClass();
        // KESTRO_SITE_URL takes precedence, and KESTRO_URL is used only if it is empty.
        auto page = (config.KESTRO_SITE_URL.empty() ? config.KESTRO_URL : config.KESTRO_SITE_URL) +
                    "/terms-and-conditions/";
        if (auto* device = find<DeviceActions>(); device && isWebAddress(page)) device->openLink(page);
    };
    infoBtn.onClick = [] {
        kestro().logAction(&KestroConfig::TOURNAMENT_OVERLAY_TOURNAMENT_INFO_CLICK, "Quib_tr_pup_icl");
        ::app().scenes().root()->make<KestroInfoPopup>();
    };
    closeBtn.onClick = [this] { ClosePopup(); };
    kestro().JoiningCallback.connect(this, [this](bool hasJoined) { SuccessfullyJoined(hasJoined); });
    // A sign-in may already be running when the popup opens, so the loading sign has to match that
    // state from the start.
    _loading.show(kestro().IsJoining());
}

/// Signs the player in at the tournament partner.
void KestroJoinPopup::OnClickJoinBtn() {
    // Returns before `hasPressedJoin` is set, so the end of a sign-in that was started elsewhere
    // doesn't close this popup.
    if (kestro().IsJoining()) return showGreenToast("partner_joining");
    kestro().acceptTerms();
    kestro().logAction(&KestroConfig::TOURNAMENT_OVERLAY_JOIN_CLICK, "Quib_tr_pup_jcl");
    // Must be set before `KestroJoin`. If the result is reported during that call,
    // `SuccessfullyJoined` already has to know that the request came from here. The call below
    // with `false` then finds the flag cleared and shows no second message.
    hasPressedJoin = true;
    kestro().KestroJoin();
    bool hasFailedAtOnce = !kestro().IsJoining();
    if (hasFailedAtOnce) return SuccessfullyJoined(false); // shows an error
    _loading.show();
}

/// Called when a sign-in at the tournament partner has ended. `hasJoined` is false if it has failed.
void KestroJoinPopup::SuccessfullyJoined(bool hasJoined) {
    _loading.hide();
    // The app also signs in by itself, for example when it starts. Then this popup stays open.
    bool isOwnRequest = hasPressedJoin;
    // Each press counts for one result only. After a failure the player has to press again before
    // a later sign-in can close the popup.
    hasPressedJoin = false;
    if (!isOwnRequest || leaving) return;
    if (!hasJoined) return showToast("Try_After_sometime");
    showGreenToast("partner_joined");
    logEvent("Quib_tr_pup_dcl");
    HideAnim([] { sceneManager().GoToKestroJoinScene(); });
}

// Only hides the popup. A sign-in that is in progress isn't cancelled here.
void KestroJoinPopup::ClosePopup() {
    logEvent("Quib_tr_pup_dcl");
    HideAnim();
}

// --- Joining a tournament

KestroTournamentJoinPopup::KestroTournamentJoinPopup(const KestroTournamentDataList& tournament)
    : PopupAnimation("KestroTournamentJoinPopup") {
    constexpr bool JoinsEarly = true;
    auto& offer = card.add(tournament, JoinsEarly);
    offer._infoObj.hide();
    offer.joinText = offer._betAmount.text(); // the button shows the fee
    offer._joinBtn.onClick = [this, &offer] {
        // If joining fails, the popup stays open and the player can try again.
        offer.join({this, [this](bool hasJoined) {
                        if (hasJoined) HideAnim([] { sceneManager().GoToKestroJoinScene(); });
                    }});
    };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void KestroTournamentJoinPopup::frame() {
    PopupAnimation::frame();
    // The card is updated only when `updateSecond` returns true, not in each frame. The popup
    // closes as soon as `TimeInvoke` returns false.
    if (secondHand.updateSecond() && !card[0].TimeInvoke()) ClosePopup();
}

// --- Results

KestroWinLossPopup::KestroWinLossPopup()
    : PopupAnimation("KestroWinLossPopup"), tournamentId(Prefs::KestroCurrentTournamentId) {
    kestro().logAction(&KestroConfig::HOME_SCREEN_TOURNAMENT_RESULT_OVERLAY_SHOWN, "Quib_trmnt_respup");
    note.retry.onClick = [this] { load(); };
    viewBtn.onClick = [this] {
        kestro().logAction(&KestroConfig::LEADERBOARD_TAB_RESULT_LEADERBOARD_SCREEN_SHOWN,
                           "Quib_trmnt_respup_lbs");
        ::app().scenes().root()->make<KestroLastWeekResultPopup>(tournamentId);
    };
    closeBtn.onClick = [this] { ClosePopup(); };
    load();
}

// Also runs on a retry, so it first hides everything that belongs to a result. `SetupWinnersData`
// shows again what applies.
void KestroWinLossPopup::load() {
    note.showLoading();
    for (auto* node :
         std::initializer_list<Node*>{&_rankText, &_pricePoolingText, &reward, &leaders, &viewBtn})
        node->hide();
    auto onReply = [this](std::optional<KestroLeaderBoardResponse> board) {
        // Without an answer the player stays in the tournament, so the result can still be loaded
        // later. An empty leaderboard does count as an answer, and the tournament is left before
        // the check for empty data.
        if (!board) return note.showError();
        // The player now sees the result, and can join another tournament.
        kestro().leaveTournament(tournamentId);
        SetupWinnersData(*board);
    };
    kestro().GetLeaderBoardData(tournamentId, {this, onReply});
}

/// Shows the player's rank and prize, and the best players.
void KestroWinLossPopup::SetupWinnersData(const KestroLeaderBoardResponse& board) {
    if (board.KestroLeaderboardDatas.empty()) return note.showMessage("partner_nothing_yet");
    note.clear();
    // Any rank below 1 means that the player isn't ranked.
    int rank = Leaders::ownRank(board);
    isRanked = rank > 0;
    if (rank > 0)
        _rankText.term("leagueRankFiller", {{"param1", std::to_string(rank)}});
    else
        _rankText.term("partner_no_rank");
    auto pool = std::clamp(board.PricePool, 0.0, 1e15); // the partner's number must fit into an `int64_t`
    _pricePoolingText.term("partner_pool", {{"X", Formatter::FullNumber(int64_t(pool))}});
    // The cast cuts off decimals, so a pool of 0.6 would be shown as 0. Pools below 1 are hidden
    // instead.
    _pricePoolingText.show(pool >= 1);
    // For a player who isn't among the winners, `[]` adds an entry of 0 to the temporary map. The
    // prize is then 0 and the reward stays hidden.
    auto prize = board.rewards()[hub().getCurrentUserId()];
    reward = "+" + amountText(prize);
    reward.show(prize > 0);
    leaders.set(board);
    // The prize pool and the reward are missing from this list because their visibility depends on
    // their amounts.
    for (auto* node : std::initializer_list<Node*>{&_rankText, &leaders, &viewBtn}) node->show();
}

void KestroWinLossPopup::ClosePopup() {
    kestro().logAction(&KestroConfig::TOURNAMENT_RESULT_OVERLAY_CLOSE_CLICK, "Quib_trmnt_respup_d");
    // If the result can't be loaded, the player leaves the tournament a day after its end. Without this, they
    // could never join another tournament.
    auto end = parseStoredTime(Prefs::KestroTournamentEndTime);
    bool hasFailed = note.retry.shown();
    // With an end at 18:00 on 10 March, closing after a failed load leaves the tournament only
    // once 18:00 on 11 March has passed. Before that, the result can be requested again.
    if (hasFailed && end && IsTournamentEnded(*end + Span::Day)) kestro().leaveTournament(tournamentId);
    HideAnim();
}

KestroLastWeekResultPopup::KestroLastWeekResultPopup(std::string id)
    : PopupAnimation("KestroLastWeekResultPopup"), tournamentId(std::move(id)) {
    note.retry.onClick = [this] { ShowLastWeekResult(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    ShowLastWeekResult();
}

/// Loads the ranking of an earlier tournament.
void KestroLastWeekResultPopup::ShowLastWeekResult() {
    note.showLoading();
    kestro().GetLeaderBoardData(tournamentId, {this, [this](std::optional<KestroLeaderBoardResponse> board) {
                                                   if (!board) return note.showError();
                                                   // An empty ranking is a valid answer, so it gets a
                                                   // message instead of the error.
                                                   if (board->KestroLeaderboardDatas.empty())
                                                       return note.showMessage("partner_nothing_yet");
                                                   note.clear();
                                                   leaders.set(*board);
                                               }});
}

// --- Transfers from the wallet

KestroWalletRechargeUI::KestroWalletRechargeUI() : PopupAnimation("KestroWalletRechargeUI") {
    constexpr float MinTransfer = 400;
    // Set once when the popup is created, so a later change of the balance doesn't appear here.
    balance = amountText(Prefs::KestroWalletBalance);
    // The tournament partner doesn't support transfers yet, so the button only shows a toast.
    sendBtn.onClick = [] {
        // The limit itself is enough: a balance of 399 names the minimum, while 400 gets the other
        // toast.
        showToast(Prefs::KestroWalletBalance < MinTransfer ? "you_need_mini_400_coins" : "Coming_Soon!");
    };
    closeBtn.onClick = [this] { ClosePopup(); };
}
