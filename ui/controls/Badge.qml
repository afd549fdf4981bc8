import QtQuick
import "qrc:/ui"

// A small red badge with the number of new items. It is hidden at 0. If the count is negative, the badge is a
// dot without a number.
//   `text`: replaces the number.
Rectangle {
    id: badge

    property int count: 0
    property string text: count < 0 ? "" : count > 99 ? "99+" : count

    visible: count !== 0
    implicitHeight: count < 0 ? 32 : 46
    implicitWidth: Math.max(height, label.implicitWidth + 24)
    radius: height / 2
    color: Theme.red
    border.color: "#fff1dc"
    border.width: 3

    UiText {
        id: label
        anchors.centerIn: parent
        text: badge.text
        size: Theme.small - 2
        bold: true
    }
}
