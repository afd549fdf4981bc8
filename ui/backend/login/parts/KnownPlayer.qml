import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The portrait, level and name of the player who is already signed in.
//   `node`: a C++ `PlayerPortrait`.
//   `level`: a C++ `Text`.
Item {
    id: known

    property var node
    property var level

    visible: node.shown
    width: plate.width
    height: 168

    Rectangle {
        id: plate
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 18
        width: 118 + name.width + 64
        height: 112
        radius: height / 2
        color: "#e60a1226"
        border { color: Theme.gold; width: 3 }
    }
    Avatar {
        id: avatar
        anchors.left: parent.left
        anchors.leftMargin: -34
        anchors.verticalCenter: plate.verticalCenter
        width: 164
        portrait: known.node.control("portrait").source
        frame: known.node.control("frameImg").source || "brass"
        level: Number(known.level.text)
    }
    UiText {
        id: name
        anchors.left: avatar.right
        anchors.leftMargin: 24
        anchors.verticalCenter: plate.verticalCenter
        width: Math.min(520, measure.advanceWidth + 8)
        height: 80
        text: known.node.control("userName").text
        size: Theme.heading
        bold: true
        TextMetrics {
            id: measure
            text: name.text
            font: name.font
        }
    }
}
