#include "match/board/TokenColorToast.h"

#include "match/board/CoinController.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

void TokenColorToast::ShowToast(int forSeat, bool forQueen) {
    auto& match = chosenMatch();
    if (match.GameType == GameTypeEnum::CHALLENGE || (match.IsFreeStyle() && !match.IsOnlineMode())) return;
    int reader = match.IsOnlineMode() ? localStorage().online_me_playerIndex : forSeat;
    // The toast already shows this.
    if (isShowing && !isFading && seat == reader && queen == forQueen) return;
    stop("toast");
    run("toast", showWhenFree(reader, forQueen));
}

Routine TokenColorToast::showWhenFree(int reader, bool forQueen) {
    while (isShowing) co_await nextFrame();
    seat = reader;
    queen = forQueen;
    compose();
    isShowing = true;
}

void TokenColorToast::compose() {
    auto& match = chosenMatch();
    puck = "";
    if (queen) {
        text.term("Queen_Need_a_Puck");
    } else if (match.IsFreeStyle()) {
        text.term("Score_X_points_to_win", {{"param1", std::to_string(FreestyleWinScore)}});
    } else {
        bool black = match.IsTeamUpMode() ? seat % 2 == 1 : seat == 0 || (seat == 2 && match.HasFourSeats());
        puck = black ? "black" : "white";
        text.term("Pot_X_Tokens", {{"Pot_X", app().the<Texts>().translate(puck).value_or("")}});
    }
}

void TokenColorToast::HideToast() {
    cancel("fade");
    isShowing = false;
    isFading = false;
}

void TokenColorToast::HideToast_OnTurn() {
    constexpr double FadeSeconds = 0.5;
    if (!isShowing || isFading) return;
    isFading = true;
    later("fade", FadeSeconds, [this] { HideToast(); });
}
