import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The tabs for the store's shelves. Each tab shows an item from its shelf.
//   `shelves`: a list of the C++ shelves.
//   `activeType`: the kind of items on the visible shelf.
Item {
    id: bar

    property var shelves
    property string activeType
    readonly property real tabWidth: Math.min(width, 1300) / 5

    height: 164

    Rectangle {
        anchors.fill: parent
        color: "#f0101c3a"
    }
    Repeater {
        model: bar.shelves

        Item {
            id: tab
            required property var node
            required property int index
            readonly property var control: node.control("tab")
            readonly property bool isCurrent: node.assetType === bar.activeType
            readonly property int column: LayoutMirroring.enabled ? 4 - index : index

            x: (bar.width - 5 * bar.tabWidth) / 2 + column * bar.tabWidth
            width: bar.tabWidth
            height: bar.height

            Rectangle {
                anchors.fill: parent
                anchors.margins: 8
                visible: tab.isCurrent
                radius: 24
                color: Theme.raised
                border { color: Theme.gold; width: 3 }
            }
            Picture {
                id: mark
                anchors.horizontalCenter: parent.horizontalCenter
                y: 16
                width: 80
                height: width
                // Loaded in the background, so that the swipe to this page doesn't stutter.
                asynchronous: true
                name: ({ STRIKER: "strikers/champion.png", THEME: "board/small.png", PUCK: "discs/queen.png",
                         AVATAR: "avatars/luke.png", FRAME: "frames/dessert.png" })[tab.node.assetType]
                opacity: tab.isCurrent ? 1 : 0.75
            }
            UiText {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 98
                width: parent.width - 28
                height: 56
                horizontalAlignment: Text.AlignHCenter
                control: tab.node.control("title")
                size: Theme.small
                color: tab.isCurrent ? Theme.gold : Theme.secondaryText
            }
            Badge {
                x: parent.width / 2 + 26
                y: 14
                width: 30
                height: 30
                count: tab.node.isNew ? 1 : 0
                text: ""
            }
            Touch {
                shrinks: mark
                control: tab.control
            }
        }
    }
}
