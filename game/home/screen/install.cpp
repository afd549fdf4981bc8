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
        auto show = [=, this](Object& scene) {
            auto isRead = std::make_shared<bool>(false);
            Reply<int> onAnswer(this, [isRead](int) { *isRead = true; });
            auto* popup = GameOverPopupData(title, message, button, onAnswer, prize).show(scene);
            // The popup closes together with the home screen, for example when a friend's room opens. Then it
            // opens again at the next visit.
            popup->onClosed = {this, [=, this] {
                                   if (!*isRead) queue(title, message, button, prize);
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
    app.scenes().add(SceneManager::maineMenuSceneName2, [](Object& scene) { scene.make<MainMenuUI>(); });
    addStartSteps();
}
