import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The end of a settings row that opens another screen: the current choice, if there is one, and an arrow.
//   `text`: the current choice.
Row {
    id: row

    property alias text: value.text

    spacing: 16

    UiText {
        id: value
        anchors.verticalCenter: parent.verticalCenter
        visible: text !== ""
        size: Theme.body + 2
        color: Theme.gold
    }
    Picture {
        anchors.verticalCenter: parent.verticalCenter
        width: 52
        height: width
        mirror: row.LayoutMirroring.enabled
        name: "signs/forward.png"
        opacity: 0.7
    }
}
