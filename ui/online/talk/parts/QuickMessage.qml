import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A button that sends a ready-made chat message.
//   `node`: a C++ `QuickMessage`.
Item {
    id: message

    required property var node

    height: 124

    Card {
        anchors.fill: parent
        anchors.margins: 6
    }
    UiText {
        anchors.fill: parent
        anchors.margins: 20
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        lineHeight: 0.9
        control: message.node.control("text")
        size: Theme.small + 2
        bold: true
        color: message.node.isSent ? Theme.gold : Theme.text
    }
    Touch { control: message.node.control("button"); minimumSize: 0 }
}
