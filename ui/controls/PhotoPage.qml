import QtQuick
import "qrc:/ui"

// A page of a `Carousel` with a photo, a heading and a short text.
Column {
    id: page

    readonly property var node: parent.node

    Photo {
        width: parent.width
        height: 520
        name: page.node.control("photo").source
        shadeOpacity: 0.3
    }
    Item { width: 1; height: 28 }
    UiText {
        width: parent.width
        height: 92
        control: page.node.control("heading")
        horizontalAlignment: Text.AlignHCenter
        size: Theme.heading + 6
        bold: true
    }
    UiText {
        width: parent.width
        height: 150
        control: page.node.control("message")
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignTop
        wrapMode: Text.WordWrap
        color: Theme.secondaryText
    }
}
