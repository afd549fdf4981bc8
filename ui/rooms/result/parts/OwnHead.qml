import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player at this device: portrait, name and flag, and his level.
//   player: his state in the result    gains: what he has    boosted: experience comes twice as fast
//   badge: the level's number
Item {
    id: head

    property var player
    property var gains
    property bool boosted
    readonly property alias badge: level.badge

    height: 80

    Avatar {
        id: face
        anchors.left: parent.left
        width: 128
        portrait: head.player.control("avatar").source
        frame: head.player.control("frame").source || "brass"
    }
    LevelBar {
        id: level
        anchors.left: face.right
        anchors.leftMargin: 2
        anchors.right: parent.right
        node: head.gains
        boosted: head.boosted
    }
    Row {
        anchors.left: face.right
        anchors.leftMargin: 14
        y: 88
        spacing: 8

        UiText {
            id: name
            width: Math.min(implicitWidth, level.width - 60)
            height: 42
            control: head.player.control("name")
            size: Theme.small
            strong: true
        }
        UiText {
            height: name.height
            control: head.player.control("flag")
            size: Theme.small
        }
    }
}
