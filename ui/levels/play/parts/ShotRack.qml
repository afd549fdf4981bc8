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
    readonly property var free: node.control("freeShot")
    // The number of hollows for the strikers, at most 14.
    readonly property int places: Math.max(1, Math.min(14, node.mostLife))
    readonly property int rows: places > 6 && hollows.height > 120 ? 2 : 1
    readonly property int columns: Math.ceil(places / rows)
    readonly property real pitch: Math.min((width - number.width - 44) / columns, hollows.height / rows, 132)
    readonly property real diameter: Math.round(Math.max(pitch * 0.88, Math.min(60, pitch * 1.3)))

    function place(index) {
        const along = (index % columns - (columns - 1) / 2) * pitch
        return Qt.point(hollows.width / 2 + (LayoutMirroring.enabled ? -along : along),
                        hollows.height / 2 + (Math.floor(index / columns) - (rows - 1) / 2) * pitch)
    }
    // Returns the point to which an extra striker flies, in the coordinates of `item`.
    function nextPlace(item) { return hollows.mapToItem(item, place(Math.min(count, places - 1))) }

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
        width: rack.columns * rack.pitch
        height: rule.y + 6 - y

        Repeater {
            model: rack.places
            Item {
                id: hollow

                required property int index
                readonly property bool full: index < rack.count

                x: rack.place(index).x
                y: rack.place(index).y
                z: full ? 1 : pieces.visible ? 2 : 0

                Rectangle {
                    anchors.centerIn: parent
                    width: Math.min(rack.diameter, rack.pitch) * 0.86
                    height: width
                    radius: width / 2
                    color: "#2e5a3210"
                    border.color: "#405a3210"
                    border.width: 3
                }
                StrikerFace {
                    visible: hollow.full
                    look: rack.node.strikerLook
                    diameter: rack.diameter
                    NumberAnimation on scale {
                        running: hollow.full
                        from: 1.4
                        to: 1
                        duration: Theme.longDuration
                        easing.type: Theme.spring
                    }
                }
                BrokenStriker {
                    id: pieces
                    visible: !hollow.full && hollow.index < rack.count + rack.node.breaking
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
        opacity: 1 - price.opacity
    }
    Rectangle { // the cost of the last shot, shown for a moment instead of the rule
        id: price

        readonly property int broken: rack.node.breaking
        readonly property bool told: rack.free.shown || broken > 0

        anchors.centerIn: rule
        anchors.verticalCenterOffset: -2
        width: words.width + 56
        height: rule.height - 6
        radius: height / 2
        border.color: "#fff1dc"
        border.width: 3
        opacity: told ? 1 : 0
        scale: told ? 1 : 0.6
        Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }
        Behavior on scale { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring } }
        // The message keeps its colour while it fades out.
        Binding on color { when: price.told; value: price.broken ? "#cf2f2a" : "#16935a"; restoreMode: Binding.RestoreNone }

        UiText {
            id: words
            anchors.centerIn: parent
            size: rule.size + 4
            bold: true
            Binding on text {
                when: price.told
                value: price.broken ? "\u200e\u2212" + price.broken : rack.free.text
                restoreMode: Binding.RestoreNone
            }
        }
    }
}
