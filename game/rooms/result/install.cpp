#include "online/roles.h"
#include "rooms/result/GameOverMultiplayer.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

namespace {

class Results : public Object, public OnlineResults {
public:
    Results() { provide<OnlineResults>(*this); }

    Screen& gameOver(Object& scene, GameManager& match, int winnerSeat, const WinnerNode& winner,
                     int privateType) override {
        // The result of this match is already open.
        if (openScreen) return *openScreen;
        auto& online = localStorage();
        auto outcome =
            onlineOutcome(winner, online.node_U.value_or(Users_Node()), online.online_me_playerIndex,
                          winnerSeat, chosenMatch().HasFourSeats(), privateType);
        auto& screen = scene.make<GameOverMultiplayer>(match, std::move(outcome));
        openScreen = &screen;
        return screen;
    }

private:
    Ref<Screen> openScreen;
};

} // namespace

void installOnlineResult(App& app) { app.make<Results>(); }
