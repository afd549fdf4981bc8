#pragma once

#include "platform/Controls.h"
#include "records/PlayerStatus.h"

/// The card of a player on the versus screen. During the search, random faces roll by in the card until a
/// player is found.
class MatchMakerPlayerUI : public Group {
public:
    MatchMakerPlayerUI(Node& screen, const char* name);

    enum Reel : int {
        Nobody,
        Rolling,
        Landing, ///< the faces slow down and stop at `avatarImg`
        Known,   ///< the whole card is visible
    };
    Prop<Reel> reel{*this, "reel", Nobody};
    /// Seconds until the rolling faces have stopped.
    Prop<double> landing{*this, "landing", 1};

    void StartFindAnim() { reel = Rolling; }
    /// Stops the rolling faces because no player was found.
    void StopFindAnim();
    void stopRollingAt(const UserInPs& player, double seconds);
    /// Shows a player who is already known, without the rolling faces.
    void SetPlayer(const UserInPs& player);
    /// Shows the whole card of the player who was found.
    void reveal() { reel = Known; }

    Text nameTxt{*this, "nameTxt"}, Flag{*this, "Flag"}, level{*this, "level"};
    Picture avatarImg{*this, "avatarImg"}, Frame{*this, "Frame", "brass"};
    Text winStreak{*this, "winStreak"}, winRateValue{*this, "winRateValue"};
    /// How many of `winStreak` and `winRateValue` are visible, 0 to 2.
    Prop<int> factsShown{*this, "factsShown", 2};

private:
    void fill(const UserInPs& player);
};
