import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// A target circle on the board of a trick shot, with its prize. The three circles appear on top of each
// other, and then move apart.
//   `node`: a C++ `SuperShotManager::Circle`.
//   `kind`: "large", "middle" or "small".
//   `largeCircle`: the large circle. All circles appear at its position.
//   `isOpen`: true while the circles are visible.
//   `isApart`: true to move this circle to its own position.
//   `isHit`: true if the golden token has stopped in this circle.
//   `isDimmed`: true to dim this circle.
Item {
    id: target

    property var node
    property string kind
    property var largeCircle
    property bool isOpen: false
    property bool isApart: false
    property bool isHit: false
    property bool isDimmed: false
    readonly property point ownPosition: Places.toPixels(node.x, node.z)
    readonly property point sharedPosition: Places.toPixels(largeCircle.x, largeCircle.z)
    readonly property real size: node.radius * 2 * Places.unit
    readonly property int openingDuration: ({ large: 300, middle: 350, small: 400 })[kind]

    parent: Places.board ? Places.board.boardLayer : null
    x: isApart ? ownPosition.x : sharedPosition.x
    y: isApart ? ownPosition.y : sharedPosition.y
    Behavior on x { enabled: target.isApart; NumberAnimation { duration: 300; easing.type: Theme.spring } }
    Behavior on y { enabled: target.isApart; NumberAnimation { duration: 300; easing.type: Theme.spring } }
    onIsHitChanged: if (isHit) sparks.start()

    Item {
        id: disc
        width: target.size
        height: width
        x: -width / 2
        y: -height / 2
        scale: target.isOpen ? 1 : 0
        opacity: target.isDimmed ? 0.45 : 1
        Behavior on scale { NumberAnimation { duration: target.isOpen ? target.openingDuration : 160; easing.type: target.isOpen ? Theme.spring : Easing.InQuad } }
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

        Image {
            anchors.centerIn: parent
            visible: target.isHit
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
            opacity: target.isApart && !target.isHit ? 0.95 : 0
            Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
        }
        SequentialAnimation on scale {
            running: target.isHit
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
