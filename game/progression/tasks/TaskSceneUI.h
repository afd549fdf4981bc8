#pragma once

#include "backend/profile/Balance.h"
#include "platform/Screen.h"
#include "progression/tasks/TaskItemUI.h"
#include "shared/time/Countdown.h"

/// The page of the daily tasks: what is to be done today, and the chests that it opens.
///
/// It opens as the player last saw it and moves on from there. When the day ends under his eyes, the next one
/// takes its place.
class TaskSceneUI : public Screen {
public:
    TaskSceneUI();

    Text title{*this, "title", "Daily_tasks"};
    /// All that can be touched, unless a chest is opened over it.
    Group page{*this, "page"};
    Button backBtn{page, "backBtn"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};

    Prop<int> points{*this, "points"};
    /// How far the points have come: a quarter at the first chest, five eighths at the second, 1 at the last.
    Prop<double> filled{*this, "filled"};
    List<RewardItemUI> rewardItems{page, "rewardItems"};
    Text chestsText{*this, "chestsText", "Chests"}, rewardTimer{*this, "rewardTimer"};

    List<TaskItemUI> taskItems{page, "taskItems"};
    Text tasksText{*this, "tasksText", "week_today"}, taskTimer{*this, "taskTimer"};

    /// Nothing is known yet of the day that it is.
    Prop<bool> isWaiting{*this, "isWaiting", true};

    /// A chest is opened over the page. A tap goes on.
    struct Feast : Group {
        using Group::Group;
        enum class Stage { None, Drop, Open, Reward };
        Prop<Stage> stage{*this, "stage"};
        /// Its place among the three, and what was in it.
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
    void showTasks(const TasksPojo& now);
    void showTimers();
    void waitForTasks();
    void OnCollect(TaskItemUI& item);
    void OnClickCollect(RewardItemUI& item);
    void open(RewardItemUI& item);
    void enter(Feast::Stage stage);
    void goOn();

    int64_t day = -1; ///< the first second of the one that is shown
    bool isClaiming = false;
    SecondHand secondHand;
};
