#include "shared/session/ChosenMatch.h"

#include "shared/session/SetByName.h"

bool ChosenMatch::set(std::string_view field, std::string_view value) {
    static constexpr std::tuple members{
        std::pair{"GameType", &ChosenMatch::GameType},
        std::pair{"GameMode", &ChosenMatch::GameMode},
        std::pair{"GameVsType", &ChosenMatch::GameVsType},
        std::pair{"TeamUpType", &ChosenMatch::TeamUpType},
        std::pair{"SelectedLevel", &ChosenMatch::SelectedLevel},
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
