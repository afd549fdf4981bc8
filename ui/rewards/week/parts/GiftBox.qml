import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A wrapped gift box.
//   `restless`: the box hops now and then.
//   `opened`: the lid flies off, and the box disappears.
Item {
    id: gift

    property bool restless: false
    property bool opened: false
    property real away: opened ? 1 : 0
    property real hop: 0

    height: width

    Behavior on away { NumberAnimation { duration: 420; easing.type: Easing.OutCubic } }
    Item {
        width: parent.width
        height: width
        y: -gift.hop * gift.width * 0.1
        rotation: Math.sin(gift.hop * Math.PI * 3) * 4 * gift.hop

        Picture {
            anchors.fill: parent
            name: "week/box.png"
            opacity: 1 - gift.away
            scale: 1 - 0.5 * gift.away
            transformOrigin: Item.Bottom
        }
        Picture {
            width: parent.width
            height: width
            y: -gift.hop * gift.width * 0.04 - gift.away * gift.width * 1.3
            x: gift.away * gift.width * 0.5
            rotation: gift.away * 130
            opacity: Math.min(1, 2 - 2 * gift.away)
            name: "week/lid.png"
        }
    }
    SequentialAnimation on hop {
        running: gift.restless && gift.visible
        loops: Animation.Infinite
        PauseAnimation { duration: 900 }
        NumberAnimation { to: 1; duration: 170; easing.type: Easing.OutQuad }
        NumberAnimation { to: 0; duration: 200; easing.type: Easing.InQuad }
        NumberAnimation { to: 0.4; duration: 110; easing.type: Easing.OutQuad }
        NumberAnimation { to: 0; duration: 130; easing.type: Easing.InQuad }
    }
}
