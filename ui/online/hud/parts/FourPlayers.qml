import QtQuick
import "qrc:/ui/match/board/parts"
import "qrc:/ui/matchui/hud/parts"

// The panels of two teams, at the left and right end of a `PanelRow`. The first team is that of the player at
// this device.
//   `row`: the `PanelRow`.
//   `avatars`: the portraits of all players.
//   `sides`: the panels, for animations that move a whole side.
Item {
    id: all

    property PanelRow row
    // Properties that the singleton `Places` reads.
    readonly property var panels: [own.panels[0], others.panels[0], own.panels[1], others.panels[1]]
    readonly property Item tray1: own.tray
    readonly property Item tray2: others.tray
    readonly property var avatars: panels.map(panel => panel.avatar)
    readonly property var sides: [own, others]

    anchors.fill: parent
    Component.onCompleted: Places.players = all

    PairPanel {
        id: own
        anchors.left: parent.left
        width: all.row.panelWidth
        height: parent.height
        first: screen.control("player1UI")
        second: screen.control("partnerUI")
    }
    PairPanel {
        id: others
        anchors.right: parent.right
        width: all.row.panelWidth
        height: parent.height
        atRight: true
        first: screen.control("player2UI")
        second: screen.control("secondOpponentUI")
    }
}
