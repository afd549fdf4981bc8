import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's marker on the map: a portrait on a pin that points to this item's position and moves up and
// down.
//   `button`: the C++ `Button` that a tap on the marker presses.
//   `offset`: the distance from this item's position to the middle of the portrait.
//   `portrait`, `frame`: see `Avatar`.
//   `guiding`: shows an arrow instead of the portrait.
Item {
    id: marker

    property var button
    property point offset
    property alias portrait: avatar.portrait
    property alias frame: avatar.frame
    property bool guiding: false
    property real bobProgress: 0

    SequentialAnimation on bobProgress {
        running: marker.visible
        loops: Animation.Infinite
        NumberAnimation { to: 1; duration: marker.guiding ? 450 : 750; easing.type: Easing.InOutSine }
        NumberAnimation { to: 0; duration: marker.guiding ? 450 : 750; easing.type: Easing.InOutSine }
    }

    Item {
        readonly property var control: marker.button
        readonly property real distanceFactor: 1 + marker.bobProgress * (marker.guiding ? 0.375 : 0.08)
        x: marker.offset.x * distanceFactor - width / 2
        y: marker.offset.y * distanceFactor - height / 2
        width: 150
        height: width

        Item {
            anchors.fill: parent
            visible: !marker.guiding

            Item {
                anchors.centerIn: parent
                rotation: Math.atan2(marker.offset.x, -marker.offset.y) * 180 / Math.PI + 45
                Rectangle {
                    width: 76
                    height: width
                    radius: 6
                    antialiasing: true
                    color: Theme.gold
                    border { color: Theme.secondaryTextOnWood; width: 2 }
                }
            }
            Avatar { id: avatar; anchors.centerIn: parent; width: 176 }
        }
        Picture {
            anchors.centerIn: parent
            width: 200
            height: width
            name: marker.guiding ? "map/arrow.png" : ""
        }
        Touch { control: marker.button }
    }
}
