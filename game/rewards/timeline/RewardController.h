#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "rewards/timeline/RewardConfig.h"
#include "shell/waiting/Loading.h"

/// The timeline of rewards. It has eight steps a day, which must be taken in order. For each step, the player
/// watches a video.
class RewardController : public Group {
public:
    explicit RewardController(Node& page);

    /// A step of the rewards' timeline: a reward that the player gets for watching a video.
    struct Step : Row {
        enum State : int { Achieved, Claimable, NotYet };

        explicit Step(const RewardPojo& step);

        Prop<State> state{*this, "state", NotYet};
        Picture icon{*this, "icon"};
        Text amount{*this, "amount"};
        Prop<bool> isGems{*this, "isGems"};
        Button button{*this, "button"};
        Loading loading{*this, "loading"};
        /// Increased each time the server has credited this step's reward. QML then plays an animation.
        Prop<int> earned{*this, "earned"};
    };
    List<Step> steps{*this, "steps"};
    /// Number of steps that the player has taken today.
    Prop<int> watched{*this, "watched"};
    /// `action` says how to take the next step. `obstacle` says why that isn't possible now.
    Text action{*this, "action", "Watch_A_Video"}, obstacle{*this, "obstacle"};

    Text title{*this, "title", "Watch_n_Earn"};
    /// Shows how many videos are left today, or the time until new ones are available.
    Text left{*this, "left"};
    Button RewardNotifyButton{*this, "RewardNotifyButton"};

    void UpdateViews();
    /// Number of videos that the player can still watch today.
    int videosLeft() const;
    /// Milliseconds until new videos are available, if all of today's are watched. Otherwise 0.
    int64_t timeToNewVideos() const;
    /// Makes QML scroll to the next step, by increasing `calls`.
    void scrollToNext();
    Prop<int> calls{*this, "calls"};

private:
    void OnRewardClick(int index);
    void watch(Step& step);
    /// Claims the reward for a watched video. `controller` is null if the player has closed the screen in the
    /// meantime.
    static void claim(Ref<RewardController> controller);
    void animateReward(Step& step);
};
