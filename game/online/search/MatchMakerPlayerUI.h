#pragma once

#include "platform/Controls.h"
#include "records/PlayerStatus.h"

/// A player's card on the versus screen: faces roll by in it until there is one to show.
class MatchMakerPlayerUI : public Group {
public:
    MatchMakerPlayerUI(Node& screen, const char* name);

    enum Reel : int {
        Nobody,
        Rolling,
        Landing, ///< it comes to rest at `avatarImg`
        Known,   ///< the whole card shows
    };
    Prop<Reel> reel{*this, "reel", Nobody};
    /// The seconds that the landing takes.
    Prop<double> landing{*this, "landing", 1};

    void StartFindAnim() { reel = Rolling; }
    /// Without anybody found.
    void StopFindAnim();
    void land(const UserInPs& player, double seconds);
    /// One who needs no finding.
    void SetPlayer(const UserInPs& player);
    /// The player that it has landed on.
    void reveal() { reel = Known; }

    Text nameTxt{*this, "nameTxt"}, Flag{*this, "Flag"}, level{*this, "level"};
    Picture avatarImg{*this, "avatarImg"}, Frame{*this, "Frame", "brass"};
    Text winStreak{*this, "winStreak"}, winRateValue{*this, "winRateValue"};
    /// So many of these two show.
    Prop<int> factsShown{*this, "factsShown", 2};

private:
    void fill(const UserInPs& player);
};
