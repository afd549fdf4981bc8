import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// All sections of the shop, one below another. The tabs at the top show the current section, and scroll to a
// section when tapped.
//   `node`: a C++ `ShopUI`.
//   `purses`: the counters of the balances, by name. Purchased coins and gems fly to them.
//   `edge`: the free space on the left and right.
Item {
    id: shop

    property var node
    property var purses
    property real edge: 32
    readonly property var panels: node.control("allContentPanels").rows
    readonly property var closed: node.control("closed")
    readonly property int calls: node.calls
    // True if the player has scrolled the list since it last scrolled automatically.
    property bool byFinger: false
    readonly property int current: {
        let at = 0
        for (let i = 1; i < heads.count; ++i)
            if (heads.itemAt(i) && heads.itemAt(i).y <= list.scrollPosition + 300) at = i
        return !byFinger ? node.goal : list.scrollPosition > list.scrollRange - 2 ? heads.count - 1 : at
    }

    function go() {
        const head = heads.itemAt(node.goal)
        if (!head) return
        byFinger = false
        ride.from = list.scrollPosition
        ride.to = Math.min(list.scrollRange, node.goal === 0 ? 0 : head.y)
        ride.restart()
    }

    // The scroll position while the shop scrolls to a section automatically.
    property real place: 0

    onPlaceChanged: list.scrollTo(place)
    onCallsChanged: go()
    Component.onCompleted: Qt.callLater(go)

    Segments {
        id: tabs
        anchors.horizontalCenter: parent.horizontalCenter
        y: 20
        width: Math.min(parent.width - 2 * shop.edge, 300 * heads.count)
        height: 152
        count: heads.count

        Repeater {
            model: shop.panels
            Segment {
                id: tab
                required property int index
                required property var node
                readonly property bool current: index === shop.current
                width: (tabs.width - 8) / Math.max(1, heads.count)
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
            ride.stop()
            shop.byFinger = true
        }

        Column {
            x: Math.max(shop.edge, (list.width - 1180) / 2)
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
                id: heads
                model: shop.panels
                ShopShelf {
                    required property var node
                    width: parent.width
                    panel: node
                    onBrought: from => flight.fly(from, from.node.fills === "gems" ? "icons/gem.png" : "icons/coin.png",
                                                  shop.purses[from.node.fills])
                }
            }
        }
    }
    NumberAnimation {
        id: ride
        target: shop
        property: "place"
        duration: Theme.longDuration
        easing.type: Easing.InOutCubic
    }
    CoinFlight {
        id: flight
        parent: shop.purses.flightLayer || shop
    }
}
