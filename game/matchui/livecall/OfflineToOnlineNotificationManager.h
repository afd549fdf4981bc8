#pragma once

#include "match/GameManager.h"

/// Settings for inviting offline players to online matches. They are part of the remote configuration.
struct OfflineToOnlinePojo {
    int Msg = 0;                   ///< number of the message
    int MinShot = 3, MaxShot = 10; ///< the card is shown after a random shot from `MinShot` to `MaxShot` - 1
    int ReqCoins = 15000;
    float Time = 20;      ///< seconds for which the card is visible
    int IntervalHrs = 24; ///< minimum hours between two cards

    /// Returns the current settings, or the defaults if they can't be read.
    static OfflineToOnlinePojo GetOfflineNotificationData();

    template <class Me>
    static inline const Field<Me> fields[] = {{"msg", &Me::Msg},         {"minshot", &Me::MinShot},
                                              {"maxshot", &Me::MaxShot}, {"reqcoins", &Me::ReqCoins},
                                              {"time", &Me::Time},       {"intervalhrs", &Me::IntervalHrs}};
};

/// Sometimes invites the player to an online match, after a random shot of an offline match.
///
/// Must be created after `GameUI_Level`, because `started` reads the level's number of shots.
class OfflineToOnlineNotificationManager : public Object {
public:
    explicit OfflineToOnlineNotificationManager(GameManager& match) : match(match) {}

    bool canShowNotification = false;
    /// Number of shots that a player must take before the invitation is shown. The computer's shots don't
    /// count.
    int OnWhichShotToShow = 0;

private:
    void started() override;
    bool CheckCanShowNotification();
    void ShowNotification();

    GameManager& match;
};
