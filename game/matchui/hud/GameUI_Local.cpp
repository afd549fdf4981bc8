#include "matchui/hud/GameUI_Local.h"

#include "shared/services/Analytics.h"
#include "shared/services/Campaign.h"
#include "shared/session/ChosenMatch.h"

void GameUI_Local::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Local GamePlay");
    if (auto* campaign = find<Campaign>()) campaign->cancelRatingRequest();
}

void GameUI_Local::gameOver() {
    int winner = gameManager.outcome().winner;
    // There is less confetti after a match between friends, because one of them has lost.
    if (winner == 0) confetti += chosenMatch().IsComputerType() ? 2 : 1;
    bool hasBanner = chosenMatch().IsComputerType(); // otherwise, opponents share this device
    showEnd(winner == 0 ? Won : winner == 1 ? Lost : Draw, hasBanner);
}
