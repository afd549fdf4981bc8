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
struct Played {
    int64_t offered = 0; ///< day of the free shot that was offered last
    int64_t before = 0;  ///< day of the free shot before; the player may still be aiming it at midnight
    int64_t free = 0;    ///< day of the last free shot that was played
    int64_t bumpers = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"offered", &Me::offered}, {"before", &Me::before}, {"free", &Me::free}, {"bumpers", &Me::bumpers}};
};

Path playedBy(const Caller& caller) { return Rewards::bookOf(caller) / "trickShots"; }

/// The player's shot, as the client sends it.
struct Shot {
    std::string key, point;
    ShotTypeEnum type = ShotTypeEnum::None;
    float slider = 0, yaw = 0, thrust = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"key", &Me::key},   {"point", &Me::point},
                                              {"type", &Me::type}, {"slider", &Me::slider},
                                              {"yaw", &Me::yaw},   {"thrust", &Me::thrust}};
};

template <class T> const T& inTurn(const std::vector<T>& all, int64_t number) {
    return all[size_t(number % int64_t(all.size()))];
}

/// Returns a trick shot. For a free shot, `number` is the current day. For a bought shot, it is the number of
/// bought shots that the player has made before.
SuperShotData shotOf(const ServerData& data, ShotTypeEnum type, int64_t number) {
    auto& tricks = *data.trickShots;
    bool isFree = type == ShotTypeEnum::SuperShot;
    auto shot =
        inTurn(tricks.shots,
               isFree ? number : int64_t(tricks.shots.size()) - 1 - number % int64_t(tricks.shots.size()));
    shot.type = type;
    shot.rewards = inTurn(isFree ? tricks.free : tricks.bumper, number);
    // The key contains a hash of the board. So a shot is rejected if an update has changed its board
    // meanwhile.
    shot.key =
        (isFree ? "f" : "b") + std::to_string(number) + "-" + sha256Text(recordText(shot)).substr(0, 8);
    return shot;
}

// These functions return the shot with this key, and mark it as played. They return nothing if the player may
// not play it.

std::optional<SuperShotData> takeFree(const ServerData& data, Played& played, const std::string& key) {
    for (auto day : {played.offered, played.before}) {
        auto shot = shotOf(data, ShotTypeEnum::SuperShot, day);
        if (day <= played.free || shot.key != key) continue;
        played.free = day;
        return shot;
    }
    return {};
}

std::optional<SuperShotData> takeBumper(const ServerData& data, Played& played, const std::string& key) {
    auto shot = shotOf(data, ShotTypeEnum::BumperShot, played.bumpers);
    if (shot.key != key) return {};
    ++played.bumpers;
    return shot;
}

Json refused(const char* why) { return {{"status", Status::Refused}, {"error", why}}; }

/// Returns the position where the token came to rest on the player's device, if it is almost the same as on
/// the server. Otherwise returns the server's position `end`. Processors may round differently, but nobody
/// can see a difference of this size.
Vec2 seen(Vec2 end, const std::string& point) {
    constexpr float Same = 0.01f;
    auto told = readNumbers<float, 2>(point, ',');
    if (!told) return end;
    Vec2 place{(*told)[0], (*told)[1]};
    return distance(end, place) < Same ? place : end;
}

} // namespace

void TrickShots::pay(Change& change, const Caller& caller, const SuperShotCircle& prize) {
    auto purse = Accounts::statsOf(caller) / "m";
    change.add(prize.type == "c"    ? purse / Accounts::Coins
               : prize.type == "g"  ? purse / Accounts::Gems
               : prize.type == "bs" ? Rewards::bumperSpinsOf(caller)
               : prize.type == "ds" ? Rewards::wonSpinsOf(caller, "daily")
               : prize.type == "ls" ? Rewards::wonSpinsOf(caller, "lucky")
                                    : purse / "pa",
               prize.value);
}

Json checkAvailablePaidSuperShot(Change& change, const Caller& caller, const Json&) {
    return {{"status", Status::Done}, {"availableCount", change.read<int64_t>(TrickShots::boughtBy(caller))}};
}

Json getSuperShot(Change& change, const Caller& caller, const Json& arguments) {
    auto& midnight = change.data.trickShots->midnight;
    auto& zone = Rewards::zoneIn(arguments);
    auto today = Days::today(change, midnight, zone);
    auto played = change.read<Played>(playedBy(caller));
    SuperShotOffer free{.status = Status::None, .error = "played today"},
        paid{.status = Status::None, .error = "none owned"};
    if (today > played.free) {
        free = {shotOf(change.data, ShotTypeEnum::SuperShot, today), Status::Done};
        if (played.offered != today) {
            played.before = std::exchange(played.offered, today);
            change.set(playedBy(caller), recordJson(played));
        }
    }
    paid.data = shotOf(change.data, ShotTypeEnum::BumperShot, played.bumpers);
    auto bought = change.read<int64_t>(TrickShots::boughtBy(caller));
    if (bought > 0) paid.status = Status::Done, paid.error.clear();
    return {{"status", Status::Done},
            {"free", recordJson(free)},
            {"paid", recordJson(paid)},
            {"availableCount", bought},
            {"ends", Days::end(change, midnight, zone, played.free)}};
}

Json verifySuperShot(Change& change, const Caller& caller, const Json& arguments) {
    auto asked = readOrRefuse<Shot>(arguments);
    auto played = change.read<Played>(playedBy(caller));
    bool isFree = asked.type == ShotTypeEnum::SuperShot;
    if (!isFree && change.read<int64_t>(TrickShots::boughtBy(caller)) <= 0) return refused("none owned");
    auto shot =
        isFree ? takeFree(change.data, played, asked.key) : takeBumper(change.data, played, asked.key);
    if (!shot) return refused("no such shot");
    TrickBoard::Shot made{asked.slider, asked.yaw, asked.thrust};
    if (!made.isPossible()) return refused("no finger could make that shot");

    if (!isFree) change.add(TrickShots::boughtBy(caller), -1);
    change.set(playedBy(caller), recordJson(played));

    auto layout = *TrickLayout::read(*shot);
    auto end = TrickBoard(layout).play(made);
    int circle = end ? layout.circleAt(seen(*end, asked.point)) : -1;
    if (circle < 0) return {{"status", Status::None}};
    auto& prize = shot->rewards[circle];
    TrickShots::pay(change, caller, prize);
    return {{"status", Status::Done},
            {"reward", prize.value},
            {"type", prize.type},
            {"circle", std::string(1, SuperShotCircles::Letters[circle])}};
}
