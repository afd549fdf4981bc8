import QtQuick
import "qrc:/ui"

// A short message. It has no animation: each file that uses `Toast` animates how the message appears and
// disappears.
//   `text`, `control`: the text, or a C++ `Text`.
//   `sign`, `icon`: an icon in assets/art/signs, or any other image.
//   `borderColor`: the colour of the border.
Item {
    id: toast

    property var control: null
    property string text: control ? control.text : ""
    property string sign: ""
    property string icon: ""
    property color borderColor: Theme.gold

    visible: control ? control.shown : true
    implicitWidth: Math.min(920, measure.advanceWidth + 120 + (mark.visible ? 84 : 0))
    implicitHeight: 132

    NinePatch {
        anchors.fill: parent
        name: "card"
        slice: 66
        margin: 20

        Rectangle {
            anchors.left: parent.left
            anchors.leftMargin: 22
            anchors.verticalCenter: parent.verticalCenter
            width: 8
            height: parent.height - 52
            radius: 4
            color: toast.borderColor
        }
        Picture {
            id: mark
            anchors.left: parent.left
            anchors.leftMargin: 48
            anchors.verticalCenter: parent.verticalCenter
            visible: name !== ""
            width: 72
            height: width
            name: toast.icon !== "" ? toast.icon : toast.sign !== "" ? "signs/" + toast.sign + ".png" : ""
        }
        UiText {
            anchors.left: mark.visible ? mark.right : parent.left
            anchors.leftMargin: mark.visible ? 18 : 56
            anchors.right: parent.right
            anchors.rightMargin: 40
            anchors.verticalCenter: parent.verticalCenter
            height: parent.height - 24
            text: phrased(toast.text)
            wrapMode: Text.WordWrap
        }
    }
    TextMetrics {
        id: measure
        text: toast.text
        font.family: Theme.font
        font.pixelSize: Theme.body
        font.weight: Font.DemiBold
    }
}
