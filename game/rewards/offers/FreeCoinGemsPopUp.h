#pragma once

#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

struct Coins;

/// Coins and gems for a few videos a day, each with an amount of its own.
class FreeCoinGemsPopUp : public PopupAnimation {
public:
    FreeCoinGemsPopUp();

    /// A video of today's is left.
    static bool isOnOffer();

    /// The videos that pay one currency. It leaves after the last one.
    class Series : public Group {
    public:
        Series(FreeCoinGemsPopUp& popup, const char* name, bool inGems);

        /// What is left to earn, with how many videos, and what the next one brings.
        Text amount{*this, "amount"}, videos{*this, "videos"}, next{*this, "next"};
        Button watchBtn{*this, "watchBtn"};
        Loading adLoading{*this, "adLoading"};
        /// Grows with each video, whose pay flies to the player's other coins or gems.
        Prop<int> paid{*this, "paid"};

        /// Null while the server hasn't told.
        static const struct Coins* offered(bool inGems);
        static int videosLeft(bool inGems);

    private:
        void watch();
        static void claim(bool inGems, Ref<Series> series);
        void UpdateCoinsAndGems();

        const bool inGems;
    };

    Text title{*this, "title", "Free_rewards"};
    Series coins{*this, "coins", false}, gems{*this, "gems", true};
    Button closeBtn{*this, "closeBtn"};
};
