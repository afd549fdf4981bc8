#pragma once

#include "board/BoardSheet.h"
#include "platform/App.h"
#include "platform/Node.h"

/// A token or a striker: a body in the match's world and what is drawn of it, in board units. Hidden, it is
/// off the board: it touches nothing.
class Piece : public Node, public BodyOwner {
public:
    PhysicsBody& body() const { return *mass; }
    Vec2 position() const { return mass->position(); }
    /// Puts it somewhere at once.
    void place(Vec2 spot) {
        mass->place(spot);
        draw();
    }
    void place(Vec2 spot, float yaw) {
        mass->place(spot, yaw);
        draw();
    }
    /// The same, but it is seen gliding there from where it was.
    void glideTo(Vec2 spot) {
        Vec2 seen = {float(x.get()), float(z.get())};
        mass->place(spot);
        behind = seen - spot;
        glideBegan = app().time();
        draw();
    }

    Prop<double> x{*this, "x"}, z{*this, "z"}, yaw{*this, "yaw"};
    /// 1 is its real size; a piece in a pocket is a little smaller.
    Prop<double> scale{*this, "scale", 1};
    /// 0 is not there, 1 is there; between them while it comes or goes.
    Prop<double> opacity{*this, "opacity", 1};
    /// Name of its picture.
    Prop<std::string> look{*this, "look"};

protected:
    Piece(const char* name, PhysicsBody& body) : Node(name), mass(&body) {
        body.owner = this;
        draw();
    }
    Piece(Node& parent, const char* name, PhysicsBody& body) : Node(parent, name), mass(&body) {
        body.owner = this;
        draw();
    }
    /// Between the last two physics steps, so that it moves evenly at any frame rate.
    void lateFrame() override { draw(); }
    void activeChanged() override {
        Node::activeChanged();
        mass->setActive(shown());
    }

private:
    void draw() {
        auto pose = mass->blended(float(app().blend()));
        if (behind != Vec2{}) pose.position += stillBehind();
        x = pose.position.x;
        z = pose.position.z;
        yaw = pose.yaw;
    }

    Vec2 stillBehind() {
        constexpr double Seconds = 0.35;
        float left = float(1 - (app().time() - glideBegan) / Seconds);
        return left > 0 ? behind * (left * left) : behind = {};
    }

    PhysicsBody* mass;
    /// What a glide began with.
    Vec2 behind;
    double glideBegan = 0;
};
