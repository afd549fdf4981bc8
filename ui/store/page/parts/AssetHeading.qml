import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The heading above a shelf in the store: the kind of items, and how many of them the player owns.
//   `shelf`: the C++ object of the shelf.
Item {
    id: heading

    property var shelf

    height: 132

    Lettering {
        id: title
        anchors.centerIn: parent
        text: heading.shelf.control("title").text
        size: Theme.title
        maximumWidth: 560
    }
    Repeater {
        model: 2
        Rectangle {
            required property int index
            anchors.verticalCenter: parent.verticalCenter
            x: index === 0 ? 160 : title.x + title.width + 40
            width: title.x - 200
            height: 4
            radius: 2
            color: Theme.brass
        }
    }
    IconButton {
        anchors.left: parent.left
        anchors.leftMargin: 50
        anchors.verticalCenter: parent.verticalCenter
        width: 84
        sign: "info"
        control: screen.control("infoBtn")
    }
    Rectangle {
        anchors.right: parent.right
        anchors.rightMargin: 60
        anchors.verticalCenter: parent.verticalCenter
        width: count.implicitWidth + 44
        height: 56
        radius: 28
        color: Theme.night
        border { color: Theme.brass; width: 3 }

        UiText {
            id: count
            anchors.centerIn: parent
            text: heading.shelf.control("owned").text
            size: Theme.small
            bold: true
            color: Theme.gold
        }
    }
}
