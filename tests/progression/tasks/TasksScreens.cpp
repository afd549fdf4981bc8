#include "app/ScreenRows.h"
#include "platform/PreferenceStore.h"
#include "progression/notices/InGameNotifier.h"
#include "progression/tasks/TaskManager.h"
#include "progression/tasks/TaskSceneUI.h"
#include "progression/tasks/TaskText.h"

namespace {

using Task = TaskEntity;

/// Returns the tasks of the current day, with long texts.
TasksPojo exampleTasks() {
    TasksPojo tasks{.lastSecond = 5 * 86'400 - 1};
    tasks.day.lastSecond = 7'500;
    tasks.day.setTasks(
        {{.kind = Task::Matches,
          .goal = 3,
          .points = 30,
          .progress = 1,
          .details = {{.subtype = Task::Complete, .betId = 6}}},
         {.kind = Task::Coins, .goal = 180'000, .points = 25, .progress = 135'000},
         {.kind = Task::Tokens, .goal = 15, .points = 20, .progress = 15, .isCompleted = 1},
         {.kind = Task::Talk,
          .goal = 2,
          .points = 15,
          .progress = 2,
          .isCompleted = 1,
          .isCollected = 1,
          .details = {{.subtype = Task::Emoji}}},
         {.kind = Task::Collect, .goal = 1, .points = 10, .details = {{.subtype = Task::LuckySpin}}}});
    tasks.rewards.points = 430;
    tasks.rewards.chests = {
        {{.neededPoints = 200, .amount = 5000, .type = "c", .isUnlocked = 1, .isCollected = 1},
         {.neededPoints = 400, .amount = 20, .type = "g", .isUnlocked = 1},
         {.neededPoints = 600, .amount = 20000, .type = "c"}}};
    return tasks;
}

TaskSceneUI& openTasks() {
    taskManager().UpdateData(exampleTasks());
    return app().make<TaskSceneUI>();
}

/// Opens the chest with this index. `currency` is "c" for coins, or "g" for gems.
void openChest(int chest, const char* currency, const char* amount) {
    auto& screen = openTasks();
    screen.feast.show();
    screen.page.interactable = false;
    screen.feast.chest = chest;
    screen.feast.currency = currency;
    screen.feast.amount = amount;
    screen.feast.stage = TaskSceneUI::Feast::Stage::Reward;
}

/// Opens a banner that stays.
void openBanner(const NoticeBanner::Notice& notice) {
    auto& banner = app().make<NoticeBanner>(notice);
    for (auto* step : {"Leave", "Hide"}) banner.cancel(step);
}

const ScreenRows taskScreens{
    {"TaskSceneUI", [] { openTasks(); }},
    {"TaskSceneUI/Chest", [] { openChest(2, "c", "20,000"); }},
    {"TaskSceneUI/Gems", [] { openChest(1, "g", "20"); }},
    {"TaskSceneUI/Waiting",
     [] {
         auto& screen = app().make<TaskSceneUI>();
         app().tick(0.1, 0);
         screen.cancel("GiveUp");
     }},
    {"NoticeBanner",
     [] {
         TaskEntity task{.kind = Task::Matches,
                         .goal = 3,
                         .details = {{.subtype = Task::Complete, .betId = 6, .playerCount = 4}}};
         openBanner({.image = "gifts/rose.png", .text = textOf(task).fullText(), .points = 25});
     }},
    {"NoticeBanner/Arrived",
     [] { openBanner({.text = arrivedText({.coins = 20'000, .gems = 160, .bumperSpins = 3})}); }},
    {"NoticeBanner/Level", [] { openBanner({.text = "LEVEL UP!", .level = 12}); }},
};

} // namespace
