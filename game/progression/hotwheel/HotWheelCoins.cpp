#include "progression/hotwheel/HotWheelCoins.h"

#include "platform/App.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"

namespace {

/// The simulated crowd that bets in a round of the hot wheel. It still exists if the player closes and
/// reopens the screen.
struct Crowd {
    std::string LastLobbyId;
    int CurrentJoiner = 0, groups = 0;
};
Crowd& crowd() { return app().singleton<Crowd>(); }

} // namespace

HotWheelCoins::HotWheelCoins(Node& parent, const char* name) : Group(parent, name) {
    // A button for developers. Each press plays the next step of the coins' animation.
    replayBtn.show(Prefs::DevModeOn);
    replayBtn.onClick = [this] {
        bool isLastPlace = place == Place::Out;
        if (isLastPlace) {
            place = Place::Cards;
            UpdateCurrentJoinedPlayer(/*count=*/0, /*groups=*/1); // adds coins, but the crowd doesn't grow
        } else {
            place = Place(int(place.get()) + 1);
            playClip(Clip::CoinCollect);
        }
    };
}

void HotWheelCoins::SchedulePlayerJoinAnim(const std::string& lobby, bool canBet) {
    constexpr int LateGroups = 6;
    stopJoining();
    // The crowd is simulated, and belongs to one lobby. Each of its groups brings some coins.
    if (crowd().LastLobbyId != lobby) crowd() = {lobby};
    place = Place::Cards;
    showCount();
    if (canBet)
        later("OnPlayerJoin", 0.01, [this] { OnPlayerJoin(); });
    else if (crowd().groups == 0) // the player has missed the time for bets, so all coins appear at once
        UpdateCurrentJoinedPlayer(app().random().range(1000, 10000), LateGroups);
}

void HotWheelCoins::OnPlayerJoin() {
    if (hasInternet()) UpdateCurrentJoinedPlayer(app().random().range(500, 5000), 1);
    later("OnPlayerJoin", app().random().between(0.8, 2.0), [this] { OnPlayerJoin(); });
}

void HotWheelCoins::UpdateCurrentJoinedPlayer(int count, int groups) {
    crowd().CurrentJoiner += count;
    crowd().groups += groups;
    playClip(Clip::CoinCollect);
    showCount();
}

void HotWheelCoins::showCount() {
    TotalJoiner = std::to_string(crowd().CurrentJoiner);
    joins = crowd().groups;
}
