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
    readonly property point striker: corner(0)
    readonly property point hit: corner(1)
    readonly property point token: corner(2)
    readonly property point pocket: corner(3)
    // Time of the animation in seconds. The hand releases the striker at `letGo`, and the token reaches the
    // pocket at `over`.
    property real t: 0
    readonly property real letGo: 1.6
    readonly property real met: letGo + 0.4
    readonly property real over: met + 0.45
    // Direction of the shot in degrees, clockwise from straight up.
    readonly property real yaw: Math.atan2(hit.x - striker.x, striker.y - hit.y) * 180 / Math.PI
    readonly property real pull: 0.7 * eased(part(0.4, 1.3))
    readonly property real drawnBack: 2 * pull * unit

    function corner(index) {
        return corners.length === 8 ? Places.toPixels(corners[2 * index], corners[2 * index + 1]) : Qt.point(0, 0)
    }
    function part(from, to) { return Math.max(0, Math.min(1, (t - from) / (to - from))) }
    function eased(x) { return x * x * (3 - 2 * x) }
    function between(a, b, at) { return Qt.point(a.x + (b.x - a.x) * at, a.y + (b.y - a.y) * at) }
    function dots(a, b) { return Math.floor(Math.hypot(b.x - a.x, b.y - a.y) / 44) }

    NumberAnimation on t {
        running: lesson.visible
        loops: Animation.Infinite
        from: 0
        to: 3.2
        duration: 3200
    }

    component Way: Item { // a dotted path with a wave that runs in the direction of the movement
        id: way
        property point from
        property point to
        property color tint: Theme.gold
        readonly property int count: lesson.dots(from, to)

        Repeater {
            model: way.count
            Rectangle {
                required property int index
                readonly property point at: lesson.between(way.from, way.to, (index + 0.5) / way.count)
                x: at.x - width / 2
                y: at.y - height / 2
                width: 20
                height: width
                radius: width / 2
                color: way.tint
                border.width: 4
                border.color: "#c0301404"
                scale: 0.8 + 0.5 * Math.max(0, Math.sin(lesson.t * 6 - index * 0.5))
            }
        }
    }
    component Ghost: Rectangle {
        property point at
        x: at.x - width / 2
        y: at.y - height / 2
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
        opacity: 0.65 + 0.35 * Math.sin(lesson.t * Math.PI * 2 / 1.6)
    }
    Way { from: lesson.striker; to: lesson.hit }
    Way { from: lesson.token; to: lesson.pocket; tint: Theme.text }
    Ghost {
        width: lesson.unit * 0.42
        visible: lesson.t > lesson.letGo && lesson.t < lesson.over
        at: lesson.between(lesson.striker, lesson.hit, lesson.part(lesson.letGo, lesson.met))
        opacity: 1 - lesson.part(lesson.met, lesson.over)
    }
    Ghost {
        width: lesson.unit * 0.34
        visible: lesson.t > lesson.met && lesson.t < lesson.over
        at: lesson.between(lesson.token, lesson.pocket, lesson.part(lesson.met, lesson.over))
    }
    // The aim, drawn as for a real finger. Its dotted line is hidden, because the shot's path is already
    // visible.
    Aim {
        x: lesson.striker.x
        y: lesson.striker.y
        unit: lesson.unit
        isAiming: lesson.t > 0.4 && lesson.t < lesson.letGo
        showsLine: false
        node: QtObject {
            readonly property bool loaded: lesson.pull > 0.26
            readonly property real power: (2 * lesson.pull + 0.9) / 1.5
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
        visible: lesson.t > 0.4 && lesson.t < lesson.over
        diameter: lesson.unit * 0.42
        look: lesson.look
        yaw: lesson.yaw * (1 - lesson.eased(lesson.part(lesson.letGo, lesson.met)))
        shadow: false
        thick: true
    }
    PointingHand {
        x: lesson.striker.x - Math.sin(lesson.yaw * Math.PI / 180) * lesson.drawnBack
        y: lesson.striker.y + Math.cos(lesson.yaw * Math.PI / 180) * lesson.drawnBack
        pressed: lesson.t > 0.3 && lesson.t < lesson.letGo
        opacity: Math.min(lesson.part(0, 0.25), 1 - lesson.part(lesson.letGo, lesson.letGo + 0.25))
    }
}
