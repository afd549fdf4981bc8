import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The three chests that the player can open with points from the daily tasks. Each chest is above the points
// bar, at the number of points that it requires.
Card {
    id: shelf

    // Positions of the chests, as fractions of the bar.
    readonly property var chestPositions: [0.25, 0.625, 1]

    UiText {
        anchors.left: parent.left
        anchors.leftMargin: 36
        y: 22
        width: parent.width - timeLeft.width - 92
        height: 60
        verticalAlignment: Text.AlignVCenter
        control: screen.control("chestsText")
        size: Theme.body + 2
        bold: true
    }
    TimeLeft {
        id: timeLeft
        anchors.right: parent.right
        anchors.rightMargin: 36
        y: 30
        control: screen.control("rewardTimer")
    }
    Item {
        id: bar
        anchors.left: parent.left
        anchors.leftMargin: 46
        y: 372
        width: parent.width - 92 - 70 // leaves room for the last chest above the end of the bar
        height: 44

        property real filled: screen.filled
        Behavior on filled { NumberAnimation { duration: 400; easing.type: Easing.OutCubic } }
        property int shownPoints: screen.points
        Behavior on shownPoints { NumberAnimation { duration: 400 } }

        NinePatch {
            anchors.fill: parent
            name: "well"
            slice: 58
            sourceHeight: 120
        }
        Rectangle {
            x: shelf.LayoutMirroring.enabled ? parent.width - width - 5 : 5
            y: 5
            width: Math.max(height, (parent.width - 10) * bar.filled)
            height: parent.height - 10
            radius: height / 2
            gradient: Gradient {
                GradientStop { position: 0; color: "#ffe08a" }
                GradientStop { position: 1; color: "#e08e26" }
            }
        }
        Picture { // the star moves with the end of the filled part
            id: star
            readonly property real distance: Math.max(0.02, bar.filled) * parent.width
            x: (shelf.LayoutMirroring.enabled ? parent.width - distance : distance) - width / 2
            anchors.verticalCenter: parent.verticalCenter
            width: 92
            height: width
            z: 1
            name: "icons/star-gold.png"

            UiText {
                anchors.centerIn: parent
                anchors.verticalCenterOffset: 4
                text: bar.shownPoints
                size: Theme.small - 4
                bold: true
                color: Theme.textOnGold
            }
        }
        Repeater {
            model: screen.control("page").control("rewardItems").rows
            ChestMark {
                required property var node
                required property int index
                readonly property real distance: shelf.chestPositions[index] * bar.width
                x: (shelf.LayoutMirroring.enabled ? bar.width - distance : distance) - width / 2
                y: -height + 22
                chest: node
                kind: ["p", "e", "m"][index]
                isOpening: screen.control("feast").shown && screen.control("feast").chest === index
            }
        }
    }
}
