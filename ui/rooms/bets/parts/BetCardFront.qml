import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The front of a city's card, with a picture of the city, the prize, and the button that starts the search
// for a match.
//   `node`: a C++ `BetRoomItemUI`.
Item {
    id: front

    property var node

    Image { // decoded at the size at which it is drawn
        anchors.fill: parent
        anchors.margins: 11
        source: Theme.imageUrl("cities/" + front.node.city + ".jpg")
        sourceSize: Qt.size(Theme.devicePixels(width), Theme.devicePixels(height))
        fillMode: Image.PreserveAspectCrop
    }
    Rectangle {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 11 }
        height: parent.height * 0.42
        gradient: Gradient {
            GradientStop { position: 0; color: "#00060b1a" }
            GradientStop { position: 0.3; color: "#78060b1a" }
            GradientStop { position: 0.8; color: "#d8060b1a" }
        }
    }
    PictureFrame { anchors.fill: parent }
    Touch {
        control: front.node.control("betBtn")
        shrinks: betButton
        chargesFee: true
    }
    TokenCount {
        anchors.left: parent.left
        anchors.leftMargin: 40
        y: 96
        control: front.node.control("tokens")
    }
    IconButton {
        anchors.right: parent.right
        anchors.rightMargin: 34
        y: 82
        width: 108
        sign: "info"
        looksEnabled: true
        control: front.node.control("chestInfoBtn")
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: prize.top
        anchors.bottomMargin: -6
        width: parent.width - 200
        height: 60
        horizontalAlignment: Text.AlignHCenter
        control: front.node.control("prizeText")
        size: Theme.heading - 4
        style: Text.Raised
        styleColor: "#c0000000"
    }
    Row {
        id: prize
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: betButton.top
        anchors.bottomMargin: 16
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
            maximumWidth: 500
        }
    }
    BetButton {
        id: betButton
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 56
        width: parent.width - 150
        node: front.node
    }
}
