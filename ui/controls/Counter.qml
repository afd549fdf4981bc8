import QtQuick
import "qrc:/ui"

// A counter with an icon that shows an amount, such as the player's coins.
//   `text`, `control`: the text, or a C++ `Text`.
//   `showsPlus`: shows a plus sign.
//   `plusControl`: the C++ `Button` for the plus sign, or null if the caller puts a `Touch` on the whole
//     counter.
Item {
    id: counter

    property var control: null
    property string text: control ? control.text : ""
    property string icon: "icons/coin.png"
    property bool showsPlus: false
    property var plusControl: null

    visible: control ? control.shown : true
    implicitWidth: 300
    implicitHeight: 92

    NinePatch {
        anchors.fill: parent
        name: "well"
        slice: 58
        sourceHeight: 120
    }
    Picture {
        id: mark
        anchors.left: parent.left
        anchors.leftMargin: -16
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: 2
        width: parent.height * 1.16
        height: width
        name: counter.icon
    }
    UiText {
        anchors.left: mark.right
        anchors.right: counter.showsPlus ? plus.left : parent.right
        anchors.rightMargin: counter.showsPlus ? 4 : 28
        anchors.verticalCenter: parent.verticalCenter
        height: parent.height
        horizontalAlignment: Text.AlignHCenter
        text: counter.text
        size: Theme.body
        bold: true
    }
    IconButton {
        id: plus
        anchors.right: parent.right
        anchors.rightMargin: -2
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: 2
        visible: counter.showsPlus
        width: parent.height
        face: "green"
        sign: "plus"
        control: counter.plusControl
        enabled: control ? control.interactable : false
        looksEnabled: control ? control.interactable : true
    }
}
