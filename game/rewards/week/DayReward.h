#pragma once

#include "match/striker/StrikerQualities.h"
#include "rewards/week/WelcomeWeek.h"

/// A card for one day of a new player's welcome week, with the item that they get on this day.
class DayReward : public Row {
public:
    /// `today` is the current day of the welcome week, counted from 1. It is 0 or -1 before the first day.
    DayReward(int day, int today);

    const int currentDayId;
    int id = -1;
    AssetType assetType = AssetType::STRIKER;

    Text dayHeadingTxt{*this, "dayHeadingTxt"}, rewardNameTxt{*this, "rewardNameTxt"};
    /// The item's picture. Frames and avatars have two parts: the frame `look`, and inside it the image
    /// `portrait`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Prop<AssetCategory> category{*this, "category"};
    StrikerQualities qualities{*this};
    /// State of the gift. `isWrapped` is true for today's gift until the player opens it.
    Prop<WelcomeWeek::Gift> gift{*this, "gift"};
    Prop<bool> isToday{*this, "isToday"}, isTomorrow{*this, "isTomorrow"}, isWrapped{*this, "isWrapped"};
    /// Opens the item store, where the player can get a missed item by watching videos.
    Button unlockButton{*this, "unlockButton"};

private:
    void CheckCardState();
};
