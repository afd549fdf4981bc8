import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The store, a page of the home screen. It has a shelf for each kind of item, such as boards and strikers.
// Tabs scroll to the shelves.
Item {
    id: page

    readonly property var comingSoon: screen.control("comingSoon")

    Lettering {
        anchors.centerIn: parent
        visible: page.comingSoon.shown
        text: page.comingSoon.text
        size: Theme.huge
        maximumWidth: page.width - 2 * Theme.gap
    }
    // Keeps the background images of the cards in memory, so that they aren't loaded again while the list
    // scrolls.
    Repeater {
        model: ["standard", "rare", "epic", "worn"]
        Picture {
            required property string modelData
            visible: false
            width: 332
            height: 464
            asynchronous: true
            name: "store/" + modelData + ".png"
        }
    }
    AssetTabs {
        id: tabs
        visible: !page.comingSoon.shown
        z: 1
        width: parent.width
        shelves: screen.control("shelves").rows
        activeType: screen.activeType
    }
    LongList {
        id: list
        anchors.top: tabs.bottom
        anchors.bottom: parent.bottom
        width: parent.width
        node: screen.control("list")

        Repeater {
            model: screen.control("shelves").rows
            Loader {
                id: heading
                required property var node
                x: (list.width - width) / 2
                y: node.top
                active: y + 300 > list.scrollPosition && y < list.scrollPosition + list.height + 150
                sourceComponent: AssetHeading { width: Math.min(list.width, 1200); shelf: heading.node }
            }
        }
        Repeater {
            model: list.node.control("rows").rows
            Item {
                id: row
                required property var node
                readonly property real gap: Math.round(Math.min(80, (list.width - 3 * 332) / 4))
                y: node.top
                visible: node.shown

                Repeater {
                    model: row.node.control("assetCards").rows
                    Loader {
                        id: cardLoader
                        required property int index
                        required property var node
                        readonly property int column: LayoutMirroring.enabled ? 2 - index : index
                        x: Math.round(list.width / 2 + (column - 1.5) * 332 + (column - 1) * row.gap)
                        active: node.drawn
                        sourceComponent: AssetCardFace { card: cardLoader.node }
                    }
                }
            }
        }
    }
    Spinner {
        anchors.centerIn: parent
        visible: screen.control("loading").shown
    }
}
