import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The shots left in a level, as a number and as a row of strikers. A miss costs one shot and a foul two, but
// a successful shot is free. The panel shows this cost for a moment after each shot.
//   `node`: the C++ `GameUI_Level`.
NinePatch {
    id: rack

    property var node
    readonly property int count: node.totalLife
    readonly property var freeShotText: node.control("freeShot")
    // The number of hollows for the strikers, at most 14.
    readonly property int hollowCount: Math.max(1, Math.min(14, node.mostLife))
    readonly property int rows: hollowCount > 6 && hollows.height > 120 ? 2 : 1
    readonly property int columns: Math.ceil(hollowCount / rows)
    readonly property real hollowDistance: Math.min((width - number.width - 44) / columns, hollows.height / rows, 132)
    // Strikers with little space are larger than their hollows, and overlap.
    readonly property real diameter: Math.round(Math.max(hollowDistance * 0.88, Math.min(60, hollowDistance * 1.3)))

    function hollowPosition(index) {
        // Distances from the middle of the rack.
        const x = (index % columns - (columns - 1) / 2) * hollowDistance
        const y = (Math.floor(index / columns) - (rows - 1) / 2) * hollowDistance
        return Qt.point(hollows.width / 2 + (LayoutMirroring.enabled ? -x : x), hollows.height / 2 + y)
    }
    // Returns the point to which an extra striker flies, in the coordinates of `item`.
    function nextHollowPosition(item) { return hollows.mapToItem(item, hollowPosition(Math.min(count, hollowCount - 1))) }

    name: "tray"
    slice: 44

    onCountChanged: bump.restart()
    SequentialAnimation {
        id: bump
        NumberAnimation { target: number; property: "scale"; to: 1.3; duration: 100; easing.type: Easing.OutCubic }
        NumberAnimation { target: number; property: "scale"; to: 1; duration: 300; easing.type: Theme.spring }
    }
    UiText {
        id: number
        anchors.left: parent.left
        anchors.leftMargin: (rack.width - width - hollows.width) / 2 - 6
        anchors.verticalCenter: hollows.verticalCenter
        width: Math.round(size * (rack.node.mostLife > 9 ? 1.25 : 0.95))
        horizontalAlignment: Text.AlignHCenter
        text: rack.count
        size: Math.min(rack.height * 0.66, rack.width * 0.17)
        bold: true
        color: rack.count <= 1 ? "#b3201c" : Theme.textOnGold
        style: Text.Raised
        styleColor: "#90fff4d0"
    }
    Item {
        id: hollows
        anchors.left: number.right
        y: 16
        width: rack.columns * rack.hollowDistance
        height: rule.y + 6 - y

        Repeater {
            model: rack.hollowCount
            Item {
                id: hollow

                required property int index
                readonly property bool isFilled: index < rack.count

                x: rack.hollowPosition(index).x
                y: rack.hollowPosition(index).y
                z: isFilled ? 1 : pieces.visible ? 2 : 0

                Rectangle {
                    anchors.centerIn: parent
                    width: Math.min(rack.diameter, rack.hollowDistance) * 0.86
                    height: width
                    radius: width / 2
                    color: "#2e5a3210"
                    border.color: "#405a3210"
                    border.width: 3
                }
                StrikerFace {
                    visible: hollow.isFilled
                    look: rack.node.strikerLook
                    diameter: rack.diameter
                    NumberAnimation on scale {
                        running: hollow.isFilled
                        from: 1.4
                        to: 1
                        duration: Theme.longDuration
                        easing.type: Theme.spring
                    }
                }
                BrokenStriker {
                    id: pieces
                    visible: !hollow.isFilled && hollow.index < rack.count + rack.node.breaking
                    look: rack.node.strikerLook
                    diameter: rack.diameter
                }
            }
        }
    }
    UiText {
        id: rule
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - height - 4
        width: parent.width - 40
        height: 58
        horizontalAlignment: Text.AlignHCenter
        text: rack.node.control("shotRule").text
        size: rack.height > 220 ? Theme.small + 4 : Theme.small
        color: "#5e3a14"
        opacity: 1 - cost.opacity
    }
    Rectangle { // the cost of the last shot, shown for a moment instead of the rule
        id: cost

        readonly property int lostShots: rack.node.breaking
        readonly property bool isCostShown: rack.freeShotText.shown || lostShots > 0

        anchors.centerIn: rule
        anchors.verticalCenterOffset: -2
        width: words.width + 56
        height: rule.height - 6
        radius: height / 2
        border.color: "#fff1dc"
        border.width: 3
        opacity: isCostShown ? 1 : 0
        scale: isCostShown ? 1 : 0.6
        Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }
        Behavior on scale { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring } }
        // The message keeps its colour while it fades out.
        Binding on color { when: cost.isCostShown; value: cost.lostShots ? "#cf2f2a" : "#16935a"; restoreMode: Binding.RestoreNone }

        UiText {
            id: words
            anchors.centerIn: parent
            size: rule.size + 4
            bold: true
            Binding on text {
                when: cost.isCostShown
                value: cost.lostShots ? "\u200e\u2212" + cost.lostShots : rack.freeShotText.text
                restoreMode: Binding.RestoreNone
            }
        }
    }
}
