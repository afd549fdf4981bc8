#include "match/board/TokenColorToast.h"

#include "match/board/CoinController.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

void TokenColorToast::ShowToast(int forSeat, bool forQueen) {
    auto& match = chosenMatch();
    // In these matches, the player may pocket tokens of both colours.
    if (match.GameType == GameTypeEnum::CHALLENGE || (match.IsFreeStyle() && !match.IsOnlineMode())) return;
    int readerSeat = match.IsOnlineMode() ? localStorage().online_me_playerIndex : forSeat;
    // The toast already shows this.
    if (isShowing && !isFading && seat == readerSeat && isForQueen == forQueen) return;
    stop("toast");
    run("toast", showWhenFree(readerSeat, forQueen)); // waits until an earlier toast has disappeared
}

Routine TokenColorToast::showWhenFree(int readerSeat, bool forQueen) {
    while (isShowing) co_await nextFrame();
    seat = readerSeat;
    isForQueen = forQueen;
    updateText();
    isShowing = true;
}

void TokenColorToast::updateText() {
    auto& match = chosenMatch();
    puck = ""; // the token that is drawn beside the text
    if (isForQueen) {
        text.term("Queen_Need_a_Puck");
    } else if (match.IsFreeStyle()) {
        text.term("Score_X_points_to_win", {{"param1", std::to_string(FreestyleWinScore)}});
    } else {
        // In team-up matches, the second team plays black. In all others, the first side does.
        bool isFirstSide = seat == 0 || (seat == 2 && match.HasFourSeats());
        bool isSecondTeam = seat % 2 == 1;
        bool isBlack = match.IsTeamUpMode() ? isSecondTeam : isFirstSide;
        puck = isBlack ? "black" : "white";
        text.term("Pot_X_Tokens", {{"Pot_X", app().singleton<Texts>().translate(puck).value_or("")}});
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
