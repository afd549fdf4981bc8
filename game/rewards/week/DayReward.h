#pragma once

#include "match/striker/StrikerQualities.h"
#include "rewards/week/WelcomeWeek.h"

/// One day of the welcome week, with its asset, as it is seen on the day `today`; -1 is before the first one.
class DayReward : public Row {
public:
    DayReward(int day, int today);

    const int currentDayId;
    int id = -1;
    AssetType assetType = AssetType::STRIKER;

    Text dayHeadingTxt{*this, "dayHeadingTxt"}, rewardNameTxt{*this, "rewardNameTxt"};
    /// Its `AssetSight`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Prop<AssetCategory> category{*this, "category"};
    StrikerQualities qualities{*this};
    /// How it stands. Today's is wrapped until he has opened it.
    Prop<WelcomeWeek::Gift> gift{*this, "gift"};
    Prop<bool> isToday{*this, "isToday"}, isTomorrow{*this, "isTomorrow"}, isWrapped{*this, "isWrapped"};
    /// To where a missed one can be had for videos.
    Button unlockButton{*this, "unlockButton"};

private:
    void CheckCardState();
};
