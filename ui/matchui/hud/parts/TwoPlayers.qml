import QtQuick
import "qrc:/ui/match/board/parts"

// The panels of two players, at the left and right end of a `PanelRow`.
//   `row`: the `PanelRow`.
//   `turnScale`, `turnScaleDuration`: see `PlayerPlate`.
//   `avatars`: the portraits of both players.
//   `sides`: the panels, for animations that move a whole side.
Item {
    id: both

    property PanelRow row
    property real turnScale: 1.3
    property int turnScaleDuration: 300
    readonly property var avatars: [first.avatar, second.avatar]
    readonly property var sides: [first, second]
    // Properties that the singleton `Places` reads.
    readonly property var panels: sides
    readonly property Item tray1: first.tray
    readonly property Item tray2: second.tray

    anchors.fill: parent
    Component.onCompleted: Places.players = both

    PlayerPanel {
        id: first
        anchors.left: parent.left
        width: both.row.panelWidth
        height: parent.height
        node: screen.control("player1UI")
        turnScale: both.turnScale
        turnScaleDuration: both.turnScaleDuration
    }
    PlayerPanel {
        id: second
        anchors.right: parent.right
        width: both.row.panelWidth
        height: parent.height
        atRight: true
        node: screen.control("player2UI")
        turnScale: both.turnScale
        turnScaleDuration: both.turnScaleDuration

        property int pulse: screen.opponentPulse
        onPulseChanged: found.restart()
        SequentialAnimation {
            id: found
            NumberAnimation { target: second; property: "scale"; to: 1.3; duration: 100 }
            NumberAnimation { target: second; property: "scale"; to: 1; duration: 100 }
        }
    }
}
