import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The strikers to choose from, on the base line. The one in the middle can be taken, or unlocked with videos.
//   node: the carousel's state    cards: the list of strikers
Item {
    id: row

    property var node
    property var cards

    Photo {
        id: line
        width: parent.width
        height: parent.height - 62
        name: "chooser/base-line.jpg"
        shade: 0

        CardRow {
            id: list

            anchors.fill: parent
            anchors.margins: 12
            clip: true
            node: row.node
            pitch: 270
            beside: Qt.size(220, 260)
            model: row.cards.rows

            delegate: Item {
                id: card
                required property var node
                required property int index
                readonly property real place: list.place(card)
                readonly property real away: Math.min(1, Math.abs(place))
                readonly property bool locked: node.state < 2

                width: list.pitch
                height: list.height

                StrikerFace {
                    x: parent.width / 2
                    y: parent.height / 2
                    diameter: 250
                    look: card.node.picture
                    yaw: card.place * list.pitch / 4 // it rolls in
                    scale: 1 - 0.38 * card.away
                }
                Picture {
                    anchors.centerIn: parent
                    visible: card.locked
                    width: 120
                    height: width
                    scale: 1 - 0.38 * card.away
                    name: "ui/round-blue.png"
                    Picture {
                        anchors.centerIn: parent
                        width: 62
                        height: width
                        name: "signs/lock.png"
                    }
                }
            }
        }
        IconButton {
            anchors.left: parent.left
            anchors.leftMargin: line.width * 0.0726 - width / 2 + 1
            anchors.verticalCenter: parent.verticalCenter
            width: 112
            sign: "back"
            control: row.node.control("LeftButton")
        }
        IconButton {
            anchors.right: parent.right
            anchors.rightMargin: line.width * 0.0726 - width / 2 + 1
            anchors.verticalCenter: parent.verticalCenter
            width: 112
            sign: "forward"
            control: row.node.control("RightButton")
        }
    }
    Repeater { // what can be done with the one in the middle, on the frame's lower edge
        model: row.cards.rows
        Item {
            id: foot
            required property var node
            required property int index

            anchors.horizontalCenter: parent.horizontalCenter
            y: line.height - height / 2 - 4
            width: 260
            height: 124
            visible: index === list.currentIndex && list.currentItem !== null && list.currentItem.away < 0.3

            Picture {
                anchors.centerIn: parent
                visible: foot.node.state === 3
                width: 124
                height: width
                name: "ui/round-green.png"
                Picture {
                    anchors.centerIn: parent
                    width: 62
                    height: width
                    name: "signs/check.png"
                }
            }
            IconButton {
                anchors.centerIn: parent
                width: 124
                face: "gold"
                sign: "check"
                control: foot.node.control("useBtn")

                SequentialAnimation on scale {
                    running: foot.visible && foot.node.state === 2
                    loops: Animation.Infinite
                    NumberAnimation { to: 1.1; duration: 500; easing.type: Easing.InOutSine }
                    NumberAnimation { to: 1; duration: 500; easing.type: Easing.InOutSine }
                }
            }
            UiButton {
                anchors.centerIn: parent
                width: 240
                height: 120
                control: foot.node.control("AdsBtn")
                caption: foot.node.control("addCounterText")
                visible: control.shown && !foot.node.adLoadingObj
                style: Theme.secondary
                sign: "video"
            }
            Spinner {
                anchors.centerIn: parent
                width: 110
                visible: foot.node.adLoadingObj
            }
        }
    }
}
