import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The screen of the daily tasks: three chests at the top, and today's tasks below.
DesignSpace {
    id: view

    readonly property var node: screen.control("page")
    readonly property var openingNode: screen.control("feast")

    Item {
        id: page
        anchors.fill: parent

        readonly property real contentWidth: Math.min(width - 2 * Theme.gap, 1120)

        Backdrop {}

        IconButton {
            id: backButton
            x: view.LayoutMirroring.enabled ? parent.width - width - Theme.gap : Theme.gap
            y: 30
            width: 116
            sign: "back"
            control: view.node.control("backBtn")
        }
        Row {
            x: view.LayoutMirroring.enabled ? 40 : parent.width - width - Theme.gap
            y: 42
            spacing: 40
            layoutDirection: view.LayoutMirroring.enabled ? Qt.RightToLeft : Qt.LeftToRight

            Counter { id: coins; width: 286; control: screen.control("coins") }
            Counter { id: gems; width: 236; control: screen.control("gems"); icon: "icons/gem.png" }
        }
        Lettering {
            id: title
            anchors.horizontalCenter: parent.horizontalCenter
            y: 156
            text: screen.control("title").text
            size: 84
            maximumWidth: page.contentWidth
        }
        ChestShelf {
            id: shelf
            anchors.horizontalCenter: parent.horizontalCenter
            y: 296
            width: page.contentWidth
            height: 500
            visible: !screen.isWaiting
        }
        Item { // the heading "Today" and the time that is left
            id: today
            anchors.horizontalCenter: parent.horizontalCenter
            y: shelf.y + shelf.height + 22
            width: page.contentWidth - 24
            height: 64
            visible: shelf.visible

            UiText {
                anchors.left: parent.left
                width: parent.width - timeLeft.width - 20
                height: parent.height
                verticalAlignment: Text.AlignVCenter
                control: screen.control("tasksText")
                size: Theme.heading
                bold: true
                color: Theme.gold
            }
            TimeLeft {
                id: timeLeft
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                control: screen.control("taskTimer")
            }
        }
        Scroller {
            anchors.horizontalCenter: parent.horizontalCenter
            y: today.y + today.height + 12
            width: page.contentWidth
            height: parent.height - y
            visible: shelf.visible
            opacity: screen.isWaiting ? 0.4 : 1

            Column {
                width: parent.width
                spacing: 14
                bottomPadding: 24

                Repeater {
                    model: view.node.control("taskItems").rows
                    TaskRow {
                        required property var node
                        required property int index
                        width: parent.width
                        task: node
                        rowIndex: index
                        onCollected: (from, gain) => points.rise(from, gain)
                    }
                }
            }
        }
        RisingPoints { id: points }
        Spinner {
            anchors.centerIn: parent
            visible: screen.isWaiting
        }
        ChestOpening {
            anchors.fill: parent
            node: view.openingNode
            onCollected: (from, currency) => {
                if (currency === "b") return // a spin of the bumper wheel has no counter here
                const isGems = currency === "g"
                flight.fly(from, isGems ? "icons/gem.png" : "icons/coin.png", isGems ? gems : coins)
            }
        }
        CoinFlight { id: flight }
    }
}
