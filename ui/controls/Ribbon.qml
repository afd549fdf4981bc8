import QtQuick
import "qrc:/ui"

// The ribbon with the heading of a result.
//   `caption`: a C++ `Text`.
//   `tint`: "red", "blue" or "gold".
Picture {
    id: ribbon

    property var caption
    property string tint: "red"

    width: 1064
    height: 246
    name: "ui/ribbon-" + tint + ".png"

    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 24
        width: 820
        height: 150
        horizontalAlignment: Text.AlignHCenter
        wrapMode: text.length > 24 ? Text.WordWrap : Text.NoWrap
        control: ribbon.caption
        size: Theme.huge + 4
        bold: true
        color: ribbon.tint === "gold" ? "#5c0716" : Theme.text
        style: Text.Raised
        styleColor: ribbon.tint === "gold" ? "#90fff4d0" : "#c0000000"
    }
}
