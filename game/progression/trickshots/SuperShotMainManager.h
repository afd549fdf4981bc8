#pragma once

#include "backend/hub/FreshState.h"
#include "board/TrickBoard.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "progression/trickshots/TrickShotFlow.h"
#include "records/BumperShop.h"
#include "records/SuperShot.h"

class Snapshot;

/// Manages the player's trick shots: a free one each day ("super shot"), and those that the player has bought
/// ("bumper shots"). The server simulates each shot itself and pays the prize.
///
/// The game sends a shot when the player releases the striker, and stores it on the disk until the server
/// answers. So players can't lose a shot by a lost connection, nor avoid a miss by closing the game.
class SuperShotMainManager : public Object {
public:
    SuperShotMainManager();

    /// The kind of the next trick shot. `None` while it isn't known whether the player may play one.
    ShotTypeEnum shottype = ShotTypeEnum::None;
    SuperShotData shot;
    /// The shots that the player has. Until the server answers, these are the last ones that the device
    /// knows.
    struct OwnedShots {
        bool hasFree = false; ///< true if the player hasn't used the free shot
        int bought = 0;
        int64_t nextFreeTime = 0; ///< when there is a new free shot; 0 if unknown

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"free", &Me::hasFree}, {"bought", &Me::bought}, {"ends", &Me::nextFreeTime}};
    } owned;
    /// Despite its name, tells listeners that the data above may have changed.
    Event<> IsSuperShotDataAvailable;

    /// Requests the player's trick shots. Returns true through `done` if the server has sent a playable shot.
    void SetupShotConfigData(Reply<bool> done = {});
    /// Requests only the number of bought trick shots.
    void CheckAvailableBumperShot();
    bool IsSuperShotAvailable() const { return shottype == ShotTypeEnum::SuperShot; }
    /// True if the player hasn't used today's free shot, as far as the device knows.
    bool hasFreeShot() const;
    /// Returns the milliseconds until the next free trick shot.
    int64_t RemainingTime_ForSuperShot() const;

    /// Shows the result of a trick shot. Returns false if it can't, for example because the screen is closed.
    using Show = std::function<bool(const TrickVerdict&)>;
    /// Sends a shot to the server, and passes the result to `showResult`. If the server can't be reached,
    /// `showResult` gets `TrickVerdict::Later` first, and the result when the server answers.
    ///
    /// `endPoint` is the golden token's final position in this device's simulation. Empty if the token falls
    /// into a pocket.
    void SendDataToVerifyDataForShot(const SuperShotData& shotData, const TrickBoard::Shot& release,
                                     std::optional<Vec2> endPoint, const Show& showResult);
    /// Shows a toast with a result that the trick shots' screen couldn't show. A miss gets no toast.
    void showLateResult(const TrickVerdict& verdict);

    static BumperShop getBumperShot();

private:
    void started() override;
    void receiveShots(const Snapshot& reply);
    void clearData();

    FreshState freshState{*this, [this] { SetupShotConfigData(); }};
};

inline SuperShotMainManager& trickShots() { return *find<SuperShotMainManager>(); }
