import QtQuick
import "qrc:/ui"
import "qrc:/ui/match/board/parts"

// The room above the board for two panels, with the sign of the turn's time between them.
//   place: the board's    bolt: its tint    lift: how far that stands above the middle
//   between: what the panels leave free between them    panelWidth, height: what each panel has
Item {
    id: row

    property Item place
    property alias bolt: sign.tint
    property real lift: 0
    property real between: sign.width - 8
    readonly property real panelWidth: (width - between) / 2
    readonly property real room: place.playersEnd

    anchors.horizontalCenter: parent.horizontalCenter
    y: Math.round((room - height) / 2) + 2
    width: Math.max(1048, place.width - 16)
    // Panels lie flat, or stand where there is room for it.
    visible: Places.fall === 0 // as long as the board falls, others may fly here
    height: Math.round(room < 500 ? Math.min(270, room - 30) : Math.min(640, room * 0.86))
    transform: Translate {
        NumberAnimation on y { from: -row.room; to: 0; duration: 500; easing.type: Theme.easeIn }
    }

    Bolt {
        id: sign
        anchors.centerIn: parent
        anchors.verticalCenterOffset: -row.lift
        z: 1
    }
}
