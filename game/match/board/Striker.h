#pragma once

#include "match/board/Piece.h"
#include "platform/Controls.h"

/// A striker's physics body and how it is drawn. `StrikerDragger` controls the striker.
class Striker : public Piece {
public:
    /// `index` is the striker's index in `Board::strikers`.
    Striker(Node& parent, const char* name, PhysicsBody& body, int index)
        : Piece(parent, name, body), index(index) {
        constexpr const char* Looks[] = {"sapphire", "ruby", "emerald", "saffron"};
        look = Looks[index];
    }
    const char* kind() const override { return "Striker"; }

    const int index;
    /// Notified when the striker's body touches another body.
    BodyOwner* contactListener = nullptr;

    /// True if the striker can be shot now. A ring is drawn around it then.
    Prop<bool> ready{*this, "ready", false};
    /// True while the striker is aimed. A circle, an arrow and a line are drawn then.
    Prop<bool> aiming{*this, "aiming", false};
    /// The current or last aim. Its values stay after the shot, while the drawing fades out.
    struct Aim : Node {
        explicit Aim(Node& striker) : Node(striker, "aim") {}

        /// Start and direction of the aim line.
        Prop<double> x{*this, "x"}, z{*this, "z"}, yaw{*this, "yaw"};
        /// True if the striker is pulled far enough for a shot.
        Prop<bool> loaded{*this, "loaded", false};
        /// Size of the circle that shows the power of the shot. 1 is the size of the striker.
        Prop<double> power{*this, "power", 0};
        /// Colour of the arrow, from 1 (soft shot) to 4 (hard shot).
        Prop<int> tint{*this, "tint", 1};
        /// See the members of `AimLine`. `contact` is -1 if the striker would touch no token.
        Prop<double> reach{*this, "reach", 0}, contact{*this, "contact", -1}, side{*this, "side", 0};
    } aim{*this};
    /// True if the player has activated a power aim, which shows where the striker and the token will go.
    Prop<bool> powerAim{*this, "powerAim", false};
    /// True if the striker lies on a token or an obstacle, so that the player can't shoot it.
    Prop<bool> blocked{*this, "blocked", false};

    // --- Position of the player's base-line slider

    /// True if the striker's slider is at the top edge of the board instead of the bottom edge.
    Prop<bool> opposite{*this, "opposite", false};
    /// True if the slider's value grows from right to left.
    Prop<bool> mirrored{*this, "mirrored", false};

private:
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override {
        if (contactListener) contactListener->touched(own, other, speed);
    }
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override {
        if (contactListener) contactListener->triggerEntered(own, other);
    }
    void triggerStayed(PhysicsBody& own, PhysicsBody& other) override {
        if (contactListener) contactListener->triggerStayed(own, other);
    }
    void triggerLeft(PhysicsBody& own, PhysicsBody& other) override {
        if (contactListener) contactListener->triggerLeft(own, other);
    }
};
