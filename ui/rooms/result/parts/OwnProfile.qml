import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The portrait, name, flag and level of the player at this device, on the result screen.
//   `player`: a C++ `PlayerPortrait`.
//   `flag`: a C++ `Text`.
//   `gains`: a C++ `PlayerGains`.
//   `boosted`: true if a booster has doubled the experience.
//   `badge`: the item with the number of the level.
Item {
    id: head

    property var player
    property var flag
    property var gains
    property bool boosted
    readonly property alias badge: level.badge

    height: 132

    Avatar {
        id: avatar
        anchors.left: parent.left
        anchors.verticalCenter: parent.verticalCenter
        width: 128
        portrait: head.player.control("portrait").source
        frame: head.player.control("frameImg").source
    }
    LevelBar {
        id: level
        anchors.left: avatar.right
        anchors.leftMargin: 2
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        // In front of the name. The level's badge covers the name for a moment when the player reaches a new
        // level.
        z: 1
        node: head.gains
        boosted: head.boosted
    }
    Row {
        anchors.left: avatar.right
        anchors.leftMargin: 14
        y: -6
        spacing: 8

        UiText {
            id: name
            width: Math.min(implicitWidth, level.width - 60)
            height: 54
            control: head.player.control("userName")
            size: Theme.small
            bold: true
        }
        UiText {
            height: name.height
            control: head.flag
            size: Theme.small
        }
    }
}
