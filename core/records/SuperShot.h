#pragma once

#include "platform/Record.h"

/// The kinds of trick shots, as they are numbered between game and server.
enum class ShotTypeEnum {
    SuperShot,  ///< the free one of the day
    BumperShot, ///< one that was bought
    None,
};

/// One of the three circles. As a target it has a place and a size, as a reward what it pays: "c" coins, "g"
/// gems, "p" power aims.
struct SuperShotCircle {
    std::string type;
    int value = 0;
    std::vector<double> points;
    double radius = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"type", &Me::type, WhenEmpty::LeftOut},
                                              {"value", &Me::value},
                                              {"points", &Me::points, WhenEmpty::LeftOut},
                                              {"radius", &Me::radius}};
};

/// The large, the middle and the small one.
struct SuperShotCircles {
    static constexpr int Count = 3;
    static constexpr const char* Letters = "lms";

    SuperShotCircle l, m, s;

    const SuperShotCircle& operator[](int circle) const { return circle == 0 ? l : circle == 1 ? m : s; }

    template <class Me>
    static inline const Field<Me> fields[] = {{"l", &Me::l}, {"m", &Me::m}, {"s", &Me::s}};
};

struct SuperShotToken {
    std::vector<double> point;

    template <class Me> static inline const Field<Me> fields[] = {{"point", &Me::point}};
};

struct SuperShotStriker {
    double point = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"point", &Me::point}};
};

/// What lies on the board of a trick shot, and what it is for.
struct SuperShotData {
    std::string key; ///< the server knows the shot by it
    std::vector<SuperShotToken> obstacles;
    SuperShotCircles rewards;
    SuperShotStriker striker;
    SuperShotCircles targets;
    SuperShotToken token; ///< the golden one
    ShotTypeEnum type = ShotTypeEnum::SuperShot;

    template <class Me>
    static inline const Field<Me> fields[] = {{"key", &Me::key},         {"obstacles", &Me::obstacles},
                                              {"rewards", &Me::rewards}, {"striker", &Me::striker},
                                              {"targets", &Me::targets}, {"token", &Me::token},
                                              {"type", &Me::type}};
};

/// What the server's answers about trick shots begin with.
struct SuperShotStatus {
    static constexpr int Done = 200;
    /// There is no shot to be had; the shot has missed.
    static constexpr int None = 201;
    /// It isn't the player's shot, or not any more.
    static constexpr int Refused = 400;
};

/// A shot, if the player has one.
struct SuperShotOffer {
    SuperShotData data;
    int status = 0;
    std::string error;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"data", &Me::data}, {"status", &Me::status}, {"error", &Me::error, WhenEmpty::LeftOut}};
};
