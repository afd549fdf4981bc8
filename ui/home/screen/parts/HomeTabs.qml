import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The tabs of the home screen. A light below the tabs moves together with the pages.
//   `node`: the C++ object of the pager.
Item {
    id: bar

    property var node
    readonly property var holder: node.control("buttonHolder")
    readonly property real tabWidth: Math.min(width - 24, 1320) / Math.max(3, node.pageCount)

    // Returns the x coordinate of a tab's middle. `slot` is a fraction while the pages move.
    function tabCenter(slot) {
        return width / 2 + (LayoutMirroring.enabled ? -1 : 1) * (slot - (node.pageCount - 1) / 2) * tabWidth
    }

    height: 176
    visible: holder.shown

    Band { anchors.fill: parent; above: true }
    Card {
        x: bar.tabCenter(Math.max(0, Math.min(bar.node.pageCount - 1, bar.node.position))) - width / 2
        y: -14
        width: bar.tabWidth
        height: bar.height + 60
        chosen: true
    }
    Repeater {
        model: bar.holder.rows

        Item {
            id: tab
            required property var node
            readonly property var control: node
            readonly property bool isCurrent: node.slot === bar.node.currentSlot

            x: bar.tabCenter(node.slot) - width / 2
            width: bar.tabWidth
            height: bar.height
            visible: node.shown
            opacity: node.interactable ? 1 : 0.5

            Picture {
                id: mark
                anchors.horizontalCenter: parent.horizontalCenter
                y: tab.isCurrent ? 14 : 26
                width: 84
                height: width
                name: "signs/" + tab.node.sign + ".png"
                opacity: tab.isCurrent ? 1 : 0.6
                Behavior on y { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring } }
            }
            UiText {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 110
                width: parent.width - 8
                height: 50
                horizontalAlignment: Text.AlignHCenter
                control: tab.node.control("label")
                size: Theme.small
                color: tab.isCurrent ? Theme.gold : Theme.secondaryText
            }
            Badge {
                x: parent.width / 2 + 26
                y: 18
                width: 30
                height: 30
                count: tab.node.glow && tab.node.count === 0 ? 1 : 0
                text: ""
            }
            Badge {
                x: parent.width / 2 + 20
                y: 10
                count: tab.node.count
            }
            Rectangle { // time until new videos are available
                readonly property var countdown: tab.node.control("countdown")
                x: (parent.width - width) / 2
                y: -22 // on the edge of the bar, so that it doesn't cover the icon
                visible: countdown.shown
                width: time.implicitWidth + 28
                height: 42
                radius: height / 2
                color: Theme.deep
                border { color: Theme.border; width: 3 }

                UiText {
                    id: time
                    anchors.centerIn: parent
                    height: parent.height
                    text: parent.countdown.text
                    size: Theme.small - 2
                }
            }
            Rectangle { // number of rewards that the player can get by watching videos
                x: parent.width / 2 - 20 - width
                y: 10
                visible: tab.node.videos > 0
                width: 78
                height: 46
                radius: height / 2
                color: Theme.deep
                border { color: Theme.blue; width: 3 }

                Picture { x: 10; y: 9; width: 28; height: width; name: "signs/video.png" }
                UiText {
                    x: 38
                    width: 32
                    height: parent.height
                    horizontalAlignment: Text.AlignHCenter
                    text: tab.node.videos
                    size: Theme.small - 2
                    bold: true
                }
            }
            HomeNote {
                x: Math.max(12 - tab.x, Math.min((tab.width - width) / 2, bar.width - 12 - tab.x - width))
                y: 2 - height // above the bar, where it doesn't cover names on the page
                control: tab.node.control("callout")
            }
            Touch {
                shrinks: mark
                control: tab.node
            }
        }
    }
}
