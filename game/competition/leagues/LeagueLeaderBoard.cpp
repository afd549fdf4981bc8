#include "competition/leagues/LeagueLeaderBoard.h"

#include "backend/hub/FirebaseHelper.h"
#include "competition/leagues/LeagueInfoPages.h"
#include "competition/leagues/LeagueManager.h"
#include "competition/leagues/LockedLeagueUI.h"
#include "platform/Numbers.h"
#include "platform/Scenes.h"
#include "shared/GameTerms.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"
#include "shell/popups/PopupManager.h"
#include "time/Spans.h"

std::vector<RankEntry> rankingOf(const LeaderboardResponse& group, int tier) {
    auto config = LeagueManager::gemConfig();
    auto playerCount = int(group.list.size());
    bool paysGems = playerCount >= config.MinRankedPlayers;
    auto ownId = hub().getCurrentUserId();
    std::vector<RankEntry> ranking;
    for (auto& player : group.list) {
        int nextTier = config.nextTier(tier, player.rank, playerCount);
        auto zone = RankZone::Stays;
        if (nextTier > tier)
            zone = RankZone::Up;
        else if (nextTier < tier)
            zone = RankZone::Down;
        ranking.push_back({.uid = player.uid,
                           .name = player.uid == ownId ? "" : player.name, // the own row shows "You"
                           .avatarId = player.avtaar,
                           .country = player.country,
                           .coins = numberOf<int64_t>(player.coins).value_or(0),
                           .rank = player.rank,
                           .gems = paysGems ? config.gemsFor(tier, player.rank) : 0,
                           .zone = zone});
    }
    return ranking;
}

namespace {

constexpr const char *Retry = "Retry_level", *MailUs = "mail_us", *KnowMore = "league_know_more";

/// Returns two translation keys: the reason why the server's answer has no ranking, and the label of a button
/// that can help.
std::pair<const char*, const char*> reasonOf(const std::optional<LeaderboardResponse>& reply) {
    if (!reply || !reply->status) {
        bool isTimeout = !reply || reply->code == LeagueCode::TIMEOUT;
        return {isTimeout ? "Oh!_It_is_taking_more_time_than_usual." : "somethingWentWrong", Retry};
    }
    if (reply->code == LeagueCode::NO_RECORD_OF_USER) return {"could_not_fetch", MailUs};
    if (reply->code == LeagueCode::SUCCESS) return {"noScoresSubmitted", KnowMore};
    bool hasSubCode = reply->code == LeagueCode::FAIL;
    if (hasSubCode && reply->subCode == LeagueSubCode::INACTIVE) return {"leagueTempIssue", KnowMore};
    if (hasSubCode && reply->subCode == LeagueSubCode::OFF) return {"leagueUnderMaintenance", KnowMore};
    return {"somethingWentWrong", KnowMore};
}

} // namespace

LeagueLeaderBoard::LeagueLeaderBoard(Node& screen) : Group(screen, "league") {
    lastWeekBtn.onClick = [this] {
        auto* race = leagues().currentRace();
        if (race && race->lastRank < 1) return showToast("notPlayedLastWeek");
        isLastWeek = !isLastWeek;
        // Otherwise, last week's players would appear under this week's title until the answer arrives.
        list.set({});
        refresh();
    };
    infoBtn.onClick = [] { ::app().scenes().root()->make<LeagueInfoPages>(); };
    ErrorBtn.onClick = [this] {
        auto buttonTerm = ErrorMsgsText.term(); // the label of `ErrorBtn`, despite the field's name
        if (buttonTerm == Retry && hasInternet())
            open();
        else if (buttonTerm == Retry)
            showToast("check_your_internet_and_try_again");
        else if (buttonTerm == MailUs)
            find<PopupManager>()->ShowMailUsPopup();
        else if (card.state == LeagueCard::State::Off)
            ::app().scenes().root()->make<LockedLeagueUI>();
        else
            infoBtn.onClick();
    };
    leagues().onChange.connect(this, [this] {
        // A change of the player's rank also triggers `onChange`, but needs no new ranking.
        bool isOutdated = leagues().card() != card || leagues().isJoining() != isJoining;
        if (isOutdated) refresh();
    });
}

void LeagueLeaderBoard::open() {
    bool isFirstVisit = requestCount == 0;
    auto* analytics = find<Analytics>();
    if (analytics && isFirstVisit) analytics->logScreen("League");
    leagues().enterRace();
    refresh();
}

bool LeagueLeaderBoard::back() {
    if (!isLastWeek) return false;
    lastWeekBtn.press();
    return true;
}

/// Shows this week's race, or last week's if the player has chosen it. If there is no race, shows the reason.
void LeagueLeaderBoard::refresh() {
    using enum LeagueCard::State;
    card = leagues().card();
    isJoining = leagues().isJoining();
    auto* race = leagues().currentRace();
    lastWeekBtn.show(race);
    if (!race || !lastGroupOf(*race)) isLastWeek = false;
    // The button's label names the week that a press shows.
    lastWeekText.term(isLastWeek ? "league_this_week" : "league_last_week");
    LastRankText.show(race);
    if (race)
        LastRankText.term("leagueRankFiller",
                          {{"param1", race->lastRank < 1 ? "-" : std::to_string(race->lastRank)}});
    showTimeLeft();
    if (race) return load(*race);
    ++requestCount; // makes `load` ignore an answer that is still to come
    list.set({});
    tier = 0;
    currentLeagueName.term("league");
    loading.show(isJoining);
    auto* reason = card.state == NoGroup ? "could_not_fetch" : leagueMessage(card.state);
    auto* buttonTerm = "";
    if (card.state == NoGroup)
        buttonTerm = Retry;
    else if (card.state == Off)
        buttonTerm = KnowMore;
    else if (card.state == Unavailable || card.state == Barred)
        buttonTerm = MailUs; // the player can't solve these problems
    showError(isJoining ? "" : reason, buttonTerm);
}

/// Requests the ranking of the player's group, and shows it.
void LeagueLeaderBoard::load(const JoinResponse& race) {
    constexpr double MaxWaitSeconds = 10;
    auto lastGroup = lastGroupOf(race); // exists if `isLastWeek` is true, see `refresh`
    tier = isLastWeek ? lastGroup->tier : race.tier;
    currentLeagueName.term(leagueTerm(tier));
    if (list.empty() || requestCount == 0) loading.show();
    showError("");
    ++requestCount;
    auto onReply = [this, requestNumber = requestCount,
                    groupTier = tier.get()](std::optional<LeaderboardResponse> reply) {
        if (requestNumber != requestCount) return; // a newer request has been sent
        cancel("giveUp");
        loading.hide();
        showError("");
        bool hasRanking =
            reply && reply->status && reply->code == LeagueCode::SUCCESS && !reply->list.empty();
        logEvent("lbd_open", {{"status", hasRanking ? "success" : "fail"}});
        auto ranking = hasRanking ? rankingOf(*reply, groupTier) : std::vector<RankEntry>();
        if (isLastWeek) { // no promotions are left to show, and the podium shows only coins
            for (auto& player : ranking) player.zone = RankZone::Stays;
            for (size_t i = 0; i < std::min(RankList::PodiumSize, ranking.size()); ++i) ranking[i].gems = 0;
        }
        // The server lists only players who have won coins. If the player is missing from this week's list,
        // the app adds them at the end.
        auto uid = hub().getCurrentUserId();
        if (!isLastWeek && !ranking.empty() && !std::ranges::count(ranking, uid, &RankEntry::uid))
            ranking.push_back({.uid = uid});
        list.set(std::move(ranking), isLastWeek);
        if (!list.empty()) return;
        auto [reason, buttonTerm] = reasonOf(reply);
        showError(reason, buttonTerm);
    };
    cancel("giveUp");
    // Shows an error if no answer arrives in time. A later answer still fills the list.
    later("giveUp", MaxWaitSeconds, [this] {
        loading.hide();
        if (list.empty()) showError("could_not_fetch", Retry);
    });
    leagues().GetLeagueLeaderboard(isLastWeek, {this, onReply});
}

/// Shows why there is no ranking, and a button with the label `buttonTerm`. Both are translation keys. An
/// empty key hides the text or the button.
void LeagueLeaderBoard::showError(const std::string& term, const std::string& buttonTerm) {
    ErrorMsgs.show(!term.empty());
    if (!term.empty()) ErrorMsgs.term(term);
    ErrorBtn.show(!buttonTerm.empty());
    if (!buttonTerm.empty()) ErrorMsgsText.term(buttonTerm);
}

void LeagueLeaderBoard::frame() {
    if (secondHand.updateSecond()) showTimeLeft();
}

void LeagueLeaderBoard::showTimeLeft() {
    EndTimeText.show(card.stateEndsAt > 0 && !isLastWeek);
    EndTimeText = timeLeftText(card.stateEndsAt - serverNow(), TimeForms::League);
}
