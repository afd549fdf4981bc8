import QtQuick
import "qrc:/ui"

// The games table that fills a page: green cloth under a lamp, between two wooden edges.
//   nearEdge, farEdge: how deep these are, at most 400    lamp: how far below the middle it hangs, less than `farEdge`
//   royal: the cloth has the queen's colours    look: or those that go with a board of assets/art/board
//   city: or those of one of the cities in assets/art/cities
Item {
    id: table

    property real nearEdge: Theme.ledge(height)
    property real farEdge: Theme.ledge(height) - 110
    property real lamp: 0
    property bool royal: false
    property string look: ""
    property string city: ""

    anchors.fill: parent

    Backdrop {
        anchors.verticalCenterOffset: table.lamp
        name: table.royal ? "back/felt-ruby.jpg"
            : table.look ? "board/" + table.look + "/table.jpg"
            : table.city ? "back/felt-" + table.city + ".jpg" : "back/felt.jpg"
    }
    Rectangle { // the far edge's shadow
        y: table.farEdge
        width: table.width
        height: 36
        gradient: Gradient {
            GradientStop { position: 0; color: "#a0000604" }
            GradientStop { position: 1; color: "#00000604" }
        }
    }
    component Ledge: Image { // as wide as the page cuts it: stretching it would cost more than all the rest
        width: table.width
        height: 400
        sourceSize.height: Theme.sharp(height)
        fillMode: Image.PreserveAspectCrop
    }
    Ledge {
        y: table.farEdge - height
        source: Theme.art("back/ledge-far.jpg")
    }
    Ledge {
        y: table.height - table.nearEdge
        source: Theme.art("back/ledge-near.jpg")
    }
}
