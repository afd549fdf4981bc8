#pragma once

#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

struct Coins;

/// Popup that rewards the player with coins and gems for watching a few videos a day. Each video has its own
/// amount.
class FreeCoinGemsPopUp : public PopupAnimation {
public:
    FreeCoinGemsPopUp();

    /// True if the player can still watch a rewarded video from this popup today.
    static bool isOnOffer();

    /// The videos that reward the player with one currency, coins or gems. Hidden after the last video.
    class Series : public Group {
    public:
        Series(FreeCoinGemsPopUp& popup, const char* name, bool inGems);

        /// Sum that the player can still earn, number of videos left, and reward for the next video.
        Text amount{*this, "amount"}, videos{*this, "videos"}, next{*this, "next"};
        Button watchBtn{*this, "watchBtn"};
        Loading adLoading{*this, "adLoading"};
        /// Increased after each rewarded video. QML then animates the coins or gems.
        Prop<int> paid{*this, "paid"};

        /// Returns the rewards of the videos for one currency. Null until the server has sent them.
        static const struct Coins* videoRewards(bool inGems);
        static int videosLeft(bool inGems);

    private:
        void watch();
        static void claim(bool inGems, Ref<Series> series);
        void offerNextOrClose();
        void UpdateCoinsAndGems();

        const bool inGems;
    };

    Text title{*this, "title", "Free_rewards"};
    static constexpr bool InGems = true;
    Series coins{*this, "coins", !InGems}, gems{*this, "gems", InGems};
    Button closeBtn{*this, "closeBtn"};
};
