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
    playBtn.interactable = bets.chosen() != nullptr;
    playBtn.onClick = [this] { PlayBtn_OnClick(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void SelectBid::PlayBtn_OnClick() {
    auto& bet = *bets.chosen();
    auto wanted = bets.inNewRoom(match);
    if (Prefs::OldRoom != "" && match.PrivateRoomType == Room::Duel) {
        parent()->make<UseOldRoom>(buddy, wanted);
        return;
    }
    bool isRich = onlineStats().totalCoins >= bet.fee;
    if (!isRich || buddy.coins.value_or(bet.fee) >= bet.fee) return sendChallenge(buddy, wanted);
    showToast("X_doesn t_have_enough_coins_SelectBid", {{"X_Name", buddy.name}});
    playBtn.interactable = false;
    app().release(this); // else a match below this popup would pause the delay, too
    later("check_Opponent_BetAmount", WarningSeconds, [this, wanted] {
        playBtn.interactable = true;
        sendChallenge(buddy, wanted);
    });
}
