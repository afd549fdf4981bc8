import QtQuick
import "qrc:/ui/match/board/parts"

// The panels of two players, at both ends of a PanelRow.
//   row    faces: their portraits    sides: what moves as one
Item {
    id: both

    property PanelRow row
    readonly property var faces: [first.face, second.face]
    readonly property var sides: [first, second]

    anchors.fill: parent

    PlayerPanel {
        id: first
        anchors.left: parent.left
        width: both.row.panelWidth
        height: parent.height
        node: screen.control("player1UI")
    }
    PlayerPanel {
        id: second
        anchors.right: parent.right
        width: both.row.panelWidth
        height: parent.height
        atRight: true
        node: screen.control("player2UI")

        property int pulse: screen.opponentPulse
        onPulseChanged: found.restart()
        SequentialAnimation {
            id: found
            NumberAnimation { target: second; property: "scale"; to: 1.3; duration: 100 }
            NumberAnimation { target: second; property: "scale"; to: 1; duration: 100 }
        }
    }
    Binding { target: Places; property: "panels"; value: [first, second] }
    Binding { target: Places; property: "tray1"; value: first.tray }
    Binding { target: Places; property: "tray2"; value: second.tray }
}
