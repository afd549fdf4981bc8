#include "app/ScreenRows.h"
#include "platform/PreferenceStore.h"
#include "progression/notices/InGameNotifier.h"
#include "progression/tasks/TaskManager.h"
#include "progression/tasks/TaskSceneUI.h"
#include "progression/tasks/TaskText.h"

namespace {

using T = TaskEntity;

/// Returns the tasks of the current day, with long texts.
TasksPojo someTasks() {
    TasksPojo tasks{.e = 5 * 86'400 - 1};
    tasks.T.e = 7'500;
    tasks.T.setTasks({{.a = T::Matches, .c = 3, .p = 30, .e = 1, .s = {{.a = T::Complete, .b = 6}}},
                      {.a = T::Coins, .c = 180'000, .p = 25, .e = 135'000},
                      {.a = T::Tokens, .c = 15, .p = 20, .e = 15, .y = 1},
                      {.a = T::Talk, .c = 2, .p = 15, .e = 2, .y = 1, .z = 1, .s = {{.a = T::Emoji}}},
                      {.a = T::Collect, .c = 1, .p = 10, .s = {{.a = T::LuckySpin}}}});
    tasks.R.p = 430;
    tasks.R.chests = {{{.p = 200, .r = 5000, .t = "c", .s = 1, .c = 1},
                       {.p = 400, .r = 20, .t = "g", .s = 1},
                       {.p = 600, .r = 20000, .t = "c"}}};
    return tasks;
}

TaskSceneUI& openTasks() {
    taskManager().UpdateData(someTasks());
    return app().make<TaskSceneUI>();
}

void openFeast(int chest, const char* currency, const char* amount) {
    auto& screen = openTasks();
    screen.feast.show();
    screen.page.interactable = false;
    screen.feast.chest = chest;
    screen.feast.currency = currency;
    screen.feast.amount = amount;
    screen.feast.stage = TaskSceneUI::Feast::Stage::Reward;
}

void notice(const NoticeBanner::Notice& about) {
    auto& banner = app().make<NoticeBanner>(about);
    for (auto* step : {"Leave", "Hide"}) banner.cancel(step);
}

const ScreenRows taskScreens{
    {"TaskSceneUI", [] { openTasks(); }},
    {"TaskSceneUI/Chest", [] { openFeast(2, "c", "20,000"); }},
    {"TaskSceneUI/Gems", [] { openFeast(1, "g", "20"); }},
    {"TaskSceneUI/Waiting",
     [] {
         auto& screen = app().make<TaskSceneUI>();
         app().tick(0.1, 0);
         screen.cancel("GiveUp");
     }},
    {"NoticeBanner",
     [] {
         TaskEntity task{.a = T::Matches, .c = 3, .s = {{.a = T::Complete, .b = 6, .p = 4}}};
         notice({.sign = "gifts/rose.png", .text = textOf(task).whole(), .points = 25});
     }},
    {"NoticeBanner/Arrived",
     [] { notice({.text = arrivedText({.coins = 20'000, .gems = 160, .bumperSpins = 3})}); }},
    {"NoticeBanner/Level", [] { notice({.text = "LEVEL UP!", .level = 12}); }},
};

} // namespace
