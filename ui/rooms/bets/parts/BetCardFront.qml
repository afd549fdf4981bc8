import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The city, the prize, and the button that leads to the table.
//   node: a BetRoomItemUI's state
Item {
    id: front

    property var node
    readonly property var missing: node.control("missing")

    Image { // decoded as large as it is seen: moving it is then copying it
        anchors.fill: parent
        anchors.margins: 11
        source: Theme.art("chooser/carrom.jpg")
        sourceSize: Qt.size(Theme.sharp(width), Theme.sharp(height))
        fillMode: Image.PreserveAspectCrop
    }
    Rectangle {
        anchors.fill: parent
        anchors.margins: 11
        gradient: Gradient {
            GradientStop { position: 0.5; color: "#00060b1a" }
            GradientStop { position: 0.85; color: "#d8060b1a" }
        }
    }
    NinePatch {
        anchors.fill: parent
        name: "picture"
        slice: 70
        margin: 20
    }
    Touch {
        control: front.node.control("betBtn")
        moves: way
    }
    Lettering {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 54
        text: front.node.control("itemName").text
        size: Theme.huge
        widest: parent.width - 320
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: way.top
        anchors.bottomMargin: 20
        spacing: 16

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 130
            height: width
            name: "icons/coin.png"
        }
        Lettering {
            anchors.verticalCenter: parent.verticalCenter
            text: front.node.control("winAmount").text
            size: 130
            widest: 500
        }
    }
    UiButton {
        id: way
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 60
        width: parent.width - 160
        height: 160
        style: front.missing.shown ? Theme.secondary : Theme.primary
        sign: front.missing.shown ? "lock" : "play"
        text: front.missing.shown ? front.missing.text : front.node.control("betAmount").text
        onClicked: front.node.control("betBtn").press()
    }
    IconButton {
        anchors.right: parent.right
        anchors.rightMargin: 36
        y: 40
        width: 110
        sign: "info"
        control: front.node.control("chestInfoBtn")
        lit: true
    }
}
