#include "server/rewards/TrickShots.h"

#include "board/TrickBoard.h"
#include "platform/Crypto.h"
#include "platform/Numbers.h"
#include "server/account/Accounts.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/TrickShotsData.h"
#include "server/rewards/Rewards.h"

namespace {

using Status = SuperShotStatus;

/// The player's progress in trick shots. Days are stored as numbers, as in `Days`.
struct Progress {
    int64_t offeredDay = 0; ///< day of the free shot that was offered last
    /// Day of the free shot before. The player may still be aiming it at midnight.
    int64_t previousOfferedDay = 0;
    int64_t playedDay = 0;     ///< day of the last free shot that was played
    int64_t playedBumpers = 0; ///< number of bought shots that were played

    template <class Me>
    static inline const Field<Me> fields[] = {{"offered", &Me::offeredDay},
                                              {"before", &Me::previousOfferedDay},
                                              {"free", &Me::playedDay},
                                              {"bumpers", &Me::playedBumpers}};
};

Path progressOf(const Caller& caller) { return Rewards::pathOf(caller) / "trickShots"; }

/// The player's shot, as the client sends it. `restPoint` is where the token came to rest on the player's
/// device. `slider` is the position of the striker on its base line, `yaw` its direction in degrees, and
/// `thrust` the strength of the shot.
struct Shot {
    std::string key, restPoint;
    ShotTypeEnum type = ShotTypeEnum::None;
    float slider = 0, yaw = 0, thrust = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"key", &Me::key},   {"point", &Me::restPoint},
                                              {"type", &Me::type}, {"slider", &Me::slider},
                                              {"yaw", &Me::yaw},   {"thrust", &Me::thrust}};
};

/// Returns the element with this number. After the last element, the list starts again.
template <class T> const T& cyclicAt(const std::vector<T>& all, int64_t number) {
    return all[size_t(number % int64_t(all.size()))];
}

/// Returns a trick shot. For a free shot, `number` is the current day. For a bought shot, it is the number of
/// bought shots that the player has made before.
SuperShotData shotOf(const ServerData& data, ShotTypeEnum type, int64_t number) {
    auto& tricks = *data.trickShots;
    bool isFree = type == ShotTypeEnum::SuperShot;
    // Bought shots use the list in reverse order, so that they rarely equal the free shot of the day.
    int64_t shotCount = std::ssize(tricks.shots), reversed = shotCount - 1 - number % shotCount;
    auto shot = cyclicAt(tricks.shots, isFree ? number : reversed);
    shot.type = type;
    // `rewards` has one prize for each circle on the board.
    shot.rewards = cyclicAt(isFree ? tricks.free : tricks.bumper, number);
    // The key contains a hash of the board. So a shot is rejected if an update has changed its board
    // meanwhile.
    auto hash = sha256Text(recordText(shot)).substr(0, 8);
    shot.key = (isFree ? "f" : "b") + std::to_string(number) + "-" + hash;
    return shot;
}

/// Returns the free shot with this key, and marks it as played. Returns nothing if the player may not play
/// it.
std::optional<SuperShotData> takeFreeShot(const ServerData& data, Progress& progress,
                                          const std::string& key) {
    // The player may have started to aim before midnight, so the shot offered before is accepted, too.
    for (auto day : {progress.offeredDay, progress.previousOfferedDay}) {
        auto shot = shotOf(data, ShotTypeEnum::SuperShot, day);
        bool wasPlayed = day <= progress.playedDay;
        if (wasPlayed || shot.key != key) continue;
        progress.playedDay = day;
        return shot;
    }
    return {};
}

/// Returns the bought shot with this key, and marks it as played. Returns nothing if the player may not play
/// it.
std::optional<SuperShotData> takeBumperShot(const ServerData& data, Progress& progress,
                                            const std::string& key) {
    auto shot = shotOf(data, ShotTypeEnum::BumperShot, progress.playedBumpers);
    if (shot.key != key) return {};
    ++progress.playedBumpers;
    return shot;
}

Json refused(const char* why) { return {{"status", Status::Refused}, {"error", why}}; }

/// Returns the position where the token came to rest on the player's device, if it is almost the same as on
/// the server. Otherwise returns the server's position. Processors may round differently, but nobody can see
/// a difference of this size.
Vec2 shownPosition(Vec2 serverPosition, const std::string& sentPoint) {
    constexpr float Tolerance = 0.01f;
    auto coordinates = readNumbers<float, 2>(sentPoint, ',');
    if (!coordinates) return serverPosition;
    Vec2 position{(*coordinates)[0], (*coordinates)[1]};
    return distance(serverPosition, position) < Tolerance ? position : serverPosition;
}

/// Returns the path of the balance to which a prize of this type is added.
Path balanceOf(const Caller& caller, const std::string& prizeType) {
    auto balances = Rewards::balancesOf(caller);
    if (prizeType == "c") return balances / Accounts::Coins;
    if (prizeType == "g") return balances / Accounts::Gems;
    if (prizeType == "bs") return Rewards::bumperSpinsOf(caller);
    if (prizeType == "ds") return Rewards::wonSpinsOf(caller, "daily");
    if (prizeType == "ls") return Rewards::wonSpinsOf(caller, "lucky");
    return balances / Rewards::PowerAims; // "p", the only other type
}

} // namespace

void TrickShots::pay(Change& change, const Caller& caller, const SuperShotCircle& prize) {
    change.add(balanceOf(caller, prize.type), prize.value);
}

Json checkAvailablePaidSuperShot(Change& change, const Caller& caller, const Json&) {
    return {{"status", Status::Done}, {"availableCount", change.read<int64_t>(TrickShots::boughtBy(caller))}};
}

/// Returns today's free trick shot and the next bought one, each with the reason if the player can't play it.
Json getSuperShot(Change& change, const Caller& caller, const Json& arguments) {
    auto& midnight = change.data.trickShots->midnight;
    auto& zone = Rewards::zoneIn(arguments);
    auto today = Days::today(change, midnight, zone);
    auto progress = change.read<Progress>(progressOf(caller));
    SuperShotOffer free{.status = Status::None, .error = "played today"},
        paid{.status = Status::None, .error = "none owned"};
    if (today > progress.playedDay) {
        free = {shotOf(change.data, ShotTypeEnum::SuperShot, today), Status::Done};
        // `takeFreeShot` accepts only shots that were offered, so the day is stored.
        if (progress.offeredDay != today) {
            progress.previousOfferedDay = progress.offeredDay;
            progress.offeredDay = today;
            change.set(progressOf(caller), recordJson(progress));
        }
    }
    paid.data = shotOf(change.data, ShotTypeEnum::BumperShot, progress.playedBumpers);
    auto bought = change.read<int64_t>(TrickShots::boughtBy(caller));
    if (bought > 0) {
        paid.status = Status::Done;
        paid.error.clear();
    }
    // If the player has travelled west, `playedDay` can be tomorrow's date. Then "ends" is the end of that
    // day.
    return {{"status", Status::Done},
            {"free", recordJson(free)},
            {"paid", recordJson(paid)},
            {"availableCount", bought},
            {"ends", Days::endOfDay(change, midnight, zone, progress.playedDay)}};
}

/// Simulates the player's trick shot and pays the prize.
Json verifySuperShot(Change& change, const Caller& caller, const Json& arguments) {
    auto sentShot = readOrRefuse<Shot>(arguments);
    auto progress = change.read<Progress>(progressOf(caller));
    bool isFree = sentShot.type == ShotTypeEnum::SuperShot;
    if (!isFree && change.read<int64_t>(TrickShots::boughtBy(caller)) <= 0) return refused("none owned");
    auto shot = isFree ? takeFreeShot(change.data, progress, sentShot.key)
                       : takeBumperShot(change.data, progress, sentShot.key);
    if (!shot) return refused("no such shot");
    TrickBoard::Shot strike{sentShot.slider, sentShot.yaw, sentShot.thrust};
    if (!strike.isPossible()) return refused("no finger could make that shot");

    if (!isFree) change.add(TrickShots::boughtBy(caller), -1);
    change.set(progressOf(caller), recordJson(progress));
    Accounts::countChange(change, caller); // notifies the player's devices

    auto layout = *TrickLayout::read(*shot);
    auto restPoint = TrickBoard(layout).play(strike); // empty if the token has fallen into a pocket
    // The player gets the prize of the circle in which their device shows the token.
    int circle = restPoint ? layout.circleAt(shownPosition(*restPoint, sentShot.restPoint)) : -1;
    if (circle < 0) return {{"status", Status::None}}; // no prize: the token is in no circle
    auto& prize = shot->rewards[circle];
    TrickShots::pay(change, caller, prize);
    return {{"status", Status::Done},
            {"reward", prize.value},
            {"type", prize.type},
            {"circle", std::string(1, SuperShotCircles::Letters[circle])}};
}
