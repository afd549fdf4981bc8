#include "rooms/friends/SelectBid.h"

#include "records/MultiplayerStats_Node.h"
#include "records/Room.h"
#include "rooms/friends/UseOldRoom.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"

namespace {

/// Seconds to read the message that the friend has too few coins.
constexpr double WarningSeconds = 2;

} // namespace

SelectBid::SelectBid(const ChallengedFriend& buddy, ChosenMatch match)
    : PopupAnimation("SelectBid"), match(std::move(match)), buddy(buddy) {
    title.term("Challenge_X", {{"X_Name", buddy.name}});
    playBtn.interactable = bets.selectedBet() != nullptr;
    playBtn.onClick = [this] { PlayBtn_OnClick(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void SelectBid::PlayBtn_OnClick() {
    auto& bet = *bets.selectedBet();
    auto newMatch = bets.withNewRoom(match);
    // If the player has created a room before, they choose between that room and a new one.
    if (Prefs::OldRoom != "" && match.PrivateRoomType == Room::Duel) {
        parent()->make<UseOldRoom>(buddy, newMatch);
        return;
    }
    bool canPay = onlineStats().totalCoins >= bet.fee;
    bool canBuddyPay = !buddy.coins || *buddy.coins >= bet.fee;
    // If the player can't pay, `sendChallenge` offers them coins.
    if (!canPay || canBuddyPay) return sendChallenge(buddy, newMatch);
    // The friend seems to have too few coins. The challenge is still sent, after the player has read that.
    showToast("X_doesn t_have_enough_coins_SelectBid", {{"X_Name", buddy.name}});
    playBtn.interactable = false;
    app().resumeTime(this); // else a match below this popup would pause the delay, too
    later("check_Opponent_BetAmount", WarningSeconds, [this, newMatch] {
        playBtn.interactable = true;
        sendChallenge(buddy, newMatch);
    });
}
