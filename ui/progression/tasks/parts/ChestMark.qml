import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A chest above the points bar, with its reward and the points that it requires.
//   `chest`: a C++ `RewardItemUI`.
//   `kind`: the chest's appearance.
//   `isOpening`: true to hide the chest while `ChestOpening` opens it in a large animation.
Item {
    id: mark

    property var chest
    property string kind
    property bool isOpening: false
    readonly property bool reached: chest.state === "Reached"
    readonly property bool collected: chest.state === "Collected"

    width: 240
    height: 300

    Radiance {
        anchors.centerIn: look
        width: 330
        visible: mark.reached
    }
    ChestLook {
        id: look
        anchors.horizontalCenter: parent.horizontalCenter
        y: 60
        width: 172
        height: width
        kind: mark.kind
        rattles: mark.reached
        isOpen: mark.collected
        visible: !mark.isOpening
        opacity: mark.collected ? 0.55 : 1
    }
    Picture {
        anchors.centerIn: look
        width: 84
        height: width
        visible: mark.collected
        name: "ui/round-green.png"
        Picture { anchors.centerIn: parent; width: 46; height: width; name: "signs/check.png" }
    }
    Rectangle { // the chest's reward
        anchors.horizontalCenter: parent.horizontalCenter
        y: 214
        width: reward.width + 36
        height: 56
        radius: height / 2
        color: "#e6101c3a"
        border.color: mark.reached ? Theme.gold : Theme.border
        border.width: 2

        Row {
            id: reward
            anchors.centerIn: parent
            spacing: 8

            Picture {
                anchors.verticalCenter: parent.verticalCenter
                width: 40
                height: width
                name: ({ g: "icons/gem.png", b: "rewards/wheel-bumper.png" })[mark.chest.currency] || "icons/coin.png"
            }
            UiText {
                anchors.verticalCenter: parent.verticalCenter
                control: mark.chest.control("amount")
                size: Theme.body - 2
                bold: true
            }
        }
    }
    UiText { // the required points, below the bar
        anchors.horizontalCenter: parent.horizontalCenter
        y: mark.height + 26
        control: mark.chest.control("points")
        size: Theme.small + 2
        color: mark.chest.state === "Locked" ? Theme.secondaryText : Theme.gold
    }
    Touch {
        anchors.centerIn: look
        width: 220
        height: 220
        shrinks: look
        control: mark.chest.control("collectBtn")
    }
}
