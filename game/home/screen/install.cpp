#include "backend/hub/MatchRecord.h"
#include "home/screen/MainMenuUI.h"
#include "home/screen/StartSteps.h"
#include "shell/SceneManager.h"
#include "shell/queue/GameOverPopupData.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

struct QueuedResults : Object, AwayResults {
    QueuedResults() { provide<AwayResults>(*this); }
    void queue(const std::string& title, const std::string& message, const std::string& button,
               const std::string& prize) override {
        constexpr bool ShowIfQueueEmpty = true;
        homePopupQueue().AddPopupinQueue(GameOverPopupData(title, message, button, {}, prize),
                                         ShowIfQueueEmpty);
    }
};

} // namespace

void installHome(App& app) {
    app.make<QueuedResults>();
    app.scenes().add(SceneManager::maineMenuSceneName2, [](Object& scene) { scene.make<MainMenuUI>(); });
    addStartSteps();
}
