import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A row on the settings screen: an icon, a label, and one child item at the end.
//   `sign`: the name of an image in assets/art/signs.
//   `icon`: the name of any other image.
//   `caption`: a C++ `Text`.
//   `control`: a C++ `Button` or `Toggle`. A tap anywhere in the row presses it.
//   `isLit`: the icon's background is gold.
Item {
    id: row

    default property alias end: endItem.data
    property var control: null
    property var caption
    property string sign: ""
    property string icon: ""
    property bool isLit: true

    visible: control ? control.shown : true
    width: parent.width
    height: parent.rowHeight

    Rectangle {
        anchors.left: label.left
        anchors.right: endItem.right
        visible: !row.Positioner.isFirstItem
        height: 2
        color: Theme.border
        opacity: 0.5
    }
    Item {
        id: medal
        anchors.left: parent.left
        anchors.leftMargin: 36
        anchors.verticalCenter: parent.verticalCenter
        width: 108
        height: width

        Picture {
            anchors.fill: parent
            name: row.icon !== "" ? row.icon : row.isLit ? "ui/round-gold.png" : "ui/round-blue.png"
        }
        Picture {
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -1
            width: 56
            height: width
            name: row.sign === "" ? "" : "signs/" + (row.isLit ? "dark/" : "") + row.sign + ".png"
            opacity: row.isLit ? 1 : 0.7
        }
    }
    UiText {
        id: label
        anchors.left: medal.right
        anchors.right: endItem.left
        anchors.margins: Theme.gap + 4
        height: parent.height
        horizontalAlignment: Text.AlignLeft
        control: row.caption
        size: Theme.heading - 2
    }
    Item {
        id: endItem
        anchors.right: parent.right
        anchors.rightMargin: 44
        anchors.verticalCenter: parent.verticalCenter
        width: children[0].width
        height: children[0].height
    }
    Touch {
        visible: row.control !== null
        control: row.control
        shrinks: medal
    }
}
