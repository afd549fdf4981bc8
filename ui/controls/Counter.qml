import QtQuick
import "qrc:/ui"

// An amount the player owns, with its icon.
//   text, or control: a Text's state    icon    more: a sign that it leads to more
//   moreControl: the sign is that button; without one, who shows it makes a button of the whole
Item {
    id: counter

    property var control: null
    property string text: control ? control.text : ""
    property string icon: "icons/coin.png"
    property bool more: false
    property var moreControl: null

    visible: control ? control.shown : true
    implicitWidth: 300
    implicitHeight: 92

    NinePatch {
        anchors.fill: parent
        name: "well"
        slice: 58
        tall: 120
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
        anchors.right: counter.more ? plus.left : parent.right
        anchors.rightMargin: counter.more ? 4 : 28
        anchors.verticalCenter: parent.verticalCenter
        height: parent.height
        horizontalAlignment: Text.AlignHCenter
        text: counter.text
        size: Theme.body
        strong: true
    }
    IconButton {
        id: plus
        anchors.right: parent.right
        anchors.rightMargin: -2
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: 2
        visible: counter.more
        width: parent.height
        face: "green"
        sign: "plus"
        control: counter.moreControl
        enabled: control ? control.interactable : false
        lit: control ? control.interactable : true
    }
}
