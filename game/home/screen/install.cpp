#include "backend/hub/MatchRecord.h"
#include "home/screen/MainMenuUI.h"
#include "home/screen/MatchStatus.h"
#include "home/screen/StartSteps.h"
#include "shell/SceneManager.h"
#include "shell/queue/GameOverPopupData.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

struct QueuedResults : Object, AwayResults {
    QueuedResults() { provide<AwayResults>(*this); }
    void queue(const std::string& message, const std::string& prize, std::function<void()> onShown) override {
        auto show = [=, this](Object& scene) {
            Reply<int> onRead(this, [](int) {});
            auto* popup = GameOverPopupData("ps_title", message, "ok", onRead, prize).show(scene);
            onShown();
            // The popup closes together with the home screen, for example when a friend's room opens. Then it
            // opens again at the next visit.
            popup->onClosed = {this, [=, this] {
                                   if (onRead.isWanted()) queue(message, prize, /*onShown=*/[] {});
                               }};
            return popup;
        };
        constexpr bool ShowIfQueueEmpty = true;
        homePopupQueue().AddPopupinQueue({HomePopupType::GameOver, show}, ShowIfQueueEmpty);
    }
};

} // namespace

void installHome(App& app) {
    app.make<QueuedResults>();
    app.make<MatchStatus>();
    app.scenes().add(SceneManager::maineMenuSceneName2, [](Object& scene) { scene.make<MainMenuUI>(); });
    addStartSteps();
}
