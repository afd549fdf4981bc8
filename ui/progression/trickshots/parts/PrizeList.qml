import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The prizes of the three circles, side by side. The prize of the small circle is the last.
//   `circles`: a list of C++ `SuperShotManager::Circle` objects.
//   `hitIndex`: the index of the circle that was hit, or -1.
//   `isCollected`: true if the player has collected the prize.
Row {
    id: list

    property var circles
    property int hitIndex: -1
    property bool isCollected: false
    readonly property real cardWidth: (width - 2 * spacing) / 3

    spacing: 18

    Repeater {
        model: list.circles.rows
        Card {
            id: card
            required property var node
            required property int index

            width: list.cardWidth
            height: list.height
            chosen: list.hitIndex === index || (list.hitIndex < 0 && index === 2)

            // A tall card shows the prize below the circle, a low one beside it.
            readonly property bool isTall: height > 190
            readonly property bool hasName: nameText.text !== ""
            readonly property real circleWidth: Math.min(height - 36, [112, 92, 74][index])

            Picture {
                id: circle
                readonly property real sideMargin: 22 + (112 - width) / 2
                readonly property real besideText: LayoutMirroring.enabled ? parent.width - width - sideMargin : sideMargin
                x: card.isTall ? (parent.width - width) / 2 : besideText
                y: card.isTall ? 8 + (112 - height) / 2 : (parent.height - height) / 2
                width: card.circleWidth
                height: width
                name: "tricks/" + ["large", "middle", "small"][card.index] + ".png"

                Picture {
                    anchors.centerIn: parent
                    width: 72
                    height: width
                    visible: list.isCollected && card.chosen
                    name: "signs/check.png"
                    scale: 0
                    SequentialAnimation on scale {
                        running: list.isCollected && card.chosen
                        PropertyAction { value: 0 }
                        PauseAnimation { duration: 1000 }
                        NumberAnimation { from: 0; to: 1; duration: 1000; easing.type: Theme.spring }
                    }
                }
            }
            Row {
                anchors.right: parent.right
                anchors.bottom: parent.bottom
                anchors.rightMargin: card.isTall ? (parent.width - width) / 2 : 26
                anchors.bottomMargin: card.hasName ? 26 : 0
                height: card.isTall ? 84 : parent.height
                spacing: 10

                Picture {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 60
                    height: width
                    control: card.node.control("picture")
                }
                UiText {
                    height: parent.height
                    width: Math.min(implicitWidth, card.width - (card.isTall ? 110 : 224))
                    control: card.node.control("amount")
                    size: Theme.heading
                    bold: true
                }
            }
            UiText {
                id: nameText
                anchors.right: parent.right
                anchors.bottom: parent.bottom
                anchors.rightMargin: card.isTall ? (parent.width - width) / 2 : 26
                width: Math.min(implicitWidth, card.width - (card.isTall ? 24 : 130))
                height: 60
                control: card.node.control("called")
                size: Theme.small
                color: Theme.secondaryText
            }
        }
    }
}
