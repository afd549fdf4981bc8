#pragma once

#include "board/TrickBoard.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "progression/trickshots/TrickShotFlow.h"
#include "records/BumperShop.h"
#include "records/SuperShot.h"
#include "rewards/spins/FreshDay.h"

class Snapshot;

/// The player's trick shots: a free one each day, and those that he has bought.
///
/// The server plays each shot itself, and pays. It hears of one at the release, and until it has answered the
/// shot is on the disk: so nothing is lost with the line or the program, and nothing gained.
class SuperShotMainManager : public Object {
public:
    SuperShotMainManager();

    /// The kind of the one that comes next; `None` before the server has told.
    ShotTypeEnum shottype = ShotTypeEnum::None;
    SuperShotData shot;
    int remainingBumperShots = 0;
    Event<> IsSuperShotDataAvailable;

    /// Asks how he stands; answers whether the server has told.
    void SetupShotConfigData(Reply<bool> told = {});
    /// The same for those that he has bought alone.
    void CheckAvailableBumperShot();
    bool IsSuperShotAvailable() const { return shottype == ShotTypeEnum::SuperShot; }
    /// Until the next free one, in milliseconds.
    int64_t RemainingTime_ForSuperShot() const;

    /// Hands in how a shot was made. `point` is where the token will come to rest here, if it
    /// doesn't fall. `show` hears what becomes of it, more than once where the server can't be reached at
    /// first, and says whether the player sees it there.
    using Show = std::function<bool(const TrickVerdict&)>;
    void SendDataToVerifyDataForShot(const SuperShotData& played, const TrickBoard::Shot& made,
                                     std::optional<Vec2> point, const Show& show);
    /// Of a prize, in whatever scene he is now.
    void tellLate(const TrickVerdict& verdict);

    static BumperShop getBumperShot();

private:
    void started() override;
    void take(const Snapshot& reply);
    void forget();

    int64_t ends = 0;
    FreshDay freshDay{*this, [this] { SetupShotConfigData(); }};
};

/// That of the running game.
inline SuperShotMainManager& trickShots() { return *find<SuperShotMainManager>(); }
