import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// All sections of the shop, one below another. The tabs at the top show the current section, and scroll to a
// section when tapped.
//   `node`: a C++ `ShopUI`.
//   `purses`: the counters of the balances, by name. Purchased coins and gems fly to them.
//   `sideMargin`: the free space on the left and right.
Item {
    id: shop

    property var node
    property var purses
    property real sideMargin: 32
    readonly property var panels: node.control("allContentPanels").rows
    readonly property var closed: node.control("closed")
    readonly property int calls: node.calls
    // True if the player has scrolled the list since it last scrolled automatically.
    property bool isScrolledByPlayer: false
    readonly property int current: {
        if (!isScrolledByPlayer) return node.goal
        const isAtEnd = list.scrollPosition > list.scrollRange - 2
        if (isAtEnd) return shelves.count - 1
        let topShelf = 0
        for (let i = 1; i < shelves.count; ++i)
            if (shelves.itemAt(i) && shelves.itemAt(i).y <= list.scrollPosition + 300) topShelf = i
        return topShelf
    }

    function scrollToGoal() {
        const shelf = shelves.itemAt(node.goal)
        if (!shelf) return
        isScrolledByPlayer = false
        autoScroll.from = list.scrollPosition
        autoScroll.to = Math.min(list.scrollRange, node.goal === 0 ? 0 : shelf.y)
        autoScroll.restart()
    }

    // The scroll position while the shop scrolls to a section automatically.
    property real autoScrollPosition: 0

    onAutoScrollPositionChanged: list.scrollTo(autoScrollPosition)
    onCallsChanged: scrollToGoal()
    Component.onCompleted: Qt.callLater(scrollToGoal)

    Segments {
        id: tabs
        anchors.horizontalCenter: parent.horizontalCenter
        y: 20
        width: Math.min(parent.width - 2 * shop.sideMargin, 300 * shelves.count)
        height: 152
        count: shelves.count

        Repeater {
            model: shop.panels
            Segment {
                id: tab
                required property int index
                required property var node
                readonly property bool current: index === shop.current
                width: (tabs.width - 8) / Math.max(1, shelves.count)
                height: tabs.height
                control: node.control("tab")
                chosen: current

                Column {
                    Picture {
                        anchors.horizontalCenter: parent.horizontalCenter
                        width: 64
                        height: width
                        name: tab.node.icon
                    }
                    UiText {
                        width: tab.width - 34
                        height: 52
                        horizontalAlignment: Text.AlignHCenter
                        control: tab.node.control("title")
                        size: Theme.small
                        bold: true
                        color: tab.current ? Theme.textOnGold : Theme.text
                    }
                }
            }
        }
    }
    Scroller {
        id: list
        y: tabs.y + tabs.height + 16
        width: parent.width
        height: parent.height - y
        onMovingChanged: if (moving) {
            autoScroll.stop()
            shop.isScrolledByPlayer = true
        }

        Column {
            x: Math.max(shop.sideMargin, (list.width - 1180) / 2)
            width: list.width - 2 * x

            UiText {
                width: parent.width
                height: 110
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: shop.closed
                color: Theme.secondaryText
            }
            Repeater {
                id: shelves
                model: shop.panels
                ShopShelf {
                    required property var node
                    width: parent.width
                    panel: node
                    onPurchased: from => flight.fly(from, from.node.fills === "gems" ? "icons/gem.png" : "icons/coin.png",
                                                    shop.purses[from.node.fills])
                }
            }
        }
    }
    NumberAnimation {
        id: autoScroll
        target: shop
        property: "autoScrollPosition"
        duration: Theme.longDuration
        easing.type: Easing.InOutCubic
    }
    CoinFlight {
        id: flight
        parent: shop.purses.flightLayer || shop
    }
}
