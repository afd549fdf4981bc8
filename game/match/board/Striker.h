#pragma once

#include "match/board/Piece.h"
#include "platform/Controls.h"

/// A striker as it is drawn and slid; `StrikerDragger` plays it.
class Striker : public Piece {
public:
    /// `set` is 0 for "Striker1".
    Striker(Node& parent, const char* name, PhysicsBody& body, int set)
        : Piece(parent, name, body), set(set) {
        constexpr const char* Looks[] = {"sapphire", "ruby", "emerald", "saffron"};
        look = Looks[set];
    }
    const char* kind() const override { return "Striker"; }

    const int set;
    /// Hears what its body meets.
    BodyOwner* contacts = nullptr;

    /// The ring that says: shoot me.
    Prop<bool> ready{*this, "ready", false};
    /// Aimed at this moment, with circle, arrow and line.
    Prop<bool> aiming{*this, "aiming", false};
    /// The last aim. It stays as it was when the striker is let go, and so it fades.
    struct Aim : Node {
        explicit Aim(Node& striker) : Node(striker, "aim") {}

        /// From where, and whereto.
        Prop<double> x{*this, "x"}, z{*this, "z"}, yaw{*this, "yaw"};
        /// Pulled far enough that letting go is a shot.
        Prop<bool> loaded{*this, "loaded", false};
        /// Size of the power circle; 1 is the striker's own.
        Prop<double> power{*this, "power", 0};
        /// Tint of the arrow, 1 (soft) to 4.
        Prop<int> tint{*this, "tint", 1};
        /// As `AimLine` has them; `contact` is negative where no token is met.
        Prop<double> reach{*this, "reach", 0}, contact{*this, "contact", -1}, side{*this, "side", 0};
    } aim{*this};
    /// A power aim helps this shot, and shows its way.
    Prop<bool> powerAim{*this, "powerAim", false};
    /// Lies on a token: whoever is to shoot it can't from here.
    Prop<bool> blocked{*this, "blocked", false};

    // --- Where its player has the base-line slider

    /// At the far side of the board, opposite to the other player.
    Prop<bool> opposite{*this, "opposite", false};
    /// It runs from right to left.
    Prop<bool> mirrored{*this, "mirrored", false};

private:
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override {
        if (contacts) contacts->touched(own, other, speed);
    }
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override {
        if (contacts) contacts->triggerEntered(own, other);
    }
    void triggerStayed(PhysicsBody& own, PhysicsBody& other) override {
        if (contacts) contacts->triggerStayed(own, other);
    }
    void triggerLeft(PhysicsBody& own, PhysicsBody& other) override {
        if (contacts) contacts->triggerLeft(own, other);
    }
};
