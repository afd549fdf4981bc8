import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The three chests that the player can open with points from the daily tasks. Each chest is above the points
// bar, at the number of points that it requires.
Card {
    id: shelf

    readonly property var marks: [0.25, 0.625, 1]

    UiText {
        anchors.left: parent.left
        anchors.leftMargin: 36
        y: 22
        width: parent.width - left.width - 92
        height: 60
        verticalAlignment: Text.AlignVCenter
        control: screen.control("chestsText")
        size: Theme.body + 2
        bold: true
    }
    TimeLeft {
        id: left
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
        property int counted: screen.points
        Behavior on counted { NumberAnimation { duration: 400 } }

        NinePatch {
            anchors.fill: parent
            name: "well"
            slice: 58
            sourceHeight: 120
        }
        Rectangle {
            x: view.LayoutMirroring.enabled ? parent.width - width - 5 : 5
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
            readonly property real at: Math.max(0.02, bar.filled) * parent.width
            x: (view.LayoutMirroring.enabled ? parent.width - at : at) - width / 2
            anchors.verticalCenter: parent.verticalCenter
            width: 92
            height: width
            z: 1
            name: "icons/star-gold.png"

            UiText {
                anchors.centerIn: parent
                anchors.verticalCenterOffset: 4
                text: bar.counted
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
                readonly property real at: shelf.marks[index] * bar.width
                x: (view.LayoutMirroring.enabled ? bar.width - at : at) - width / 2
                y: -height + 22
                chest: node
                kind: ["p", "e", "m"][index]
                opened: screen.control("feast").shown && screen.control("feast").chest === index
            }
        }
    }
}
