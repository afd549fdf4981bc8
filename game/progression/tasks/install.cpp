#include "backend/hub/StatsSync.h"
#include "progression/tasks/TaskManager.h"
#include "progression/tasks/TaskSceneUI.h"
#include "shared/Ranks.h"
#include "shared/prefs/TaskPrefs.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"
#include "shell/home/HomeScreen.h"

namespace {

constexpr const char* Scene = "DailyTask";

/// The icon on the home screen that opens the daily tasks. It shows the number of unfinished tasks, and
/// shines if a reward can be collected.
struct TasksIcon : Object {
    explicit TasksIcon(HomeScreen& home)
        : home(home), dailyTaskButton(home.addIcon("dailyTaskButton", "icons/tasks.png", "Daily_tasks")) {
        dailyTaskButton.onClick = [this] { OnClick(); };
        taskManager().onChanged.connect(this, [this] { SetTotalRemainTast(); });
        statsSync().set_Coin_Event.connect(this, [this] { SetTotalRemainTast(); });
        SetTotalRemainTast();
    }
    void SetTotalRemainTast() {
        bool isEligible = TaskManager::IsEligible();
        dailyTaskButton.show(Prefs::IsDailyTaskActive);
        dailyTaskButton.note.term("LEVEL_Heading_LevelHolder_Prefab",
                                  {{"Level_Holder_Heading", std::to_string(Prefs::DTLevelLock)}});
        dailyTaskButton.note.show(!isEligible);
        dailyTaskButton.count = isEligible ? taskManager().unfinishedTasks() : 0;
        dailyTaskButton.glint = isEligible && taskManager().rewardsToCollect() > 0;
    }
    void OnClick() {
        if (!home.checkLogin()) return;
        if (!TaskManager::IsEligible())
            return showToast("Locked", {{"X", std::to_string(Prefs::DTLevelLock)}});
        sceneManager().LoadSceneMain(Scene);
    }

    HomeScreen& home;
    HomeEntry& dailyTaskButton;
};

} // namespace

void installTasks(App& app) {
    auto& tasks = app.make<TaskManager>();
    app.scenes().add(Scene, [](Object& scene) { scene.make<TaskSceneUI>(); });
    afterSignIn().add(AfterSignIn::Tasks, [&](auto&) { tasks.changePlayer(); });
    afterSignedInStart().add(AfterSignIn::Tasks, [&](bool) { tasks.changePlayer(); });
    homeBuild().add(HomeBuild::Tasks, [](HomeScreen& home) { home.lifetimeOwner().make<TasksIcon>(home); });
    homeStart().add(HomeStart::Tasks, [&](HomeScreen&) { tasks.AssignTask(); });
}
