/*
 * Takes a match description from the chosen or received settings to the current match in memory
 * and to the stored preferences. withServerSettings merges a server record into a copy, and
 * setCurrentMatch completes the fee and replaces the match that chosenMatch returns. Both rely on
 * a fee of 0 meaning that it isn't known yet.
 */
#include "shared/session/ChosenMatch.h"

#include "records/PlayerStatus.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/SetByName.h"

ChosenMatch ChosenMatch::withServerSettings(const PlayerStatus& record) const {
    // Starts from a copy, so that fields which aren't assigned below, such as RoomId and Creator,
    // keep their values.
    auto match = *this;
    match.GameType = record.isPrivateMatch == 1 ? GameTypeEnum::PRIVATE : GameTypeEnum(record.gameType);
    match.GameMode = GameModeEnum(record.variant);
    match.GameVsType = record.seatCount == 4 ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1;
    // A bet id of 0 or less keeps the earlier bet. The same bet keeps the fee that the player has
    // seen.
    if (record.betId > 0 && record.betId != match.Selected_BetID) {
        match.Selected_BetID = record.betId;
        match.Fee = 0; // `setCurrentMatch` then looks up the fee of the new bet
    }
    // Depends on the GameType assigned above, so it must stay after that line.
    match.PrivateRoom = match.GameType == GameTypeEnum::PRIVATE;
    match.PrivateRoomType = record.privateRoomType();
    return match;
}

bool ChosenMatch::set(std::string_view field, std::string_view value) {
    // The fields that developer tools can change by name.
    static constexpr std::tuple members{
        std::pair{"GameType", &ChosenMatch::GameType},
        std::pair{"GameMode", &ChosenMatch::GameMode},
        std::pair{"GameVsType", &ChosenMatch::GameVsType},
        std::pair{"TeamUpType", &ChosenMatch::TeamUpType},
        std::pair{"SelectedLevel", &ChosenMatch::SelectedLevel},
        std::pair{"Selected_BetID", &ChosenMatch::Selected_BetID},
        std::pair{"Fee", &ChosenMatch::Fee},
        std::pair{"isMatchStartFromOfflineToOnlineNotify",
                  &ChosenMatch::isMatchStartFromOfflineToOnlineNotify},
        std::pair{"IsKestroMode", &ChosenMatch::IsKestroMode},
        std::pair{"PrivateRoom", &ChosenMatch::PrivateRoom},
        std::pair{"Creator", &ChosenMatch::Creator},
        std::pair{"PrivateRoomType", &ChosenMatch::PrivateRoomType},
        std::pair{"RoomId", &ChosenMatch::RoomId},
    };
    return setByName(*this, field, value, members);
}

void setCurrentMatch(ChosenMatch match) {
    // An offline match leaves the stored bet and gold-room flag of the last online match
    // untouched.
    if (match.IsOnlineMode()) {
        if (!match.Fee) match.Fee = CommonUtill::getCoinFromBetId(match.Selected_BetID).value_or(0);
        Prefs::Selected_BetID = match.Selected_BetID;
        Prefs::IsGold = match.IsGold();
    }
    app().singleton<ChosenMatch>() = std::move(match);
}
