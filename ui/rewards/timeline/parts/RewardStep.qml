import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A step of the daily video rewards: a medal with its reward, and a dotted trail to the next medal above. The
// current step is highlighted, and has a button to watch a video.
//   `step`: the C++ object of this step.
//   `board`: a C++ `RewardController`.
//   `place`: the number of the step, from 0 at the bottom.
//   `above`: the height of the step above this step.
//   `light`: how much this step is highlighted, from 0 to 1.
//   `paid(from, gems)`: signal to let the reward fly from the item `from` to the player's balance. `gems` is
//     false for coins.
Item {
    id: row

    property var step
    property var board
    property int place
    property real above
    property real light
    readonly property bool done: step.state === "Achieved"
    readonly property bool due: step.state === "Claimable"
    readonly property bool atLeft: place % 2 === 0
    readonly property real side: Math.round(width * 0.23)
    readonly property var obstacle: board.control("obstacle")
    readonly property int earned: step.earned
    signal paid(Item from, bool gems)

    onEarnedChanged: if (earned > 0) {
        burst.start()
        paid(medal, step.isGems)
    }
    visible: step.shown

    Repeater { // the dotted trail to the next medal
        model: row.place < 7 ? 5 : 0
        Rectangle {
            required property int index
            readonly property real way: 0.27 + index * 0.115
            readonly property real along: row.side + way * (row.width - 2 * row.side)
            x: (row.atLeft ? along : row.width - along) - width / 2
            y: row.height / 2 - (0.5 - Math.cos(way * Math.PI) / 2) * (row.height + row.above) / 2 - height / 2
            width: 24
            height: width
            radius: width / 2
            color: row.done ? Theme.gold : "#33477c"
            border.color: row.done ? "#fff0c0" : "#5c72a8"
            border.width: 3
        }
    }
    Card {
        anchors.verticalCenter: parent.verticalCenter
        x: row.atLeft ? row.side : 0
        width: row.width - row.side
        height: 272
        visible: row.light > 0
        opacity: row.light
        chosen: true
    }
    // Rays of light behind the medal. They don't turn, because the page would otherwise be redrawn in each
    // frame.
    Image {
        anchors.centerIn: medal
        width: 560
        height: width
        source: Theme.imageUrl("ui/rays.png")
        visible: row.light > 0
        opacity: row.light * 0.8
    }
    Item {
        id: medal
        readonly property real small: 176 + row.place * 4
        readonly property real large: 290
        x: (row.atLeft ? row.side : row.width - row.side) - width / 2
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -16 * (1 - row.light)
        width: small + row.light * (large - small)
        height: width

        Picture {
            anchors.centerIn: parent
            width: row.light > 0 ? medal.large : medal.small
            height: width
            scale: medal.width / width
            name: row.step.control("icon").source
        }
        Rectangle { // darkens the medal after its reward was claimed
            anchors.centerIn: parent
            visible: row.done
            width: parent.width * 0.66
            height: width
            radius: width / 2
            color: "#90060b1a"
        }
        Picture {
            anchors.centerIn: parent
            visible: row.done
            width: 96
            height: width
            name: "ui/round-green.png"

            Picture {
                anchors.centerIn: parent
                width: 54
                height: width
                name: "signs/check.png"
            }
        }
        Touch { control: row.step.control("button") }
    }
    Rectangle { // the reward's amount, at the lower edge of the medal
        anchors.horizontalCenter: medal.horizontalCenter
        y: medal.y + medal.height - 34
        visible: row.light < 1
        opacity: 1 - row.light
        width: sum.width + 44
        height: 60
        radius: height / 2
        color: "#e80a1226"
        border.color: row.done ? Theme.border : Theme.brass
        border.width: 2

        Sum {
            id: sum
            anchors.centerIn: parent
            step: row.step
            tall: 56
            size: Theme.body
            color: row.done ? Theme.secondaryText : Theme.text
        }
    }
    Column {
        x: row.atLeft ? row.side + medal.width / 2 + 10 : 34
        anchors.verticalCenter: parent.verticalCenter
        width: row.width - row.side - medal.width / 2 - 44
        visible: row.light > 0
        opacity: row.light
        spacing: 6

        Sum {
            anchors.horizontalCenter: parent.horizontalCenter
            step: row.step
            tall: 92
            size: Theme.title + 14
            color: Theme.gold
        }
        UiText { // the reason why the reward isn't available now
            width: parent.width
            height: 110
            visible: row.due && row.obstacle.shown
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            text: phrased(row.obstacle.text)
            size: Theme.small + 2
            color: Theme.secondaryText
        }
        UiButton {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: row.due && !row.obstacle.shown
            width: Math.min(parent.width, 480)
            height: 134
            style: Theme.positive
            sign: "video"
            caption: row.board.control("action")
            control: row.step.control("button")
            size: Theme.body + 4

            Glint {
                visible: row.due && row.step.control("button").interactable
                delay: 1400
                pause: 4200
                inset: 18
                corner: 52
                anchors.bottomMargin: 28 // excludes the button's shadow
            }
            Spinner {
                anchors.centerIn: parent
                width: 110
                visible: row.step.control("loading").shown
            }
        }
    }
    Sparks {
        id: burst
        anchors.centerIn: medal
        radius: 260
    }
}
