import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A wrapped gift box.
//   `hops`: the box hops now and then.
//   `isOpen`: the lid flies off, and the box disappears.
Item {
    id: gift

    property bool hops: false
    property bool isOpen: false
    property real openProgress: isOpen ? 1 : 0
    property real hopHeight: 0

    height: width

    Behavior on openProgress { NumberAnimation { duration: 420; easing.type: Easing.OutCubic } }
    Item {
        width: parent.width
        height: width
        y: -gift.hopHeight * gift.width * 0.1
        rotation: Math.sin(gift.hopHeight * Math.PI * 3) * 4 * gift.hopHeight

        Picture {
            anchors.fill: parent
            name: "week/box.png"
            opacity: 1 - gift.openProgress
            scale: 1 - 0.5 * gift.openProgress
            transformOrigin: Item.Bottom
        }
        Picture {
            width: parent.width
            height: width
            y: -gift.hopHeight * gift.width * 0.04 - gift.openProgress * gift.width * 1.3
            x: gift.openProgress * gift.width * 0.5
            rotation: gift.openProgress * 130
            opacity: Math.min(1, 2 - 2 * gift.openProgress)
            name: "week/lid.png"
        }
    }
    SequentialAnimation on hopHeight {
        running: gift.hops && gift.visible
        loops: Animation.Infinite
        PauseAnimation { duration: 900 }
        NumberAnimation { to: 1; duration: 170; easing.type: Easing.OutQuad }
        NumberAnimation { to: 0; duration: 200; easing.type: Easing.InQuad }
        NumberAnimation { to: 0.4; duration: 110; easing.type: Easing.OutQuad }
        NumberAnimation { to: 0; duration: 130; easing.type: Easing.InQuad }
    }
}
