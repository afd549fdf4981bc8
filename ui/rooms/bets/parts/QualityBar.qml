import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// How much a striker has of something.
//   node: a StrikerPopup's Quality
Item {
    id: quality

    required property var node
    height: 76

    Picture {
        id: sign
        anchors.left: parent.left
        anchors.verticalCenter: parent.verticalCenter
        width: 52
        height: width
        name: "signs/" + quality.node.sign + ".png"
    }
    UiText {
        id: what
        anchors { left: sign.right; leftMargin: 18; right: parent.right }
        height: 48
        horizontalAlignment: Text.AlignLeft
        control: quality.node.control("what")
        size: Theme.small
    }
    Rectangle {
        anchors { left: what.left; right: parent.right; top: what.bottom; topMargin: -2 }
        height: 20
        radius: 10
        color: "#a0040a1c"

        Rectangle { // the least has some, too
            anchors.left: parent.left
            anchors.margins: 3
            anchors.verticalCenter: parent.verticalCenter
            width: (parent.width - 6) * (0.14 + 0.86 * quality.node.amount)
            height: 14
            radius: 7
            gradient: Gradient {
                GradientStop { position: 0; color: "#ffe09a" }
                GradientStop { position: 1; color: "#d8953a" }
            }
            Behavior on width { NumberAnimation { duration: Theme.calm; easing.type: Theme.easeIn } }
        }
    }
}
