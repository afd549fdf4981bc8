/*
 * Turns a list of decisions into effects on the match, in list order. `carryOut` visits each
 * decision with a short-lived handler that only refers to the match and its board, so lasting
 * state lives there. Some effects happen at once, while others are handed over as callbacks and
 * run later. HUDs, sounds and the link are looked up at each use and may be absent.
 */
#include "match/GameAudioHolder.h"
#include "match/GameManager.h"
#include "match/MatchReports.h"
#include "match/striker/StrikerDragger.h"
#include "shared/session/ChosenMatch.h"

/// Applies the decisions of the rules to the board, the strikers and the HUD. Each kind of decision has its
/// own overload.
struct GameManager::DecisionHandler {
    GameManager& match;
    // Initialised from `match`, so it must stay declared after it.
    Board& board = match.board;

    // Does nothing if no `Role` exists, so a decision meant for one kind of HUD is harmless in a
    // match without it.
    template <class Role, class F> void notify(F&& action) const {
        if (auto* role = find<Role>()) action(*role);
    }

    // --- Tokens

    void operator()(const Decide::ReturnToken& it) const { board.coins[it.token].resetCoinToPos(); }
    void operator()(const Decide::AddTokens& it) const {
        notify<MatchHud>([&](auto& hud) { hud.addTokens(it.seat, it.kind, it.count); });
    }
    void operator()(const Decide::MarkQueen& it) const {
        notify<MatchHud>([&](auto& hud) { hud.setQueen(it.seat); });
    }
    void operator()(const Decide::FlyToken& it) const {
        constexpr double FirstDelay = 0.001, Interval = 0.05;
        auto* onlineMatch = chosenMatch().IsOnlineMode() ? &match.rules->match : nullptr;
        // True if the first panel shows the side of seat 0. Online, the first panel always shows the local
        // player's side, and seat 0 plays black.
        bool isSeat0First = !onlineMatch || onlineMatch->isBlackSeat(onlineMatch->localSeat);
        // Offline, seat 0 gets panel 1 and seat 1 gets panel 2. Online with a local player who
        // isn't black, `isSeat0First` is false, so seat 0 gets panel 2 and seat 1 gets panel 1.
        bool isForSeat0 = it.panelSeat == 0;
        constexpr int FirstPanel = 1, SecondPanel = 2;
        int panel = isForSeat0 == isSeat0First ? FirstPanel : SecondPanel;
        // Staggers the tokens: order 0 has a delay of 0.001, order 3 one of 0.151.
        board.flyToken(it.kind, it.pocket, panel, FirstDelay + Interval * it.order);
    }

    // --- Messages

    void operator()(const Decide::ShowCallout& it) const {
        board.callouts.show(it.callout, it.seat, it.count);
    }
    void operator()(const Decide::ShowColour& it) const {
        // Captures a copy of `it` and the board itself, not `this`, because the handler is gone
        // when the timer fires.
        match.later("showPotColorToast", match.colourHintDelay,
                    [&board = board, it] { board.tokenColorToast.ShowToast(it.seat); });
    }
    void operator()(const Decide::HideColour&) const { board.tokenColorToast.HideToast_OnTurn(); }
    void operator()(const Decide::RemindOfCover& it) const {
        board.tokenColorToast.HideToast();
        board.tokenColorToast.ShowToast(it.seat, true);
    }

    // --- Turns. Online, the server's record starts each turn.

    void operator()(const Decide::SameShooter& it) const {
        if (!chosenMatch().IsOnlineMode()) match.onNextShooter(it.seat);
    }
    void operator()(const Decide::NextShooter& it) const {
        if (!chosenMatch().IsOnlineMode()) match.onNextShooter(it.seat);
        // Outside the check above, so the sound also plays online.
        if (it.announce) notify<GameAudioHolder>([](auto& sounds) { sounds.playerTurnChangeSound(); });
    }
    void operator()(const Decide::EndMatch&) const {
        // Online, the server decides when the match is over.
        if (!chosenMatch().IsOnlineMode()) match.endMatch();
    }

    // --- Statistics and experience

    void operator()(const Decide::CountDailyToken&) const {
        notify<MatchLink>([](auto& link) { link.addTokenPotted(1); });
    }
    void operator()(const Decide::FireXpEvent& it) const {
        notify<MatchLink>([&](auto& link) { link.fireXpEvent(std::string(1, it.event), it.seat); });
        // The sound doesn't depend on the link, so it plays even if no `MatchLink` exists.
        bool isQueenCovered = it.event == 'c';
        if (isQueenCovered) notify<GameAudioHolder>([](auto& sounds) { sounds.PlayQueenRevieved(); });
    }
    void operator()(const Decide::CountSoloPots& it) const { match.reports.countSoloPots(it.count); }

    // --- Levels

    void operator()(const Decide::EndLevel& it) const { match.endLevel(it.isWon); }
    void operator()(const Decide::ShowLevelCounts& it) const {
        double delay = it.isDelayed ? 1 : 0;
        // The counts are read when the timer fires, not now, so the HUD shows the values of that
        // moment.
        match.later("GiveDelayToChangeText", delay, [&match = match] {
            if (auto* hud = find<LevelHud>())
                hud->showCounts(match.levelRules->total_Shots_left, match.levelRules->totalCoins_left);
        });
    }
    void operator()(const Decide::BreakStriker&) const {
        notify<LevelHud>([](auto& hud) { hud.breakStriker(); });
    }
    void operator()(const Decide::FillProgress& it) const {
        notify<LevelHud>([&](auto& hud) { hud.UpdateProgress(it.value); });
    }
    void operator()(const Decide::UpdateBoosters&) const {
        notify<LevelHud>([](auto& hud) { hud.ApplyExtraLife_On_TurnChange(); });
    }
    void operator()(const Decide::CountLevelPots& it) const {
        match.reports.countLevelPots(it.tokens, it.combos);
    }

    // --- The tutorial

    void operator()(const Decide::TryAgain&) const {
        // The callback looks up the HUD when it runs, because the HUD may have gone by then.
        match.dragger(0)->Show_LiveStriker_Anim(0, [] {
            if (auto* hud = find<TutorialHud>()) hud->setViewForStep2();
        });
    }
    void operator()(const Decide::FinishTutorial&) const {
        // Sets the flag directly instead of calling `endMatch()`, so nothing else that
        // `endMatch()` does happens here.
        match.isGameOver = true;
        board.callouts.show(Callout::BullsEye, 0);
        notify<TutorialHud>([](auto& hud) { hud.finish(); });
    }
};

// Decisions after one that ends the match or level are still carried out. A new kind of decision
// needs its own overload above, or `std::visit` doesn't compile.
void GameManager::carryOut(const Decisions& decisions) {
    for (auto& decision : decisions) std::visit(DecisionHandler{*this}, decision);
}
