import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A large picture of the pack on sale, with its contents and price.
//   `item`: a C++ `ShopItem`.
Column {
    id: offer

    property var item
    readonly property var banner: screen.control("limitedHours")
    readonly property var price: item.control("price")
    readonly property int bought: item.bought

    onBoughtChanged: if (bought > 0) sparks.start()

    spacing: 24

    Item {
        width: parent.width
        height: 640

        Photo {
            id: photo
            anchors.fill: parent
            name: offer.item.control("shopImage").source
            shadeOpacity: 0.9

            Glint { pause: 2600; inset: 14 }
        }
        Repeater { // stars that glitter on the gold
            model: [[0.36, 0.20, 150], [0.70, 0.34, 110], [0.20, 0.52, 90], [0.58, 0.12, 80], [0.84, 0.55, 120]]
            Picture {
                id: star
                required property var modelData
                required property int index
                x: photo.width * modelData[0] - width / 2
                y: photo.height * modelData[1] - height / 2
                width: modelData[2]
                height: width
                name: "ui/twinkle.png"
                scale: 0
                SequentialAnimation on scale {
                    running: offer.visible
                    loops: Animation.Infinite
                    PauseAnimation { duration: 300 + star.index * 420 }
                    NumberAnimation { to: 1; duration: 260; easing.type: Easing.OutQuad }
                    NumberAnimation { to: 0; duration: 340; easing.type: Easing.InQuad }
                    PauseAnimation { duration: 2300 - star.index * 420 }
                }
            }
        }
        LiveNote {
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: 30
            control: screen.control("timerView")
            sign: "clock"
        }
        Picture { // the sale's banner keeps its proportions in this area
            anchors.left: parent.left
            anchors.top: parent.top
            anchors.margins: 30
            visible: offer.banner.source !== ""
            width: 300
            height: 110
            name: offer.banner.source
        }
        Lettering {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 40
            text: offer.item.control("amount").text
            size: 132
            maximumWidth: parent.width - 80
        }
        Sparks {
            id: sparks
            anchors.centerIn: parent
            radius: 420
        }
    }
    UiText {
        width: parent.width
        height: 56
        horizontalAlignment: Text.AlignHCenter
        control: screen.control("usualPrice")
        color: Theme.secondaryText
    }
    UiButton {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 560
        control: offer.item.control("shopItemButton")
        caption: offer.price
        style: Theme.positive
        size: Theme.title

        Spinner {
            anchors.centerIn: parent
            visible: offer.item.control("loadingIcon").shown
        }
    }
}
