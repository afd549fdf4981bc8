#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "rewards/timeline/RewardConfig.h"
#include "shell/waiting/Loading.h"

/// The timeline: eight steps a day, each for one video, strictly one after the other.
class RewardController : public Group {
public:
    explicit RewardController(Node& page);

    /// In the order in which they are taken.
    struct Step : Row {
        enum State : int { Achieved, Claimable, NotYet };

        explicit Step(const RewardPojo& step);

        Prop<State> state{*this, "state", NotYet};
        Picture icon{*this, "icon"};
        Text amount{*this, "amount"};
        Prop<bool> isGems{*this, "isGems"};
        Button button{*this, "button"};
        Loading loading{*this, "loading"};
        /// Grows each time that it has been credited.
        Prop<int> earned{*this, "earned"};
    };
    List<Step> steps{*this, "steps"};
    /// Steps that are taken today.
    Prop<int> watched{*this, "watched"};
    /// What the next one asks for; where it can't be taken now, why.
    Text action{*this, "action", "Watch_A_Video"}, obstacle{*this, "obstacle"};

    Text title{*this, "title", "Watch_n_Earn"};
    /// How many videos are left, or how long until there are new ones.
    Text left{*this, "left"};
    Button RewardNotifyButton{*this, "RewardNotifyButton"};

    void UpdateViews();
    /// Videos that can still be watched today.
    int videosLeft() const;
    /// Once all are watched: the milliseconds until there are new ones. Else 0.
    int64_t untilNewOnes() const;
    /// Brings the next step into sight: the picture does, each time that `calls` grows.
    void showNext();
    Prop<int> calls{*this, "calls"};

private:
    void OnRewardClick(int place);
    void watch(Step& step);
    /// A video has been watched, and its board may have gone.
    static void claim(Ref<RewardController> board);
    void celebrate(Step& step);
};
