import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A step of the daily video rewards: a medal with its reward, and a dotted trail to the next medal above. The
// current step is highlighted, and has a button to watch a video.
//   `step`: the C++ object of this step.
//   `controller`: a C++ `RewardController`.
//   `stepNumber`: the number of the step, from 0 at the bottom.
//   `heightAbove`: the height of the step above this step.
//   `highlight`: how much this step is highlighted, from 0 to 1.
//   `paid(from, gems)`: signal to let the reward fly from the item `from` to the player's balance. `gems` is
//     false for coins.
Item {
    id: row

    property var step
    property var controller
    property int stepNumber
    property real heightAbove
    property real highlight
    readonly property bool isClaimed: step.state === "Achieved"
    readonly property bool isClaimable: step.state === "Claimable"
    readonly property bool isAtLeft: stepNumber % 2 === 0
    readonly property real medalInset: Math.round(width * 0.23)
    readonly property var obstacle: controller.control("obstacle")
    readonly property int earned: step.earned
    signal paid(Item from, bool gems)

    onEarnedChanged: if (earned > 0) {
        sparks.start()
        paid(medal, step.isGems)
    }
    visible: step.shown

    Repeater { // the dotted trail to the next medal
        model: row.stepNumber < 7 ? 5 : 0
        Rectangle {
            required property int index
            // From one medal to the next, 0 to 1. The trail is steep in the middle and flat at the medals.
            readonly property real trailProgress: 0.27 + index * 0.115
            readonly property real distance: row.medalInset + trailProgress * (row.width - 2 * row.medalInset)
            x: (row.isAtLeft ? distance : row.width - distance) - width / 2
            y: row.height / 2 - (0.5 - Math.cos(trailProgress * Math.PI) / 2) * (row.height + row.heightAbove) / 2 - height / 2
            width: 24
            height: width
            radius: width / 2
            color: row.isClaimed ? Theme.gold : "#33477c"
            border.color: row.isClaimed ? "#fff0c0" : "#5c72a8"
            border.width: 3
        }
    }
    Card {
        anchors.verticalCenter: parent.verticalCenter
        x: row.isAtLeft ? row.medalInset : 0
        width: row.width - row.medalInset
        height: 272
        visible: row.highlight > 0
        opacity: row.highlight
        chosen: true
    }
    // Rays of light behind the medal. They don't turn, because the page would otherwise be redrawn in each
    // frame.
    Image {
        anchors.centerIn: medal
        width: 560
        height: width
        source: Theme.imageUrl("ui/rays.png")
        visible: row.highlight > 0
        opacity: row.highlight * 0.8
    }
    Item {
        id: medal
        readonly property real smallWidth: 176 + row.stepNumber * 4
        readonly property real largeWidth: 290
        x: (row.isAtLeft ? row.medalInset : row.width - row.medalInset) - width / 2
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -16 * (1 - row.highlight)
        width: smallWidth + row.highlight * (largeWidth - smallWidth)
        height: width

        Picture {
            anchors.centerIn: parent
            width: row.highlight > 0 ? medal.largeWidth : medal.smallWidth
            height: width
            scale: medal.width / width
            name: row.step.control("icon").source
        }
        Rectangle { // darkens the medal after its reward was claimed
            anchors.centerIn: parent
            visible: row.isClaimed
            width: parent.width * 0.66
            height: width
            radius: width / 2
            color: "#90060b1a"
        }
        Picture {
            anchors.centerIn: parent
            visible: row.isClaimed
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
        visible: row.highlight < 1
        opacity: 1 - row.highlight
        width: sum.width + 44
        height: 60
        radius: height / 2
        color: "#e80a1226"
        border.color: row.isClaimed ? Theme.border : Theme.brass
        border.width: 2

        Sum {
            id: sum
            anchors.centerIn: parent
            step: row.step
            rowHeight: 56
            size: Theme.body
            color: row.isClaimed ? Theme.secondaryText : Theme.text
        }
    }
    Column {
        x: row.isAtLeft ? row.medalInset + medal.width / 2 + 10 : 34
        anchors.verticalCenter: parent.verticalCenter
        width: row.width - row.medalInset - medal.width / 2 - 44
        visible: row.highlight > 0
        opacity: row.highlight
        spacing: 6

        Sum {
            anchors.horizontalCenter: parent.horizontalCenter
            step: row.step
            rowHeight: 92
            size: Theme.title + 14
            color: Theme.gold
        }
        UiText { // the reason why the reward isn't available now
            width: parent.width
            height: 110
            visible: row.isClaimable && row.obstacle.shown
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            text: phrased(row.obstacle.text)
            size: Theme.small + 2
            color: Theme.secondaryText
        }
        UiButton {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: row.isClaimable && !row.obstacle.shown
            width: Math.min(parent.width, 480)
            height: 134
            style: Theme.positive
            sign: "video"
            caption: row.controller.control("action")
            control: row.step.control("button")
            size: Theme.body + 4

            Glint {
                visible: row.isClaimable && row.step.control("button").interactable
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
        id: sparks
        anchors.centerIn: medal
        radius: 260
    }
}
