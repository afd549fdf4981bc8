import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A step of the day: a medal with what it brings, beside it the amount, and the trail to the next one above it. The
// medals stand left and right in turns, and grow on the way up.
//   step, board: the states of it and of all    place: from 0 at the bottom    signal paid(from, gems)
Item {
    id: row

    property var step
    property var board
    property int place
    readonly property bool done: step.look === 0
    readonly property bool due: step.look === 1
    readonly property bool atLeft: place % 2 === 0
    readonly property real side: width * 0.25
    readonly property real nextRise: (height + above) / 2
    property real above: 200 // how high the next one is
    readonly property int earned: step.earned
    signal paid(Item from, bool gems)

    onEarnedChanged: if (earned > 0) {
        burst.start()
        paid(medal, step.isGems)
    }
    visible: step.shown

    Repeater { // the trail
        model: row.place < 7 ? 6 : 0
        Rectangle {
            required property int index
            readonly property real way: (index + 0.5) / 6
            readonly property real bend: 0.5 - Math.cos(way * Math.PI) / 2
            x: (row.atLeft ? row.side + way * 2 * row.side : 3 * row.side - way * 2 * row.side) - width / 2
            y: row.height / 2 - bend * row.nextRise - height / 2
            width: 22
            height: width
            radius: width / 2
            color: row.done ? Theme.gold : "#5c72a8"
            border.color: row.done ? "#fff0c0" : "#2a3c6c"
            border.width: 3
        }
    }
    Card {
        id: plate
        anchors.verticalCenter: parent.verticalCenter
        x: row.atLeft ? row.side : 0
        width: row.width - row.side
        height: row.due ? 264 : 116
        visible: row.due
        chosen: true
    }
    Radiance {
        anchors.centerIn: medal
        width: 520
        visible: row.due
    }
    Image {
        id: medal
        x: (row.atLeft ? row.side : 3 * row.side) - width / 2
        anchors.verticalCenter: parent.verticalCenter
        width: row.due ? 262 : 156 + row.place * 5
        height: width
        source: Theme.art(row.step.control("icon").source)
        sourceSize.width: Theme.sharp(width)
        opacity: row.done ? 0.55 : 1
    }
    Picture { // taken
        anchors.right: medal.right
        anchors.bottom: medal.bottom
        visible: row.done
        width: 76
        height: width
        name: "ui/round-green.png"

        Picture {
            anchors.centerIn: parent
            width: 42
            height: width
            name: "signs/check.png"
        }
    }
    Column {
        x: row.atLeft ? row.side + medal.width / 2 + 16 : 28
        anchors.verticalCenter: parent.verticalCenter
        width: row.width - row.side - medal.width / 2 - 44
        spacing: 4

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            height: row.due ? 84 : 64
            spacing: 12

            Picture {
                anchors.verticalCenter: parent.verticalCenter
                width: row.due ? 72 : 48
                height: width
                name: row.step.isGems ? "icons/gem.png" : "icons/coin.png"
                opacity: row.done ? 0.55 : 1
            }
            UiText {
                height: parent.height
                control: row.step.control("amount")
                size: row.due ? Theme.title + 8 : Theme.heading
                strong: true
                color: row.done ? Theme.quiet : row.due ? Theme.gold : Theme.text
            }
        }
        UiText { // why it can't be taken now
            width: parent.width
            height: 100
            visible: row.due && row.board.control("obstacle").shown
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            text: row.board.control("obstacle").text
            size: Theme.small + 2
            color: Theme.quiet
        }
        UiButton {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: row.due && !row.board.control("obstacle").shown
            width: Math.min(parent.width, 460)
            height: 126
            style: Theme.positive
            sign: "video"
            caption: row.board.control("action")
            control: row.step.control("button")
            size: Theme.body + 4

            Spinner {
                anchors.centerIn: parent
                width: 110
                visible: row.step.control("loading").shown
            }
        }
    }
    Touch { // the medal does the same
        parent: medal
        control: row.step.control("button")
    }
    Sparks {
        id: burst
        anchors.centerIn: medal
        reach: 260
    }
}
