import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// The large view of a daily gift, wrapped or unwrapped.
//   `day`: a C++ `DayReward`.
Rectangle {
    id: card

    property var day
    readonly property bool showsBox: !day.isToday || day.isWrapped

    height: 450
    radius: Theme.radius
    border { color: Theme.gold; width: 4 }
    gradient: Gradient {
        GradientStop { position: 0; color: "#7a34c4" }
        GradientStop { position: 1; color: "#1c0a3c" }
    }

    Item {
        anchors.fill: parent
        anchors.margins: 4
        clip: true
        Radiance {
            anchors.centerIn: parent
            width: 1000
            hasRays: card.showsBox
        }
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 22
        width: Math.min(parent.width - 60, heading.implicitWidth + 64)
        height: 60
        radius: 30
        color: "#c0140828"

        UiText {
            id: heading
            anchors.centerIn: parent
            text: card.day.control("dayHeadingTxt").text
            bold: true
            color: Theme.gold
        }
    }
    Loader {
        anchors.horizontalCenter: parent.horizontalCenter
        y: card.showsBox ? 106 : 92
        sourceComponent: card.showsBox ? boxView : giftView
    }
    Component {
        id: boxView
        GiftBox {
            width: 320
            hops: card.day.isWrapped
        }
    }
    Component {
        id: giftView
        Item {
            width: card.width - 80

            AssetLook {
                id: look
                anchors.horizontalCenter: qualities.visible ? undefined : parent.horizontalCenter
                width: 270
                offer: card.day
            }
            Lettering {
                anchors.horizontalCenter: look.horizontalCenter
                y: 274
                text: card.day.control("rewardNameTxt").text
                size: 52
                maximumWidth: qualities.visible ? look.width : parent.width
            }
            StrikerQualities {
                id: qualities
                anchors.right: parent.right
                y: -2
                scale: 0.9 // shrinks the bars, so that all of them fit on the card
                transformOrigin: Item.Top
                width: parent.width - look.width - 60
                node: card.day.control("qualities")
            }
        }
    }
}
