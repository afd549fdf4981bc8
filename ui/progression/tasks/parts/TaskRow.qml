import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The row of a daily task: its description, progress and points.
//   `task`: a C++ `TaskItemUI`.
//   `rowIndex`: the row's index. Lower rows slide in more slowly.
//   `collected(from, gain)`: signal to let the collected points rise from the item `from`. `gain` is their
//     text, such as "+20".
Card {
    id: row

    property var task
    property int rowIndex: 0
    readonly property bool done: task.state === "Done"
    readonly property bool claimed: task.state === "Claimed"
    readonly property string gain: "\u2068+" + task.points + "\u2069"
    property bool isLoaded: false // a task that was claimed earlier shows no sparks
    Component.onCompleted: isLoaded = true
    signal collected(Item from, string gain)

    height: 176
    chosen: done
    opacity: claimed ? 0.4 : 1
    Behavior on opacity { NumberAnimation { duration: 500 } }
    transform: Translate {
        NumberAnimation on x { from: 1100; to: 0; duration: 260 + row.rowIndex * 70; easing.type: Easing.OutCubic }
    }
    onClaimedChanged: if (isLoaded && claimed) {
        sparks.start()
        collected(prize, gain)
    }

    Picture {
        id: medal
        anchors.left: parent.left
        anchors.leftMargin: 24
        anchors.verticalCenter: parent.verticalCenter
        width: 112
        height: width
        name: row.claimed || row.done ? "ui/round-green.png" : "ui/round-blue.png"

        Picture {
            anchors.centerIn: parent
            width: 60
            height: width
            name: row.claimed ? "signs/check.png" : row.task.control("sign").source
        }
    }
    Column {
        anchors.left: medal.right
        anchors.leftMargin: 24
        anchors.right: prize.left
        anchors.rightMargin: 20
        anchors.verticalCenter: parent.verticalCenter

        UiText {
            width: parent.width
            height: 66
            verticalAlignment: Text.AlignVCenter
            control: row.task.control("what")
            size: Theme.body
            bold: true
            color: row.done ? Theme.green : Theme.text
            Behavior on color { ColorAnimation { duration: 500 } }
        }
        UiText {
            width: parent.width
            height: 50
            verticalAlignment: Text.AlignVCenter
            control: row.task.control("conditions")
            size: Theme.small
            color: Theme.secondaryText
        }
        Item {
            width: parent.width
            height: 40
            visible: !row.claimed && !row.done

            FillBar {
                anchors.left: parent.left
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width - count.width - 18
                height: 24
                color: Theme.deep
                border.color: Theme.border
                border.width: 2
                rimWidth: 4
                value: row.task.filled
                fillColor: row.task.filled < 0.5 ? Theme.blue : Theme.green
                Behavior on value { NumberAnimation { duration: 900; easing.type: Easing.OutCubic } }
            }
            UiText {
                id: count
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                control: row.task.control("progress")
                size: Theme.small
                bold: true
            }
        }
    }
    Item {
        id: prize
        anchors.right: parent.right
        anchors.rightMargin: 26
        width: row.done ? 262 : 150
        height: parent.height

        Row {
            anchors.centerIn: parent
            visible: !row.done
            spacing: 6

            Picture { anchors.verticalCenter: parent.verticalCenter; width: 52; height: width; name: "icons/star-gold.png" }
            UiText {
                anchors.verticalCenter: parent.verticalCenter
                text: row.task.points
                size: Theme.heading
                bold: true
                color: Theme.gold
            }
        }
        UiButton {
            anchors.centerIn: parent
            width: parent.width
            height: 124
            style: Theme.positive
            size: Theme.body
            text: Theme.toCapitals(row.task.control("collectText").text) + " " + row.gain
            control: row.task.control("collectBtn")
        }
    }
    Sparks {
        id: sparks
        anchors.centerIn: prize
        radius: 260
    }
}
