import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A callout over a pocket: pops up, holds, and is gone when its state hides it.
//   node: its state
Item {
    id: callout

    property var node
    readonly property bool blames: node.look === "foul"

    visible: node.shown

    Item {
        id: badge
        anchors.centerIn: parent
        width: label.width + 72
        height: 108

        Rectangle {
            anchors.fill: parent
            radius: 30
            color: callout.blames ? "#f0a01818" : "#f0122048"
            border.width: 4
            border.color: callout.blames ? "#ffd0c0" : Theme.gold
        }
        UiText {
            id: label
            anchors.centerIn: parent
            width: Math.min(measure.advanceWidth + 4, 420)
            height: parent.height - 16
            text: callout.node.control("text").text
            horizontalAlignment: Text.AlignHCenter
            size: Theme.heading
            strong: true
            color: callout.blames ? Theme.text : Theme.gold
        }
        TextMetrics {
            id: measure
            text: label.text
            font: label.font
        }
        SequentialAnimation {
            id: pop
            NumberAnimation { target: badge; property: "scale"; from: 0.75; to: 1.08; duration: 200; easing.type: Easing.OutCubic }
            NumberAnimation { target: badge; property: "scale"; to: 1; duration: 200; easing.type: Easing.InOutSine }
        }
    }
    property int number: node.number
    onNumberChanged: pop.restart()
    Component.onCompleted: if (visible) pop.start()
}
