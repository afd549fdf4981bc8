import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// A panel that stands on the buttons of a match, or below a player, as high as its content. A press beside it closes
// it.
//   node: a TalkPanel's state    bottomEdge: where it stands    raised: how much higher it is now    topEdge: its top
//   place: the board's    player: their PlayerPanel, if it lies below one
Item {
    id: frame

    default property alias content: body.data
    property var node
    property real raised: 0
    property Item player: null
    readonly property alias topEdge: panel.y
    readonly property alias place: place
    readonly property real bottomEdge: place.buttonsY - Theme.touch / 2 - 16

    anchors.fill: parent

    BoardPlace { id: place }
    Touch {
        moves: null
        onClicked: above.control.press()
    }
    Touch {
        id: above
        anchors.centerIn: undefined
        width: parent.width
        height: panel.y
        moves: null
        control: frame.node.control("closeBtn")
        atOnce: true // so a drag of the striker closes the panel, too
    }
    Panel {
        id: panel
        x: !frame.player ? (parent.width - width) / 2 : frame.player.mirrored ? place.x + place.width - width - 8 : place.x + 8
        y: frame.player ? place.y + 8 : frame.bottomEdge - height - frame.raised
        width: frame.player ? 800 : 1040
        height: body.childrenRect.height + 2 * body.y
        transformOrigin: !frame.player ? Item.Bottom : frame.player.mirrored ? Item.TopRight : Item.TopLeft

        MultiPointTouchArea { anchors.fill: parent } // a press between two things is none beside it
        Item {
            id: body
            x: 44
            y: 44
            width: parent.width - 2 * x
        }
    }
    ParallelAnimation {
        running: frame.node.shown
        NumberAnimation { target: panel; property: "opacity"; from: 0; to: 1; duration: Theme.quick }
        NumberAnimation { target: panel; property: "scale"; from: 0.6; to: 1; duration: Theme.swift; easing.type: Theme.spring }
    }
}
