#include "rooms/hours/GoldModePopup.h"

#include "records/MultiplayerStats_Node.h"
#include "rooms/hours/HandleGameModeCard.h"
#include "shared/Formatter.h"
#include "shared/session/PlayerStats.h"

namespace {

/// Seconds after which "Play" can be pressed. It costs a lot, and a tap just after the popup has opened may
/// be meant for the home screen.
constexpr double ReadingTime = 1;

} // namespace

GoldModePopup::GoldModePopup(GoldRoom goldRoom) : PopupAnimation("GoldModePopup"), room(std::move(goldRoom)) {
    auto amount = [](int64_t coins) { return Formatter::AbbreviateNumber(coins); };
    auto owned = onlineStats().totalCoins;
    bool canPay = room.HaveSufficientCoins();
    goldBetText.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", amount(room.bet.fee)}});
    goldWinText = amount(room.bet.prize());
    saved = double(owned) / double(room.bet.fee); // the filled part of a bar
    lockText = amount(owned) + " / " + amount(room.bet.fee);
    lockText.show(!canPay);
    message.term(canPay ? "gold_invitation" : "gold_saving");
    PlayText.term(canPay ? "PLAY" : "ok");
    PlayBtn.onClick = [this, canPay] {
        HideAnim([canPay] {
            constexpr bool AcceptsFee = true;
            auto* card = find<HandleGameModeCard>();
            if (canPay && card) card->GoldModeBtn_OnClick(AcceptsFee);
        });
    };
    // "Play" can be pressed only after a moment, because a quick tap may be meant for the home screen.
    // Without enough coins, the button only closes the popup.
    PlayBtn.interactable = !canPay;
    later("Read", ReadingTime, [this] { PlayBtn.interactable = true; });
    closeBtn.onClick = [this] { ClosePopup(); };
}

void GoldModePopup::frame() {
    PopupAnimation::frame();
    if (!secondHand.updateSecond()) return;
    auto hours = room.hours();
    timerText.term(hours.isOpen ? "gold_ending_in" : "gold_starting_in", {{"X", hours.timeLeft}});
    LiveImage.show(hours.isOpen);
}
