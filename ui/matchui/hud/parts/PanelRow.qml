import QtQuick
import "qrc:/ui"
import "qrc:/ui/match/board/parts"

// The area above the board for two panels, with the turn indicator between them.
//   `place`: the `BoardPlace` of the page.
//   `bolt`: the colour of the turn indicator, see `Bolt`.
//   `lift`: how far the turn indicator is above the middle of the area.
//   `between`: the free width between the panels.
//   `panelWidth`, `height`: the size of each panel.
Item {
    id: row

    property Item place
    property alias bolt: sign.tint
    property real lift: 0
    property real between: sign.width - 8
    readonly property real panelWidth: (width - between) / 2
    readonly property real availableHeight: place.playersEnd

    anchors.horizontalCenter: parent.horizontalCenter
    y: Math.round((availableHeight - height) / 2) + 2
    width: Math.max(1048, place.width - 16)
    // Hidden while the board falls onto the table. In online matches, the cards of the versus screen are
    // visible instead.
    visible: Places.fall === 0
    // The panels are flat if the area above the board is lower than 500 pixels. Otherwise they are tall.
    height: Math.round(availableHeight < 500 ? Math.min(270, availableHeight - 30) : Math.min(640, availableHeight * 0.86))
    transform: Translate {
        NumberAnimation on y { from: -row.availableHeight; to: 0; duration: 500; easing.type: Theme.easeIn }
    }

    Bolt {
        id: sign
        anchors.centerIn: parent
        anchors.verticalCenterOffset: -row.lift
        z: 1
    }
}
