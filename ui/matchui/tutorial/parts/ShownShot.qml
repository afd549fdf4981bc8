import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// Demonstrates a shot again and again. A hand pulls back the striker and releases it, and pale circles show
// how the striker and the token move.
//   `corners`: x and z of four points in board units: the striker, the striker where it touches the token,
//     the token, and the pocket.
//   `look`: the name of the striker's image.
Item {
    id: lesson

    property var corners: []
    property string look
    readonly property real unit: Places.unit
    readonly property point striker: boardPoint(0)
    readonly property point contactPoint: boardPoint(1)
    readonly property point token: boardPoint(2)
    readonly property point pocket: boardPoint(3)
    // Time of the animation in seconds. The hand releases the striker at `releaseTime`, and the token reaches
    // the pocket at `endTime`.
    property real elapsed: 0
    readonly property real releaseTime: 1.6
    readonly property real hitTime: releaseTime + 0.4
    readonly property real endTime: hitTime + 0.45
    // Direction of the shot in degrees, clockwise from straight up.
    readonly property real yaw: Math.atan2(contactPoint.x - striker.x, striker.y - contactPoint.y) * 180 / Math.PI
    readonly property real pullLength: 0.7 * eased(progress(0.4, 1.3))
    readonly property real handDistance: 2 * pullLength * unit

    function boardPoint(index) {
        return corners.length === 8 ? Places.toPixels(corners[2 * index], corners[2 * index + 1]) : Qt.point(0, 0)
    }
    // Returns the progress of a part of the animation, from 0 to 1. `from` and `to` are its times.
    function progress(from, to) { return Math.max(0, Math.min(1, (elapsed - from) / (to - from))) }
    function eased(x) { return x * x * (3 - 2 * x) }
    function interpolate(a, b, position) { return Qt.point(a.x + (b.x - a.x) * position, a.y + (b.y - a.y) * position) }
    function dotCount(a, b) { return Math.floor(Math.hypot(b.x - a.x, b.y - a.y) / 44) }

    NumberAnimation on elapsed {
        running: lesson.visible
        loops: Animation.Infinite
        from: 0
        to: 3.2
        duration: 3200
    }

    component DottedPath: Item { // a dotted path with a wave that runs in the direction of the movement
        id: path
        property point from
        property point to
        property color dotColor: Theme.gold
        readonly property int count: lesson.dotCount(from, to)

        Repeater {
            model: path.count
            Rectangle {
                required property int index
                readonly property point position: lesson.interpolate(path.from, path.to, (index + 0.5) / path.count)
                x: position.x - width / 2
                y: position.y - height / 2
                width: 20
                height: width
                radius: width / 2
                color: path.dotColor
                border.width: 4
                border.color: "#c0301404"
                scale: 0.8 + 0.5 * Math.max(0, Math.sin(lesson.elapsed * 6 - index * 0.5))
            }
        }
    }
    component Outline: Rectangle {
        property point position
        x: position.x - width / 2
        y: position.y - height / 2
        height: width
        radius: width / 2
        color: "#50ffffff"
        border.width: 4
        border.color: "#e0ffffff"
    }

    Picture {
        x: lesson.pocket.x - width / 2
        y: lesson.pocket.y - height / 2
        width: lesson.unit * 1.3
        height: width
        name: "ui/glow-gold.png"
        opacity: 0.65 + 0.35 * Math.sin(lesson.elapsed * Math.PI * 2 / 1.6)
    }
    DottedPath { from: lesson.striker; to: lesson.contactPoint }
    DottedPath { from: lesson.token; to: lesson.pocket; dotColor: Theme.text }
    Outline {
        width: lesson.unit * 0.42
        visible: lesson.elapsed > lesson.releaseTime && lesson.elapsed < lesson.endTime
        position: lesson.interpolate(lesson.striker, lesson.contactPoint, lesson.progress(lesson.releaseTime, lesson.hitTime))
        opacity: 1 - lesson.progress(lesson.hitTime, lesson.endTime)
    }
    Outline {
        width: lesson.unit * 0.34
        visible: lesson.elapsed > lesson.hitTime && lesson.elapsed < lesson.endTime
        position: lesson.interpolate(lesson.token, lesson.pocket, lesson.progress(lesson.hitTime, lesson.endTime))
    }
    // The aim, drawn as for a real finger. Its dotted line is hidden, because the shot's path is already
    // visible.
    Aim {
        x: lesson.striker.x
        y: lesson.striker.y
        unit: lesson.unit
        isAiming: lesson.elapsed > 0.4 && lesson.elapsed < lesson.releaseTime
        showsLine: false
        node: QtObject { // has the same properties as the C++ `Striker::Aim`
            readonly property bool loaded: lesson.pullLength > 0.26
            readonly property real power: (2 * lesson.pullLength + 0.9) / 1.5
            readonly property int tint: 1 + Math.floor(power * 1.5)
            readonly property real yaw: lesson.yaw
            readonly property real reach: 0
            readonly property real contact: -1
            readonly property real side: 0
        }
    }
    StrikerFace {
        x: lesson.striker.x
        y: lesson.striker.y
        visible: lesson.elapsed > 0.4 && lesson.elapsed < lesson.endTime
        diameter: lesson.unit * 0.42
        look: lesson.look
        yaw: lesson.yaw * (1 - lesson.eased(lesson.progress(lesson.releaseTime, lesson.hitTime)))
        shadow: false
        thick: true
    }
    PointingHand {
        x: lesson.striker.x - Math.sin(lesson.yaw * Math.PI / 180) * lesson.handDistance
        y: lesson.striker.y + Math.cos(lesson.yaw * Math.PI / 180) * lesson.handDistance
        pressed: lesson.elapsed > 0.3 && lesson.elapsed < lesson.releaseTime
        opacity: Math.min(lesson.progress(0, 0.25), 1 - lesson.progress(lesson.releaseTime, lesson.releaseTime + 0.25))
    }
}
