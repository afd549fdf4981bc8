import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Wins against losses in all matches with the computer: two counts, a bar that they share, and the lead on it.
//   node: the record's state    counted: the bar has moved from the middle to where it stands
Card {
    id: record

    property var node
    property bool counted
    readonly property int lead: node.wins - node.losses

    visible: node.shown

    component Count: Item {
        property alias number: number.text
        property alias color: number.color
        property alias caption: caption.control

        y: (record.height - height) / 2 + 26
        width: 220
        height: 160

        UiText {
            id: number
            y: -14
            width: parent.width
            height: 140
            horizontalAlignment: Text.AlignHCenter
            size: 92
            strong: true
        }
        UiText {
            id: caption
            y: 104
            width: parent.width
            height: 56
            horizontalAlignment: Text.AlignHCenter
            size: Theme.small + 4
            color: Theme.quiet
        }
    }

    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: won.y - 58
        width: parent.width - 80
        height: 64
        horizontalAlignment: Text.AlignHCenter
        control: record.node.control("title")
    }
    Count {
        id: won
        anchors.left: parent.left
        anchors.leftMargin: 20
        number: record.node.wins
        color: Theme.green
        caption: record.node.control("winsText")
    }
    Count {
        id: lost
        anchors.right: parent.right
        anchors.rightMargin: 20
        number: record.node.losses
        color: "#ff7a6b"
        caption: record.node.control("lossesText")
    }
    Item {
        id: bar

        property real share: record.counted ? record.node.wins / Math.max(1, record.node.wins + record.node.losses) : 0.5
        Behavior on share { NumberAnimation { duration: 900; easing.type: Easing.InOutCubic } }

        anchors.left: won.right
        anchors.right: lost.left
        anchors.verticalCenter: won.verticalCenter
        height: 44

        component Fill: NinePatch {
            height: bar.height
            slice: 22
            tall: 44
        }
        // Each reaches under the knob, which stays on the bar.
        Fill {
            id: wins
            anchors.left: parent.left
            width: knob.width / 2 + (bar.width - knob.width) * bar.share
            visible: bar.share > 0
            name: "fill-green"
        }
        Fill {
            anchors.left: wins.right
            anchors.right: parent.right
            visible: bar.share < 1
            name: "fill-red"
        }
        Picture {
            id: knob
            anchors.horizontalCenter: wins.right
            anchors.verticalCenter: parent.verticalCenter
            anchors.verticalCenterOffset: 2
            width: 128
            height: width
            name: record.lead > 0 ? "ui/round-gold.png" : "ui/round-blue.png"

            UiText {
                anchors.centerIn: parent
                anchors.verticalCenterOffset: -2
                width: 96
                height: 80
                horizontalAlignment: Text.AlignHCenter
                text: record.lead > 0 ? "+" + record.lead : record.lead < 0 ? "−" + -record.lead : "="
                size: Theme.heading + 4
                strong: true
                color: record.lead > 0 ? Theme.dark : Theme.text
            }
        }
    }
}
