import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The background of a player's or a team's panel. Its edge is golden during their turn.
//   `isTimeShort`: the edge blinks red, because the time of the turn is almost up.
Card {
    id: card

    property bool isTimeShort: false

    Rectangle {
        id: alarm
        anchors.fill: parent
        anchors.margins: -2
        visible: card.isTimeShort
        radius: 32
        color: "transparent"
        border.color: Theme.red
        border.width: 8
        NumberAnimation on opacity {
            running: alarm.visible
            loops: Animation.Infinite
            from: 1
            to: 0.2
            duration: 1000
            easing.type: Easing.InQuad
        }
    }
}
