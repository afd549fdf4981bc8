import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The strikers to choose from, on the base line. The one in the middle can be taken, or unlocked with videos.
//   node: the carousel's state    cards: the list of strikers
Item {
    id: row

    property var node
    property var cards
    readonly property var drag: node.control("drag")
    readonly property int ways: node.ways

    onWaysChanged: list.go()

    Photo {
        id: line
        width: parent.width
        height: parent.height - 62
        name: "chooser/base-line.jpg"
        shade: 0

        ListView {
            id: list

            property var control: row.drag
            readonly property real pitch: 270

            function go() {
                const way = row.node.way // 0 jump, 1 glide, 2 sweep, 3 entrance
                highlightMoveDuration = way === 0 ? 0 : way === 2 ? 1000 * row.node.seconds : Theme.calm
                currentIndex = row.node.selectedCardIndex
                if (way === 3) entrance.restart()
            }

            anchors.fill: parent
            anchors.margins: 12
            clip: true
            orientation: ListView.Horizontal
            model: row.cards.rows
            cacheBuffer: 10000
            preferredHighlightBegin: (width - pitch) / 2
            preferredHighlightEnd: (width + pitch) / 2
            highlightRangeMode: ListView.StrictlyEnforceRange
            snapMode: ListView.SnapToItem
            interactive: row.drag.interactable
            onMovementStarted: row.drag.grab()
            onCurrentIndexChanged: if (moving) row.drag.slide(currentIndex)
            onMovementEnded: row.drag.letGo()
            onWidthChanged: { // a resized list forgets where it was going
                highlightMoveDuration = 0
                currentIndex = row.node.selectedCardIndex
                positionViewAtIndex(currentIndex, ListView.SnapPosition)
            }
            Component.onCompleted: go()

            NumberAnimation on x {
                id: entrance
                running: false
                from: list.pitch
                to: 12
                duration: 2 * Theme.calm
                easing.type: Theme.spring
            }

            // In the list itself, so that a finger that moves on drags it.
            component Neighbour: Item {
                property alias control: touch.control
                anchors.centerIn: parent
                width: 220
                height: 260
                Touch { id: touch; moves: null }
            }
            Neighbour { parent: list; anchors.horizontalCenterOffset: -list.pitch; control: row.node.control("LeftCard") }
            Neighbour { parent: list; anchors.horizontalCenterOffset: list.pitch; control: row.node.control("RightCard") }

            delegate: Item {
                id: card
                required property var node
                required property int index
                // 0 in the middle, 1 for a neighbour
                readonly property real away: Math.min(1, Math.abs(x + width / 2 - list.contentX - list.width / 2) / width)
                readonly property bool locked: node.state < 2

                width: list.pitch
                height: list.height

                StrikerFace {
                    x: parent.width / 2
                    y: parent.height / 2
                    diameter: 250
                    look: card.node.picture
                    yaw: (card.x + card.width / 2 - list.contentX - list.width / 2) / 4 // it rolls in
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
