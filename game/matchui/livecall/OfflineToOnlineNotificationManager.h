#pragma once

#include "match/GameManager.h"

/// When and how offline players are asked over to live matches. Remote configuration sets it.
struct OfflineToOnlinePojo {
    int Msg = 0;                   ///< which message
    int MinShot = 3, MaxShot = 10; ///< it comes after one of these shots; the last one doesn't count
    int ReqCoins = 15000;
    float Time = 20;      ///< seconds that it stays
    int IntervalHrs = 24; ///< hours from one to the next

    /// The settings in force; the usual ones where none can be read.
    static OfflineToOnlinePojo GetOfflineNotificationData();

    template <class Me>
    static inline const Field<Me> fields[] = {{"msg", &Me::Msg},         {"minshot", &Me::MinShot},
                                              {"maxshot", &Me::MaxShot}, {"reqcoins", &Me::ReqCoins},
                                              {"time", &Me::Time},       {"intervalhrs", &Me::IntervalHrs}};
};

/// Decides once for an offline match whether its player is asked over to a live one, and after which shot.
///
/// Made last in a match's scene, after a level is laid out.
class OfflineToOnlineNotificationManager : public Object {
public:
    explicit OfflineToOnlineNotificationManager(GameManager& match) : match(match) {}

    bool canShowNotification = false;
    /// Counted from 1, for each striker that a finger shoots.
    int OnWhichShotToShow = 0;

private:
    void started() override;
    bool CheckCanShowNotification();
    void ShowNotification();

    GameManager& match;
};
