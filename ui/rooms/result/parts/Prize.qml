import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What a winner gets, on a golden ribbon.
//   control: a Text's state    coin: where its coins are
Picture {
    id: prize

    property var amount
    readonly property alias coin: coin

    width: 546
    height: 126
    name: "ui/ribbon-gold.png"

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 7
        height: 88
        spacing: 14

        Picture {
            id: coin
            anchors.verticalCenter: parent.verticalCenter
            width: 108
            height: width
            name: "icons/coin.png"
        }
        UiText {
            height: parent.height
            control: prize.amount
            size: Theme.title + 8
            strong: true
            color: "#5c0716"
            style: Text.Raised
            styleColor: "#90fff4d0"
        }
    }
}
