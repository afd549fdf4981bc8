/*
 * Fills a row from a city's bet and hands taps to `BetEntry::startMatch`, which checks the fee
 * itself, so the shortfall shown here doesn't block the button.
 */
#include "rooms/bets/BetOffer.h"

#include "records/MultiplayerStats_Node.h"
#include "rooms/bets/BetEntry.h"
#include "shared/Formatter.h"
#include "shared/session/PlayerStats.h"

BetOffer::BetOffer(const BetRooms::City& room) : bet(room.bet) {
    city = room.cityIndex;
    winAmount = Formatter::AbbreviateNumberInit(bet.prize());
    fee.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumberInit(bet.fee)}});
    tokens = std::to_string(bet.tokensPerColour);
    betBtn.onClick = [this] { BetEntry::startMatch(bet); };
    checkBetLock();
}

// Reads the coins only when called, so it must run again after the balance changes.
void BetOffer::checkBetLock() {
    // Shows how many coins the player still needs for the entry fee.
    auto missingCoins = bet.fee - onlineStats().totalCoins;
    // With a fee of 500, 300 coins show 200 missing; 500 coins give 0, which hides the text.
    missing.show(missingCoins > 0);
    if (missingCoins > 0)
        missing.term("Need_X_more_coins", {{"X", Formatter::AbbreviateNumberInit(missingCoins)}});
}
