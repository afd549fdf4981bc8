import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The map of all levels: a road that winds down through blocks with different scenery. A block's position
// depends only on its number, so nothing moves when blocks are created or removed.
DesignSpace {
    id: view

    readonly property var scroll: screen.control("scroll")
    readonly property real topSpace: screen.guiding ? 130 : 110 // space above the first block
    // The y coordinate of the map that is in the middle of the view. When the window changes its size, the
    // map scrolls back to it.
    property real middleY: levelPosition(screen.opensAt).y
    // Index of the block in the middle of the view.
    readonly property int visibleBlock: Math.max(0, Math.min(screen.blocks - 1, Math.floor((middleY - topSpace) / levelRoad.blockHeight)))
    // Index of the block that C++ wants to be visible.
    readonly property int requestedBlock: Math.round(scroll.value)
    readonly property var layoutSizes: [list.height, list.scrollRange, Theme.scale]
    property bool isScrollReady: false

    // Returns the position of a level on the map. `level` is its index, counted from the first block.
    function levelPosition(level) {
        const inBlock = levelRoad.levelPositions[level % 16]
        return Qt.point(list.width / 2 + inBlock.x, topSpace + Math.floor(level / 16) * levelRoad.blockHeight + inBlock.y)
    }
    function restorePosition() { list.scrollTo(middleY - list.height / 2) }
    function scrollToRequestedBlock() {
        if (requestedBlock !== visibleBlock) middleY = topSpace + (requestedBlock + 0.5) * levelRoad.blockHeight
        restorePosition()
    }

    onVisibleBlockChanged: if (list.moving) scroll.slide(visibleBlock)
    onRequestedBlockChanged: if (isScrollReady && requestedBlock !== visibleBlock && !list.moving) scrollToRequestedBlock()
    onLayoutSizesChanged: Qt.callLater(restorePosition)
    Component.onCompleted: {
        scrollToRequestedBlock()
        isScrollReady = true
    }

    LevelRoad { id: levelRoad }
    Timer { // reports the visible block again, in case a popup blocked the first report
        running: view.requestedBlock !== view.visibleBlock
        repeat: true
        interval: 100
        onTriggered: view.scroll.slide(view.visibleBlock)
    }
    Loader { // background beside the map, or instead of it if there are no levels
        anchors.fill: parent
        active: screen.blocks === 0 || view.width / view.factor > levelRoad.groundWidth + 1
        sourceComponent: Item { Backdrop {} }
    }
    Scroller {
        id: list
        readonly property var control: view.scroll
        anchors.top: head.bottom
        anchors.bottom: parent.bottom
        width: parent.width
        locked: screen.guiding
        onScrollPositionChanged: if (moving) view.middleY = scrollPosition + height / 2

        Item {
            width: list.width
            height: view.topSpace + screen.blocks * levelRoad.blockHeight
            // The map isn't mirrored for languages that are written from right to left.
            LayoutMirroring.enabled: false
            LayoutMirroring.childrenInherit: true

            Repeater {
                model: screen.control("contectView").rows
                LevelBlock {
                    y: view.topSpace + node.index * levelRoad.blockHeight
                    z: node.index // draws a block's header over the end of the previous block
                    width: list.width
                    road: levelRoad
                    topSpace: node.index === 0 ? view.topSpace : 0
                    isLast: node.index === screen.blocks - 1
                    visibleTop: list.scrollPosition - y
                    visibleHeight: list.height
                    isScrolling: list.moving
                    isDimmed: screen.guiding
                }
            }
            LevelMarker {
                readonly property point position: view.levelPosition(screen.current)
                x: position.x
                y: position.y
                z: screen.blocks
                visible: button.shown && y > list.scrollPosition - 400 && y < list.scrollPosition + list.height + 400
                button: screen.control("CurrentLevelBtn")
                offset: screen.guiding ? Qt.point(0, -200) : levelRoad.markerOffset(screen.current % 16)
                portrait: screen.control("portrait").source
                frame: screen.control("frameImg").source || "brass"
                guiding: screen.guiding
            }
        }
    }
    Item {
        id: head
        readonly property real side: Math.max(Theme.margin, (width - 1160) / 2)
        width: parent.width
        height: 216

        Band { anchors.fill: parent }
        MultiPointTouchArea { anchors.fill: parent }
        IconButton {
            anchors.left: parent.left
            anchors.leftMargin: head.side
            anchors.verticalCenter: parent.verticalCenter
            width: 124
            sign: "back"
            control: screen.control("BackBtn")
        }
        Lettering {
            anchors.centerIn: parent
            text: screen.control("title").text
            size: Theme.title + 16
            maximumWidth: 400
        }
        Rectangle {
            anchors.right: parent.right
            anchors.rightMargin: head.side - 12
            anchors.verticalCenter: parent.verticalCenter
            visible: screen.control("starsText").shown
            width: 256
            height: 76
            radius: 38
            color: Theme.night
            border { color: Theme.border; width: 2 }

            Picture {
                id: star
                anchors.left: parent.left
                anchors.leftMargin: -28
                anchors.verticalCenter: parent.verticalCenter
                anchors.verticalCenterOffset: -3
                width: 96
                height: width
                name: "icons/star-gold.png"
            }
            UiText {
                anchors { left: star.right; right: parent.right; rightMargin: 16 }
                height: parent.height
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("starsText")
                bold: true
            }
        }
    }
}
