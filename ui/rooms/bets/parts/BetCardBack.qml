import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What kind of city it is, and what is played for there.
//   node: a BetRoomItemUI's state
Item {
    id: back

    property var node

    Panel { anchors.fill: parent }
    Column {
        anchors.centerIn: parent
        width: parent.width - 140
        spacing: 40

        UiText {
            width: parent.width
            height: 120
            horizontalAlignment: Text.AlignHCenter
            control: back.node.control("itemName")
            size: Theme.huge
            strong: true
            color: Theme.gold
        }
        UiText {
            width: parent.width
            height: 200
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: back.node.control("about")
            size: Theme.heading
        }
        Repeater {
            model: ["rules", "betAmount", "prize", "chests"]
            UiText {
                required property string modelData
                width: parent.width
                height: 90
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: back.node.control(modelData)
                size: Theme.body + 4
            }
        }
    }
    Touch {
        control: back.node.control("infoPanel")
        moves: null
    }
}
