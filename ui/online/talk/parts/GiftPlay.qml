import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Draws a gift during its flight, and its animation on the receiver's portrait.
//   `look`: the name of a file in assets/art/gifts.
//   `fromLeft`: true if the giver is on the left.
//   `popUpProgress`: how far the gift has popped up before its flight, from 0 to 1.
//   `flightProgress`: the progress of the flight, from 0 to 1.
//   `elapsed`: the seconds since the gift arrived, negative before that.
//   `duration`: the duration of the animation on the portrait, in seconds.
Item {
    id: gift

    property string look
    property bool fromLeft: true
    property real popUpProgress: 1
    property real flightProgress: 0
    property real elapsed: -1
    property real duration: 3.5

    readonly property int side: fromLeft ? 1 : -1
    readonly property var animation: animations[look] || animations["rose"]
    readonly property bool playing: elapsed >= 0
    // The gift's rotation in degrees, its x and y offset as fractions of its width, its scale and its
    // opacity.
    readonly property var pose: playing ? animation.pose(elapsed) : poseInFlight()

    function poseInFlight() {
        const turn = side * 300 * flightProgress * (1 - flightProgress)
        const wobble = 10 * Math.sin(popUpProgress * 16) * (1 - popUpProgress)
        return [turn + wobble, 0, 0, pop(popUpProgress * 2.2), 1]
    }
    // Returns a scale that grows from 0 to 1 while `p` does, and then swings for a moment.
    function pop(p) { return p >= 1 ? 1 + 0.25 * Math.sin((p - 1) * 9) * Math.exp((1 - p) * 5) : p * p * (3 - 2 * p) }
    // Returns a pulse that jumps to 1 at the time `at` and fades.
    function beat(t, at) { return t < at ? 0 : Math.exp((at - t) * 9) }
    // Returns the direction of image `i` if `n` images fly apart evenly.
    function fan(i, n) { return (i / n - 0.25) * 2 * Math.PI }

    // Returns the animation of two glasses that clink on the giver's side. `splash` is the image of the drops
    // that fly out.
    function clink(splash) {
        // The glasses lean towards each other until they touch after 0.3 seconds, and then swing.
        const lean = t => t < 0.3 ? t / 0.3 * 16 : 16 * Math.exp((0.3 - t) * 2) * Math.cos((t - 0.3) * 9)
        return {
            pose: t => [-side * lean(t), -side * 0.62, 0, 1, 1],
            secondPose: t => [side * lean(t), side * (-0.02 + 0.8 * Math.max(0, 1 - t / 0.3)), 0, 1, Math.min(1, t * 6)],
            picture: splash, count: 7, period: 1.1, from: 0.3,
            flight: (p, i) => [-side * 0.32 + (i - 3) * 0.12 * p, -0.42 - 0.45 * p + 0.9 * p * p, 0.14, 1 - p]
        }
    }
    // The animations by the name of the gift. `t` is the time since the gift arrived.
    //   `pose(t)`: returns the gift's pose, see `pose` above.
    //   `overlay`, `overlayPose(t)`: an image in front of the gift, and its pose.
    //   `secondPose(t)`: the pose of a second, mirrored image of the gift.
    //   `picture`, `count`, `period`, `flight`: small images that fly away from the gift, see `Bits`.
    //   `from`, `until`: the time in which they fly.
    readonly property var animations: ({
        "tomato": {
            pose: t => [0, 0, 0, 0, 0],
            overlay: "gifts/parts/splat.png",
            overlayPose: t => [0, 0, 0.5 * Math.pow(Math.max(0, t - 1) / 2.5, 2), 1.15 * pop(0.5 + t * 8), 1 - Math.pow(t / 3.5, 6)],
            picture: "gifts/parts/splat.png", count: 9, period: 0.7, until: 0.7,
            flight: (p, i) => [Math.cos(fan(i, 9)) * (0.3 + p), Math.sin(fan(i, 9)) * (0.3 + 0.7 * p) + 0.8 * p * p, 0.14, 1 - p * p]
        },
        "wine": clink("gifts/parts/splat.png"),
        "beer": clink("emoji/parts/puff.png"),
        "thumbs-up": {
            pose: t => [-10 * side * beat(t, 0.08) - 5 * Math.sin(t * 7) * Math.exp(-t), 0, -0.14 * Math.abs(Math.sin(t * 7)) * Math.exp(-t), 1 + 0.35 * beat(t, 0.08), 1],
            picture: "ui/twinkle.png", count: 6, period: 1.2,
            flight: (p, i) => [Math.cos(fan(i, 6)) * (0.4 + 0.3 * p), Math.sin(fan(i, 6)) * (0.4 + 0.3 * p), 0.5 * Math.sin(p * Math.PI), 1, 90 * p]
        },
        "timer": { // the timer ticks, then rings
            pose: t => t < 0.55 ? [Math.floor(t / 0.13) % 2 ? 6 : -6, 0, 0, 1, 1]
                                : [12 * Math.sin(t * 75) * Math.max(0, Math.min(1, (2.2 - t) * 3)), 0, -0.04 * Math.abs(Math.sin(t * 37)), 1.06, 1]
        },
        "heart": {
            pose: t => {
                const pulse = beat(t % 1.24, 0) + 0.7 * beat(t % 1.24, 0.17) + beat(t % 1.24, 0.62) + 0.7 * beat(t % 1.24, 0.79)
                return [0, 0, 0, 1 + 0.22 * pulse, 1]
            },
            picture: "icons/heart-red.png", count: 8, period: 1.6,
            flight: (p, i) => [(i - 3.5) * 0.15 + 0.06 * Math.sin(p * 8 + i), 0.1 - 0.9 * p, 0.12 + 0.07 * (i % 3), 1 - p * p]
        },
        "rose": {
            pose: t => [side * 16 * Math.sin(t * 3.4), 0, 0, 1, 1],
            picture: "ui/twinkle.png", count: 7, period: 1.5,
            flight: (p, i) => [Math.cos(fan(i, 7)) * 0.46, Math.sin(fan(i, 7)) * 0.46 - 0.1, 0.55 * Math.sin(p * Math.PI), 1, 90 * p]
        },
        "skull": { // the skull rattles, then grows
            pose: t => t < 0.55 ? [9 * Math.sin(t * 57), 0, -0.06 * Math.abs(Math.sin(t * 57)), 1, 1]
                                : [6 * Math.sin((t - 0.55) * 4), 0, 0, 1 + 0.3 * Math.sin(Math.min(1, (t - 0.55) / 1.8) * Math.PI), 0.92]
        },
        "thumbs-down": { // the thumb moves down with each note of the sound
            pose: t => {
                const step = Math.min(3, Math.floor(t / 0.29) + 1)
                return [0, 0, -0.22 + 0.11 * step + 0.06 * Math.sin(t * 22) * Math.exp(-(t % 0.29) * 9), 1 + 0.12 * beat(t, 0.58), 1]
            }
        },
        "crown": { // the crown comes down onto the player's head
            pose: t => [t < 0.4 ? 0 : 4 * Math.sin((t - 0.4) * 12) * Math.exp((0.4 - t) * 3), 0, -0.42 - 0.55 * Math.pow(Math.max(0, 1 - t / 0.4), 2), 0.86, 1],
            picture: "ui/twinkle.png", count: 6, period: 1.1, from: 0.4,
            flight: (p, i) => [(i - 2.5) * 0.2, -0.45 - 0.14 * (i % 2), 0.6 * Math.sin(p * Math.PI), 1, 90 * p]
        },
        "donkey": { // the donkey moves up with each "hee" and down with each "haw"
            pose: t => {
                const part = t > 1.24 ? 1 : (t % 0.62) / 0.62
                return [t > 1.24 ? 5 * Math.sin(t * 5) : part < 0.45 ? -16 * side : 14 * side, 0, t > 1.24 ? 0 : part < 0.45 ? -0.12 : 0.08, t > 1.24 ? 1 : part < 0.45 ? 1.12 : 0.96, 1]
            }
        },
        "dynamite": { // the fuse burns down, then the dynamite explodes
            pose: t => t < 0.78 ? [4 * Math.sin(t * 80), 0, 0, 1 + 0.14 * t, 1] : [0, 0, 0, 0, 0],
            overlay: "gifts/parts/boom.png",
            overlayPose: t => t < 0.78 ? [0, 0, 0, 0, 0] : [20 * (t - 0.78), 0, 0, 1.9 * pop(0.4 + (t - 0.78) * 7), 1 - (t - 0.78) * 1.6],
            picture: "emoji/parts/puff.png", count: 9, period: 2, from: 0.85, until: 2.8,
            flight: (p, i) => [Math.cos(fan(i, 9)) * (0.25 + 0.5 * p), Math.sin(fan(i, 9)) * (0.25 + 0.4 * p) - 0.3 * p, 0.35 + 0.3 * p, 0.9 - 0.9 * p]
        }
    })

    height: width
    // Fades out at the end, because the gift then appears at its final place on the player's panel.
    opacity: Math.max(0, Math.min(1, (duration - elapsed) * 3))

    component Part: Picture {
        property var pose
        x: pose[1] * gift.width
        y: pose[2] * gift.height
        width: gift.width
        height: width
        visible: pose[3] > 0
        scale: pose[3]
        rotation: pose[0]
        opacity: pose[4]
    }
    Part { // the second glass, see `clink`
        visible: gift.playing && gift.animation.secondPose !== undefined
        pose: visible ? gift.animation.secondPose(gift.elapsed) : [0, 0, 0, 0, 0]
        mirror: gift.fromLeft
        name: visible ? "gifts/" + gift.look + ".png" : ""
    }
    Part {
        pose: gift.pose
        mirror: !gift.fromLeft
        name: "gifts/" + gift.look + ".png"
    }
    Part {
        visible: gift.playing && gift.animation.overlay !== undefined
        pose: visible ? gift.animation.overlayPose(gift.elapsed) : [0, 0, 0, 0, 0]
        name: gift.animation.overlay || ""
    }
    Bits {
        anchors.fill: parent
        picture: gift.animation.picture || ""
        count: gift.animation.count || 0
        period: gift.animation.period || 1
        flight: gift.animation.flight
        elapsed: gift.elapsed > (gift.animation.until || gift.duration) ? 0 : gift.elapsed - (gift.animation.from || 0)
    }
}
