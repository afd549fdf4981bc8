import QtQuick
import "qrc:/ui"

// An animated emoji. Paid emojis have an animation of their own. All others wobble briefly when they appear.
//   `name`: the name of a file in assets/art.
//   `playing`: runs the animation.
Item {
    id: emoji

    property string name
    property bool playing: false
    readonly property string kind: name.split("/").pop().split(".")[0]
    readonly property var animation: animations[kind] || wobble
    property real clock: 0
    // Seconds since the animation has started, or 0 if it isn't running.
    readonly property real elapsed: playing ? clock : 0
    // The current pose as [rotation, x, y, width, height]. `x` and `y` are offsets in widths of this item.
    readonly property var pose: animation.pose(elapsed)

    // Returns the side on which the image with the number `i` flies: 1 right, -1 left.
    function side(i) { return i % 2 ? 1 : -1 }
    // Returns a value that rises from 0 to 1 and falls again, `rate` times per second.
    function beat(t, rate) { return Math.max(0, Math.sin(t * rate * 2 * Math.PI)) }

    readonly property var wobble: ({ pose: t => [14 * Math.sin(t * 14) * Math.exp(-t * 3), 0, 0, 1, 1] })
    // The animations by the name of the emoji.
    //   `pose(t)`: returns the pose after `t` seconds, see `pose` above.
    //   `picture`, `count`, `period`, `flight`: the small images that fly away from the emoji, see `Bits`.
    readonly property var animations: ({
        laugh: {
            pose: t => [7 * Math.sin(t * 26), 0, -0.05 * beat(t, 4.2), 1, 1],
            picture: "emoji/parts/tear.png", count: 6, period: 0.8,
            flight: (p, i) => [side(i) * (0.4 + 0.3 * p), -0.1 - 0.5 * p + 0.9 * p * p, 0.16, 1 - p * p, side(i) * (60 - 90 * p)]
        },
        love: {
            pose: t => [0, 0, 0, 1 + 0.09 * beat(t, 1.5), 1 + 0.09 * beat(t, 1.5)],
            picture: "icons/heart-red.png", count: 6, period: 1.5,
            flight: (p, i) => [side(i) * (0.3 + 0.08 * (i % 3)) + 0.05 * Math.sin(p * 9 + i), -0.25 - 0.5 * p, 0.12 + 0.06 * (i % 3), 1 - p * p]
        },
        angry: {
            pose: t => [0, 0.02 * Math.sin(t * 70), 0, 1 + 0.07 * Math.min(1, t * 2), 1 + 0.07 * Math.min(1, t * 2)],
            picture: "emoji/parts/puff.png", count: 6, period: 0.9,
            flight: (p, i) => [side(i) * (0.4 + 0.22 * p), -0.22 - 0.16 * p, 0.1 + 0.2 * p, 1 - p]
        },
        cry: {
            pose: t => [3 * Math.sin(t * 5), 0, 0.025 * beat(t, 2.4), 1, 1],
            picture: "emoji/parts/tear.png", count: 8, period: 0.9,
            flight: (p, i) => [side(i) * (0.24 + 0.24 * p), 0.3 - 0.35 * p + 0.6 * p * p, 0.14, 1 - p * p]
        },
        cool: {
            pose: t => [t > 0.5 ? -7 * Math.sin(Math.min(1, (t - 0.5) * 2.5) * Math.PI / 2) : 0, 0, 0, 1, 1],
            picture: "ui/twinkle.png", count: 1, period: 1.4,
            flight: p => [0.27, -0.16, p > 0.35 ? 0.5 * Math.sin((p - 0.35) / 0.65 * Math.PI) : 0, 1, p * 120]
        },
        surprise: {
            pose: t => {
                const stretch = t < 0.46 ? t / 0.46 : Math.exp(-(t - 0.46) * 4) * Math.cos((t - 0.46) * 18)
                return [0, 0.008 * Math.sin(t * 60), -0.08 * Math.abs(stretch), 1 - 0.09 * stretch, 1 + 0.14 * stretch]
            }
        }
    })

    NumberAnimation on clock {
        running: emoji.playing && emoji.visible
        from: 0.001
        to: 60
        duration: 60000
    }
    Item {
        id: face
        x: emoji.pose[1] * width
        y: emoji.pose[2] * height
        width: emoji.width
        height: emoji.height
        rotation: emoji.pose[0]
        transform: Scale {
            origin.x: face.width / 2
            origin.y: face.height * 0.8
            xScale: emoji.pose[3]
            yScale: emoji.pose[4]
        }

        Picture {
            anchors.fill: parent
            name: glasses.visible ? "emoji/parts/cool-face.png" : emoji.name
        }
        Picture { // the sunglasses of the emoji "cool" drop from above
            id: glasses
            width: parent.width
            height: parent.height
            visible: emoji.kind === "cool" && emoji.elapsed > 0
            y: -height * 0.9 * Math.pow(Math.max(0, 1 - emoji.elapsed / 0.5), 2)
            name: visible ? "emoji/parts/glasses.png" : ""
        }
    }
    Bits {
        anchors.fill: parent
        picture: emoji.animation.picture || ""
        count: emoji.animation.count || 0
        period: emoji.animation.period || 1
        flight: emoji.animation.flight
        elapsed: emoji.elapsed
    }
}
