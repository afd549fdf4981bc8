#pragma once

#include "platform/Record.h"

/// Kinds of trick shots. The app and the server exchange these numbers.
enum class ShotTypeEnum {
    SuperShot,  ///< the free trick shot of the day
    BumperShot, ///< a trick shot that was bought
    None,
};

/// One of the three target circles of a trick shot, or the reward for hitting it. A target has `position` and
/// a `radius`. A reward has a `value` and a `type`: "c" coins, "g" gems, "p" power aims.
struct SuperShotCircle {
    std::string type;
    int value = 0;
    std::vector<double> position;
    double radius = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"type", &Me::type, WhenEmpty::LeftOut},
                                              {"value", &Me::value},
                                              {"points", &Me::position, WhenEmpty::LeftOut},
                                              {"radius", &Me::radius}};
};

/// The large, the middle and the small circle.
struct SuperShotCircles {
    static constexpr int Count = 3;
    static constexpr const char* Letters = "lms";

    SuperShotCircle large, middle, small;

    const SuperShotCircle& operator[](int circle) const {
        return circle == 0 ? large : circle == 1 ? middle : small;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"l", &Me::large}, {"m", &Me::middle}, {"s", &Me::small}};
};

struct SuperShotToken {
    std::vector<double> position;

    template <class Me> static inline const Field<Me> fields[] = {{"point", &Me::position}};
};

struct SuperShotStriker {
    double slider = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"point", &Me::slider}};
};

/// A trick shot: the pieces on the board, the targets and the rewards.
struct SuperShotData {
    std::string key; ///< identifies the trick shot on the server
    std::vector<SuperShotToken> obstacles;
    SuperShotCircles rewards;
    SuperShotStriker striker;
    SuperShotCircles targets;
    SuperShotToken token; ///< the golden token
    ShotTypeEnum type = ShotTypeEnum::SuperShot;

    template <class Me>
    static inline const Field<Me> fields[] = {{"key", &Me::key},         {"obstacles", &Me::obstacles},
                                              {"rewards", &Me::rewards}, {"striker", &Me::striker},
                                              {"targets", &Me::targets}, {"token", &Me::token},
                                              {"type", &Me::type}};
};

/// Result codes in the server's answers about trick shots.
struct SuperShotStatus {
    static constexpr int Done = 200;
    /// In an offer: no trick shot is available. In a result: the shot has missed.
    static constexpr int None = 201;
    /// The player doesn't have this trick shot, or the reported shot is impossible.
    static constexpr int Refused = 400;
};

/// The player's next trick shot, if there is one.
struct SuperShotOffer {
    SuperShotData data;
    int status = 0;
    std::string error;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"data", &Me::data}, {"status", &Me::status}, {"error", &Me::error, WhenEmpty::LeftOut}};
};
