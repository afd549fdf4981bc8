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

std::vector<Ranked> rankedIn(const LeaderboardResponse& group, int tier) {
    auto gems = LeagueManager::gems();
    auto ranked = int(group.list.size());
    bool pays = ranked >= gems.MinRankedPlayers;
    auto own = hub().getCurrentUserId();
    std::vector<Ranked> all;
    for (auto& one : group.list) {
        int next = gems.nextTier(tier, one.rank, ranked);
        all.push_back({.uid = one.uid,
                       .name = one.uid == own ? "" : one.name,
                       .avatarId = one.avtaar,
                       .country = one.country,
                       .coins = numberOf<int64_t>(one.coins).value_or(0),
                       .rank = one.rank,
                       .gems = pays ? gems.gemsFor(tier, one.rank) : 0,
                       .zone = next > tier   ? RankZone::Up
                               : next < tier ? RankZone::Down
                                             : RankZone::Stays});
    }
    return all;
}

namespace {

constexpr const char *Retry = "Retry_level", *MailUs = "mail_us", *KnowMore = "league_know_more";

/// Returns two translation keys: the reason why the server's answer has no ranking, and the label of a button
/// that can help.
std::pair<const char*, const char*> reasonOf(const std::optional<LeaderboardResponse>& reply) {
    if (!reply || !reply->status)
        return {!reply || reply->code == LeagueCode::TIMEOUT ? "Oh!_It_is_taking_more_time_than_usual."
                                                             : "somethingWentWrong",
                Retry};
    if (reply->code == LeagueCode::NO_RECORD_OF_USER) return {"could_not_fetch", MailUs};
    if (reply->code == LeagueCode::SUCCESS) return {"noScoresSubmitted", KnowMore};
    bool hasReason = reply->code == LeagueCode::FAIL;
    return {hasReason && reply->subCode == LeagueSubCode::INACTIVE ? "leagueTempIssue"
            : hasReason && reply->subCode == LeagueSubCode::OFF    ? "leagueUnderMaintenance"
                                                                   : "somethingWentWrong",
            KnowMore};
}

} // namespace

LeagueLeaderBoard::LeagueLeaderBoard(Node& screen) : Group(screen, "league") {
    lastWeekBtn.onClick = [this] {
        auto* place = leagues().place();
        if (place && place->lastRank < 1) return showToast("notPlayedLastWeek");
        isLastWeek = !isLastWeek;
        list.set({}); // last week's players would otherwise appear under this week's title until the answer
                      // arrives
        follow();
    };
    infoBtn.onClick = [] { ::app().scenes().root()->make<LeagueInfoPages>(); };
    ErrorBtn.onClick = [this] {
        auto what = ErrorMsgsText.term();
        if (what == Retry)
            isInternetThere() ? open() : showToast("check_your_internet_and_try_again");
        else if (what == MailUs)
            find<PopupManager>()->ShowMailUsPopup();
        else if (card.state == LeagueCard::State::Off)
            ::app().scenes().root()->make<LockedLeagueUI>();
        else
            infoBtn.onClick();
    };
    leagues().onChange.connect(this, [this] {
        if (leagues().card() != card || leagues().isJoining() != isJoining) follow();
    });
}

void LeagueLeaderBoard::open() {
    auto* analytics = find<Analytics>();
    if (analytics && asked == 0) analytics->logScreen("League");
    leagues().begin();
    follow();
}

bool LeagueLeaderBoard::back() {
    if (!isLastWeek) return false;
    lastWeekBtn.press();
    return true;
}

void LeagueLeaderBoard::follow() {
    using enum LeagueCard::State;
    card = leagues().card();
    isJoining = leagues().isJoining();
    auto* place = leagues().place();
    lastWeekBtn.show(place);
    if (!place || !lastGroupOf(*place)) isLastWeek = false;
    lastWeekText.term(isLastWeek ? "league_this_week" : "league_last_week");
    LastRankText.show(place);
    if (place)
        LastRankText.term("leagueRankFiller",
                          {{"param1", place->lastRank < 1 ? "-" : std::to_string(place->lastRank)}});
    showTime();
    if (place) return load(*place);
    ++asked;
    list.set({});
    tier = 0;
    currentLeagueName.term("league");
    loading.show(isJoining);
    bool hasFailed = card.state == Trouble || card.state == Barred; // the player can't solve these problems
    say(isJoining               ? ""
        : card.state == Waiting ? "could_not_fetch"
                                : leagueMessage(card.state),
        card.state == Waiting ? Retry
        : card.state == Off   ? KnowMore
        : hasFailed           ? MailUs
                              : "");
}

void LeagueLeaderBoard::load(const JoinResponse& place) {
    auto last = lastGroupOf(place);
    tier = isLastWeek ? last->tier : place.tier;
    currentLeagueName.term(leagueTerm(tier));
    if (list.empty() || asked == 0) loading.show();
    say("");
    auto take = [this, mine = ++asked, which = tier.get()](std::optional<LeaderboardResponse> reply) {
        if (mine != asked) return;
        cancel("giveUp");
        loading.hide();
        say("");
        bool isGood = reply && reply->status && reply->code == LeagueCode::SUCCESS && !reply->list.empty();
        logEvent("lbd_open", {{"status", isGood ? "success" : "fail"}});
        auto all = isGood ? rankedIn(*reply, which) : std::vector<Ranked>();
        if (isLastWeek) { // no promotions are left to show, and the podium shows only coins
            for (auto& one : all) one.zone = RankZone::Stays;
            for (size_t i = 0; i < std::min(RankList::OnPodium, all.size()); ++i) all[i].gems = 0;
        }
        // The server lists only players who have won coins. If the player is missing from this week's list,
        // the app adds them at the end.
        auto uid = hub().getCurrentUserId();
        if (!isLastWeek && !all.empty() && !std::ranges::count(all, uid, &Ranked::uid))
            all.push_back({.uid = uid});
        list.set(std::move(all), isLastWeek);
        if (auto [why, action] = reasonOf(reply); list.empty()) say(why, action);
    };
    cancel("giveUp");
    // Shows an error if no answer arrives in time. A later answer still fills the list.
    later("giveUp", 10, [this] {
        loading.hide();
        if (list.empty()) say("could_not_fetch", Retry);
    });
    leagues().GetLeagueLeaderboard(isLastWeek, {this, take});
}

/// Shows why there is no ranking, and a button with the label `action`. Both are translation keys. An empty
/// key hides the text or the button.
void LeagueLeaderBoard::say(const std::string& term, const std::string& action) {
    ErrorMsgs.show(!term.empty());
    if (!term.empty()) ErrorMsgs.term(term);
    ErrorBtn.show(!action.empty());
    if (!action.empty()) ErrorMsgsText.term(action);
}

void LeagueLeaderBoard::frame() {
    if (second.hasMoved()) showTime();
}

void LeagueLeaderBoard::showTime() {
    EndTimeText.show(card.until > 0 && !isLastWeek);
    EndTimeText = timeLeftText(card.until - serverNow(), TimeForms::League);
}
