import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's level, how far it is to the next one, and what the match has added.
//   node: its state
Card {
    id: card

    property var node

    Picture {
        id: badge
        anchors.left: parent.left
        anchors.leftMargin: 24
        anchors.verticalCenter: parent.verticalCenter
        width: parent.height - 24
        height: width
        name: "ui/round-gold.png"

        UiText {
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -2
            width: parent.width * 0.66
            height: parent.height * 0.6
            horizontalAlignment: Text.AlignHCenter
            text: card.node.level
            size: Theme.title
            strong: true
            color: Theme.dark
        }
    }
    Item {
        id: bar
        anchors.left: badge.right
        anchors.leftMargin: 24
        anchors.right: parent.right
        anchors.rightMargin: 44
        y: (parent.height - height) / 2 + (card.node.control("Win_XP").shown ? 22 : 0)
        height: 56

        NinePatch {
            anchors.fill: parent
            name: "track"
            slice: 21
            tall: 44
        }
        NinePatch {
            property real filled: card.node.xpProgress
            Behavior on filled { NumberAnimation { duration: 700; easing.type: Easing.InOutCubic } }

            anchors.left: parent.left
            visible: filled > 0
            width: height + (parent.width - height) * filled
            height: parent.height
            name: "fill-green"
            slice: 22
            tall: 44
        }
        UiText {
            anchors.fill: parent
            horizontalAlignment: Text.AlignHCenter
            control: card.node.control("xp")
            strong: true
            style: Text.Raised
            styleColor: "#a0000000"
        }
    }
    UiText {
        anchors.right: bar.right
        y: bar.y - height - 4
        control: card.node.control("Win_XP")
        size: Theme.heading
        strong: true
        color: Theme.gold
    }
}
