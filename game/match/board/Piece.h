#pragma once

#include "board/BoardSheet.h"
#include "platform/App.h"
#include "platform/Node.h"

/// A token or a striker: its physics body, and how it is drawn, in board units. A hidden piece is off the
/// board and touches nothing.
class Piece : public Node, public BodyOwner {
public:
    PhysicsBody& body() const { return *physicsBody; }
    Vec2 position() const { return physicsBody->position(); }
    /// Moves the piece immediately, without an animation.
    void place(Vec2 target) {
        physicsBody->place(target);
        draw();
    }
    void place(Vec2 target, float yaw) {
        physicsBody->place(target, yaw);
        draw();
    }
    /// Moves the piece's body immediately, but draws the piece gliding from its old position.
    void glideTo(Vec2 target) {
        Vec2 drawnPosition = {float(x.get()), float(z.get())};
        physicsBody->place(target);
        drawOffset = drawnPosition - target;
        glideStart = app().time();
        draw();
    }

    Prop<double> x{*this, "x"}, z{*this, "z"}, yaw{*this, "yaw"};
    /// Size at which the piece is drawn. 1 is its real size; a piece in a pocket is a little smaller.
    Prop<double> scale{*this, "scale", 1};
    /// 0 is invisible and 1 is opaque. Values between them occur while the piece fades in or out.
    Prop<double> opacity{*this, "opacity", 1};
    /// Name of the piece's image.
    Prop<std::string> look{*this, "look"};

protected:
    Piece(const char* name, PhysicsBody& body) : Node(name), physicsBody(&body) {
        body.owner = this;
        draw();
    }
    Piece(Node& parent, const char* name, PhysicsBody& body) : Node(parent, name), physicsBody(&body) {
        body.owner = this;
        draw();
    }
    /// Draws the piece in each frame. Its position is interpolated between physics steps, so that the
    /// movement looks smooth.
    void lateFrame() override { draw(); }
    void activeChanged() override {
        Node::activeChanged();
        physicsBody->setActive(shown());
    }

private:
    void draw() {
        auto pose = physicsBody->interpolated(float(app().stepFraction()));
        if (drawOffset != Vec2{}) pose.position += remainingOffset();
        x = pose.position.x;
        z = pose.position.z;
        yaw = pose.yaw;
    }

    Vec2 remainingOffset() {
        constexpr double GlideSeconds = 0.35;
        float remaining = float(1 - (app().time() - glideStart) / GlideSeconds);
        if (remaining <= 0) drawOffset = {}; // the glide is over
        return drawOffset * (remaining * remaining);
    }

    PhysicsBody* physicsBody;
    /// Offset of the drawn piece from its body at the start of a glide. Zero if the piece isn't gliding.
    Vec2 drawOffset;
    double glideStart = 0;
};
