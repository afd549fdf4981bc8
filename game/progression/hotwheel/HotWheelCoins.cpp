#include "progression/hotwheel/HotWheelCoins.h"

#include "platform/App.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Clips.h"

namespace {

/// Goes on where it was when the player comes back to the same lobby.
struct Crowd {
    std::string LastLobbyId;
    int groups = 0;
};
Crowd& crowd() { return app().the<Crowd>(); }

} // namespace

HotWheelCoins::HotWheelCoins(Node& parent, const char* name) : Group(parent, name) {
    replayBtn.show(Prefs::DevModeOn);
    replayBtn.onClick = [this] {
        bool areOut = place == Place::Out;
        place = areOut ? Place::Cards : Place(int(place.get()) + 1);
        areOut ? bring(1) : playClip(Clip::CoinCollect);
    };
}

void HotWheelCoins::SchedulePlayerJoinAnim(const std::string& lobby, bool takesBets) {
    constexpr int LateGroups = 6;
    rest();
    if (crowd().LastLobbyId != lobby) crowd() = {lobby};
    place = Place::Cards;
    joins = crowd().groups;
    if (takesBets)
        later("OnPlayerJoin", 0.01, [this] { OnPlayerJoin(); });
    else if (crowd().groups == 0)
        bring(LateGroups);
}

void HotWheelCoins::OnPlayerJoin() {
    bring(1);
    later("OnPlayerJoin", app().random().between(0.8, 2.0), [this] { OnPlayerJoin(); });
}

void HotWheelCoins::bring(int groups) {
    joins = crowd().groups += groups;
    playClip(Clip::CoinCollect);
}
