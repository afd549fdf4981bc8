#pragma once

#include "backend/profile/Balance.h"
#include "platform/Screen.h"
#include "progression/tasks/TaskItemUI.h"
#include "shared/time/Countdown.h"

/// The screen of the daily tasks. Finished tasks bring points, and points unlock chests.
///
/// The screen first shows the values that the player saw last, and then animates the changes. If the day ends
/// while the screen is open, it switches to the next day's tasks.
class TaskSceneUI : public Screen {
public:
    TaskSceneUI();

    Text title{*this, "title", "Daily_tasks"};
    /// All controls that are disabled while a chest is being opened.
    Group page{*this, "page"};
    Button backBtn{page, "backBtn"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};

    Prop<int> points{*this, "points"};
    /// How far the points bar is filled: 0.25 at the first chest, 0.625 at the second, 1 at the last.
    Prop<double> filled{*this, "filled"};
    List<RewardItemUI> rewardItems{page, "rewardItems"};
    Text chestsText{*this, "chestsText", "Chests"}, rewardTimer{*this, "rewardTimer"};

    List<TaskItemUI> taskItems{page, "taskItems"};
    Text tasksText{*this, "tasksText", "week_today"}, taskTimer{*this, "taskTimer"};

    /// True until today's tasks are known.
    Prop<bool> isWaiting{*this, "isWaiting", true};

    /// The animation of a chest that is being opened, shown over the screen. A tap skips to the next step.
    struct Feast : Group {
        using Group::Group;
        enum class Stage { None, Drop, Open, Reward };
        Prop<Stage> stage{*this, "stage"};
        /// The chest's index from 0 to 2, and its reward.
        Prop<int> chest{*this, "chest"};
        Text amount{*this, "amount"};
        Prop<std::string> currency{*this, "currency"};
        Button goOn{*this, "goOn"};
        Text goOnText{*this, "goOnText", "chest_tap"};
    } feast{*this, "feast"};

    bool back() override;

private:
    void started() override;
    void frame() override;
    void refresh();
    void showTasks(const TasksPojo& current);
    void showTimers();
    void waitForTasks();
    void OnCollect(TaskItemUI& item);
    void OnClickCollect(RewardItemUI& item);
    void openChest(RewardItemUI& item);
    void enterStage(Feast::Stage stage);
    void skipStage();

    int64_t day = -1; ///< the first second of the day on the screen
    bool isClaiming = false;
    SecondHand secondHand;
};
