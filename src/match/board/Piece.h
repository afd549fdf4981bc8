#pragma once

#include "match/board/BoardSheet.h"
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
        x = pose.position.x;
        z = pose.position.z;
        yaw = pose.yaw;
    }

    PhysicsBody* mass;
};
