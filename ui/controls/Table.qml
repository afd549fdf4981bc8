import QtQuick
import "qrc:/ui"

// The background of match screens: a table with green cloth under a lamp, between two wooden edges.
//   `nearEdge`, `farEdge`: the heights of the wooden edges at the bottom and at the top, at most 400.
//   `clothOffset`: how far the cloth is moved down. It must be less than `farEdge`, or a gap would be visible.
//   `royal`: uses the cloth in the queen's colours.
//   `look`: uses the cloth for a board in assets/art/board.
//   `city`: uses the cloth for a city in assets/art/cities.
Item {
    id: table

    property real nearEdge: Theme.railHeight(height)
    property real farEdge: Theme.railHeight(height) - 110
    property real clothOffset: 0
    property bool royal: false
    property string look: ""
    property string city: ""

    anchors.fill: parent

    Backdrop {
        anchors.verticalCenterOffset: table.clothOffset
        name: table.royal ? "back/felt-ruby.jpg"
            : table.look ? "board/" + table.look + "/table.jpg"
            : table.city ? "back/felt-" + table.city + ".jpg" : "back/felt.jpg"
    }
    Rectangle { // shadow of the far edge
        y: table.farEdge
        width: table.width
        height: 36
        gradient: Gradient {
            GradientStop { position: 0; color: "#a0000604" }
            GradientStop { position: 1; color: "#00000604" }
        }
    }
    // Crops the image to the width of the page. Stretching such a large image would be slow.
    component Ledge: Image {
        width: table.width
        height: 400
        sourceSize.height: Theme.devicePixels(height)
        fillMode: Image.PreserveAspectCrop
    }
    Ledge {
        y: table.farEdge - height
        source: Theme.imageUrl("back/ledge-far.jpg")
    }
    Ledge {
        y: table.height - table.nearEdge
        source: Theme.imageUrl("back/ledge-near.jpg")
    }
}
