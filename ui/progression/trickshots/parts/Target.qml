import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// A target circle on the board of a trick shot, with its prize. The three circles appear on top of each
// other, and then move apart.
//   `node`: a C++ `SuperShotManager::Circle`.
//   `kind`: "large", "middle" or "small".
//   `first`: the large circle. All circles appear at its position.
//   `open`: true while the circles are visible.
//   `apart`: true to move this circle to its own position.
//   `hit`: true if the golden token has stopped in this circle.
//   `quiet`: true to dim this circle.
Item {
    id: target

    property var node
    property string kind
    property var first
    property bool open: false
    property bool apart: false
    property bool hit: false
    property bool quiet: false
    readonly property point home: Places.toPixels(node.x, node.z)
    readonly property point shared: Places.toPixels(first.x, first.z)
    readonly property real size: node.radius * 2 * Places.unit
    readonly property int openTime: ({ large: 300, middle: 350, small: 400 })[kind]

    parent: Places.board ? Places.board.boardLayer : null
    x: apart ? home.x : shared.x
    y: apart ? home.y : shared.y
    Behavior on x { enabled: target.apart; NumberAnimation { duration: 300; easing.type: Theme.spring } }
    Behavior on y { enabled: target.apart; NumberAnimation { duration: 300; easing.type: Theme.spring } }
    onHitChanged: if (hit) sparks.start()

    Item {
        id: face
        width: target.size
        height: width
        x: -width / 2
        y: -height / 2
        scale: target.open ? 1 : 0
        opacity: target.quiet ? 0.45 : 1
        Behavior on scale { NumberAnimation { duration: target.open ? target.openTime : 160; easing.type: target.open ? Theme.spring : Easing.InQuad } }
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

        Image {
            anchors.centerIn: parent
            visible: target.hit
            width: parent.width * 1.9
            height: width
            source: Theme.imageUrl("ui/glow-gold.png")
        }
        Picture {
            anchors.fill: parent
            name: "tricks/" + target.kind + ".png"
        }
        Picture {
            anchors.centerIn: parent
            width: Math.min(110, target.size * 0.5)
            height: width
            control: target.node.control("picture")
            opacity: target.apart && !target.hit ? 0.95 : 0
            Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
        }
        SequentialAnimation on scale {
            running: target.hit
            loops: 3
            NumberAnimation { to: 1.12; duration: 220; easing.type: Easing.OutQuad }
            NumberAnimation { to: 1; duration: 260; easing.type: Easing.InQuad }
        }
    }
    Sparks {
        id: sparks
        radius: Math.max(200, target.size)
    }
}
