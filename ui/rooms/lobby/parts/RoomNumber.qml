import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The number of a private room on light wood. The digits are large, so that they are easy to read out.
//   `caption`, `number`: C++ `Text` objects.
//   `copyControl`: a C++ `Button` that copies the number.
NinePatch {
    id: plate

    property var caption
    property var number
    property var copyControl

    height: 220
    name: "tray"
    slice: 44

    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 8
        width: parent.width - 80
        height: 58
        horizontalAlignment: Text.AlignHCenter
        control: plate.caption
        bold: true
        color: Theme.secondaryTextOnWood
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.horizontalCenterOffset: plate.copyControl.shown ? -70 : 0
        y: 44
        height: 174
        control: plate.number
        size: 124
        bold: true
        fontSizeMode: Text.FixedSize
        color: Theme.textOnGold
        style: Text.Raised
        styleColor: "#90fff4d0"
    }
    IconButton {
        anchors.right: parent.right
        anchors.rightMargin: 24
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: 12
        width: 132
        sign: "copy"
        control: plate.copyControl
    }
}
