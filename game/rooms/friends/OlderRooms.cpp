#include "rooms/friends/OlderRooms.h"

#include <algorithm>

PlayWithFriendMultiplayer::PlayWithFriendMultiplayer() : PopupAnimation("PlayWithFriendMultiplayer") {
    closeBtn.onClick = [this] { ClosePopup(); };
}

CreateJoinRoom::CreateJoinRoom() : PopupAnimation("CreateJoinRoom") {
    // This popup was never finished, so its list has only placeholder texts.
    constexpr int noOfEntries = 10;
    for (int i = 0; i < noOfEntries; ++i)
        container.add().text = std::to_string(i) + " jddfdfdfjh df djf dkjf djf dhfdsf";
    for (auto [button, step] : {std::pair{&PreviousBet, -1}, {&NextBet, 1}})
        button->onClick = [this, step] {
            currentPosition = std::clamp(currentPosition + step, 0, noOfEntries - 1);
        };
    closeBtn.onClick = [this] { ClosePopup(); };
}
