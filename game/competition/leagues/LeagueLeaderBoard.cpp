#include "competition/leagues/LeagueLeaderBoard.h"

#include "backend/hub/FirebaseHelper.h"
#include "competition/leagues/LeagueInfoPages.h"
#include "competition/leagues/LeagueManager.h"
#include "competition/leagues/LockedLeagueUI.h"
#include "platform/Numbers.h"
#include "platform/Scenes.h"
#include "shared/GameTerms.h"
#include "shared/services/Analytics.h"
#include "shared/services/Toasts.h"
#include "shell/popups/PopupManager.h"
#include "shell/waiting/Ask.h"
#include "time/Spans.h"

std::vector<Ranked> rankedIn(const LeaderboardResponse& group, int tier) {
    auto gems = LeagueManager::gems();
    auto ranked = int(group.list.size());
    bool pays = ranked >= gems.FewestRanked;
    std::vector<Ranked> all;
    for (auto& one : group.list) {
        int next = gems.tierAfter(tier, one.rank, ranked);
        all.push_back({.uid = one.uid,
                       .name = one.name,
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

LeagueLeaderBoard::LeagueLeaderBoard(Node& screen) : Group(screen, "league") {
    lastWeekBtn.onClick = [this] {
        auto* place = leagues().place();
        if (place && place->lr < 1) return showToast("notPlayedLastWeek");
        isLastWeek = !isLastWeek;
        list.set({}); // it would stand under the other week's name until the answer comes
        follow();
    };
    infoBtn.onClick = [] { ::app().scenes().root()->make<LeagueInfoPages>(); };
    ErrorBtn.onClick = [this] {
        if (card.state == LeagueCard::State::Off)
            ::app().scenes().root()->make<LockedLeagueUI>();
        else if (hasFailed())
            find<PopupManager>()->ShowMailUsPopup();
        else
            open();
    };
    leagues().onChange.connect(this, [this] {
        if (leagues().card() != card || leagues().isJoining() != isJoining) follow();
    });
}

void LeagueLeaderBoard::open() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("League");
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
    if (!place) isLastWeek = false;
    lastWeekText.term(isLastWeek ? "league_this_week" : "league_last_week");
    LastRankText.show(place);
    if (place)
        LastRankText.term("leagueRankFiller", {{"param1", place->lr < 1 ? "-" : std::to_string(place->lr)}});
    showTime();
    if (place) return load(*place);
    ++asked;
    list.set({});
    tier = 0;
    currentLeagueName.term("league");
    loading.show(isJoining);
    say(isJoining               ? ""
        : card.state == Waiting ? "could_not_fetch"
                                : leagueMessage(card.state),
        card.state == Waiting || card.state == Off || hasFailed());
}

/// Nothing that the player does here would bring it.
bool LeagueLeaderBoard::hasFailed() const {
    return card.state == LeagueCard::State::Trouble || card.state == LeagueCard::State::Barred;
}

void LeagueLeaderBoard::load(const JoinResponse& place) {
    auto last = lastGroupOf(place);
    tier = isLastWeek ? last->t : place.t;
    currentLeagueName.term(leagueTerm(tier));
    if (list.empty() || asked == 0) loading.show();
    say("", false);
    auto take = [this, mine = ++asked, which = tier.get()](std::optional<LeaderboardResponse> reply) {
        if (mine != asked) return;
        loading.hide();
        bool isGood = reply && reply->status && reply->code == LeagueCode::SUCCESS;
        logEvent("lbd_open", {{"status", isGood ? "success" : "fail"}});
        auto all = isGood ? rankedIn(*reply, which) : std::vector<Ranked>();
        // He sees himself from the first day on.
        auto uid = hub().getCurrentUserId();
        if (!isLastWeek && !all.empty() && !std::ranges::count(all, uid, &Ranked::uid))
            all.push_back({.uid = uid});
        list.set(std::move(all), isLastWeek);
        if (list.empty()) say(isGood ? "noScoresSubmitted" : "could_not_fetch", !isGood);
    };
    leagues().GetLeagueLeaderboard(isLastWeek,
                                   ask<std::optional<LeaderboardResponse>>(this, {.seconds = 10}, take));
}

/// Why there is no list; nothing where there is one, or may be soon.
void LeagueLeaderBoard::say(const std::string& term, bool canAct) {
    ErrorMsgs.show(!term.empty());
    if (!term.empty()) ErrorMsgs.term(term);
    ErrorBtn.show(canAct);
    ErrorMsgsText.term(card.state == LeagueCard::State::Off ? "league_know_more"
                       : hasFailed()                        ? "mail_us"
                                                            : "Retry_level");
}

void LeagueLeaderBoard::frame() {
    if (second.hasMoved()) showTime();
}

void LeagueLeaderBoard::showTime() {
    EndTimeText.show(card.until > 0 && !isLastWeek);
    EndTimeText = timeLeftText(card.until - serverNow(), TimeForms::League);
}
