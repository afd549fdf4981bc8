import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card for a pack in the shop: a picture, the contents, and a button with the price.
//   `pack`: a C++ `ShopItem`.
//   `purchased()`: emitted after each purchase of the pack.
Item {
    id: card

    property var pack
    readonly property var control: pack.control("shopItemButton")
    readonly property var price: pack.control("price")
    readonly property var timeLeft: pack.control("timeLeft")
    readonly property int bought: pack.bought
    // Height by which the price button extends below the picture.
    readonly property real buttonOverhang: price.shown ? 62 : 0
    signal purchased()

    onBoughtChanged: if (bought > 0) purchased()

    Photo {
        width: parent.width
        height: parent.height - card.buttonOverhang
        name: card.pack.control("shopImage").source
        decodedWidth: 700
        shadeOpacity: 0.9

        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            anchors.bottomMargin: card.buttonOverhang + 8
            width: parent.width - 40
            height: 84
            horizontalAlignment: Text.AlignHCenter
            control: card.pack.control("amount")
            size: Theme.title + 4
            bold: true
            style: Text.Raised
            styleColor: "#c0000000"
        }
    }
    Rectangle { // time until this price ends
        anchors.horizontalCenter: parent.horizontalCenter
        y: 26
        visible: card.timeLeft.shown
        width: timeText.width + 48
        height: 60
        radius: height / 2
        color: Theme.red

        UiText {
            id: timeText
            anchors.centerIn: parent
            width: Math.min(implicitWidth, card.width - 120)
            height: parent.height
            control: card.timeLeft
            size: Theme.small + 2
            bold: true
        }
    }
    NinePatch {
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - height
        width: Math.min(parent.width - 40, 330)
        height: 124
        visible: card.price.shown
        name: "button-green"
        slice: 60
        sourceHeight: 150
        opacity: card.control.interactable ? 1 : 0.5

        UiText {
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -4
            width: parent.width - 50
            height: parent.height * 0.7
            horizontalAlignment: Text.AlignHCenter
            control: card.price
            size: Theme.heading
            bold: true
            style: Text.Raised
            styleColor: "#70000000"
        }
    }
    Spinner {
        anchors.horizontalCenter: parent.horizontalCenter
        y: (parent.height - card.buttonOverhang - height) / 2 - 40
        visible: card.pack.control("loadingIcon").shown
    }
    Touch { control: card.control }
}
