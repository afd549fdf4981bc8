import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A panel with the cities where chests can be won. Below them are the items, such as strikers, that a chest
// of the chosen city can contain.
//   `node`: a C++ `ChestCities`.
//   `title`: a C++ `Text`.
Item {
    id: shelf

    property var node
    property var title

    // Minimum height of the panel. Any additional height makes the pictures of the cities larger.
    property real minimumHeight
    readonly property real cityHeight: 256 + height - minimumHeight

    Panel { anchors.fill: parent }
    Lettering { // centred vertically, because some scripts have higher lines
        anchors.horizontalCenter: parent.horizontalCenter
        y: 68 - height / 2
        text: shelf.title.text
        size: Theme.heading
        maximumWidth: parent.width - 160
    }
    Row {
        id: cities
        anchors.horizontalCenter: parent.horizontalCenter
        y: 108
        spacing: 16

        Repeater {
            id: cityCards
            model: shelf.node.control("cities").rows

            Item {
                id: city
                required property var node
                visible: node.shown
                width: Math.floor((shelf.width - 88) / Math.max(5, cityCards.count)) - 16
                height: shelf.cityHeight

                Card { anchors.fill: parent; anchors.margins: -4; chosen: city.node.chosen }
                Image {
                    id: photo
                    anchors.fill: parent
                    anchors.margins: 8
                    anchors.bottomMargin: 62
                    source: Theme.imageUrl("cities/" + city.node.city + ".jpg")
                    sourceSize: Qt.size(Theme.devicePixels(width), Theme.devicePixels(height))
                    fillMode: Image.PreserveAspectCrop
                    // Loaded in the background, so that the swipe to this page doesn't stutter.
                    asynchronous: true
                    opacity: city.node.chosen ? 1 : 0.7
                }
                ChestLook {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: photo.y + photo.height - height + 14
                    width: Math.min(parent.width - 30, 116 + (shelf.cityHeight - 256) * 0.3)
                    height: width
                    kind: city.node.chestType
                    asynchronous: true
                }
                UiText {
                    y: parent.height - 60
                    width: parent.width
                    height: 56
                    horizontalAlignment: Text.AlignHCenter
                    control: city.node.control("name")
                    size: Theme.small
                    color: city.node.chosen ? Theme.gold : Theme.text
                }
                Touch { control: city.node.control("button"); shrinks: city }
            }
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 142 + shelf.cityHeight
        spacing: 16

        Repeater {
            model: shelf.node.control("finds").rows
            ChestItem {
                required property var node
                visible: node.shown
                width: Math.floor((shelf.width - 88) / 5) - 16
                item: node
            }
        }
    }
    UiText {
        x: 80
        y: 180 + shelf.cityHeight
        width: parent.width - 160
        height: 150
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        control: shelf.node.control("allFound")
        size: Theme.heading
        color: Theme.gold
    }
}
