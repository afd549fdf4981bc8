import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The frame of a small panel that opens over a match, such as the chat. The panel is above the match's
// buttons, or below a player's panel. It is as high as its content. A press beside the panel closes it.
//   `node`: a C++ `TalkPanel`.
//   `bottomEdge`: the y coordinate of the panel's lower edge.
//   `raised`: the height by which the panel is moved up, to be above the keyboard.
//   `topEdge`: the y coordinate of the panel's upper edge.
//   `place`: the `BoardPlace` of the page.
//   `player`: the `PlayerPanel` below which the panel opens, or null.
Item {
    id: frame

    default property alias content: body.data
    property var node
    property real raised: 0
    property Item player: null
    readonly property alias topEdge: panel.y
    readonly property alias place: place
    readonly property real bottomEdge: place.buttonsY - Theme.touchSize / 2 - 16

    anchors.fill: parent

    BoardPlace { id: place }
    Touch {
        shrinks: null
        onClicked: upperTouch.control.press()
    }
    Touch {
        id: upperTouch
        anchors.centerIn: undefined
        width: parent.width
        height: panel.y
        shrinks: null
        control: frame.node.control("closeBtn")
        clicksOnTouch: true // closes the panel even if the press becomes a drag of the striker
    }
    Panel {
        id: panel
        readonly property bool isAtRight: frame.player ? frame.player.mirrored : false
        readonly property real besidePlayer: isAtRight ? place.x + place.width - width - 8 : place.x + 8
        x: frame.player ? besidePlayer : (parent.width - width) / 2
        y: frame.player ? place.y + 8 : frame.bottomEdge - height - frame.raised
        width: frame.player ? 800 : 1040
        height: body.childrenRect.height + 2 * body.y
        transformOrigin: !frame.player ? Item.Bottom : isAtRight ? Item.TopRight : Item.TopLeft

        // Presses between the panel's buttons don't close the panel.
        MultiPointTouchArea { anchors.fill: parent }
        Item {
            id: body
            x: 44
            y: 44
            width: parent.width - 2 * x
        }
    }
    ParallelAnimation {
        running: frame.node.shown
        NumberAnimation { target: panel; property: "opacity"; from: 0; to: 1; duration: Theme.shortDuration }
        NumberAnimation { target: panel; property: "scale"; from: 0.6; to: 1; duration: Theme.mediumDuration; easing.type: Theme.spring }
    }
}
