import QtQuick
import "qrc:/ui"

// The games table that fills a page: green cloth under a lamp, between two wooden edges.
//   nearEdge, farEdge: how deep these are, at most 400    lamp: how far below the middle it hangs, less than `farEdge`
//   royal: the cloth has the queen's colours
Item {
    id: table

    property real nearEdge: Theme.ledge(height)
    property real farEdge: Theme.ledge(height) - 110
    property real lamp: 0
    property bool royal: false

    anchors.fill: parent

    Backdrop {
        anchors.verticalCenterOffset: table.lamp
        name: table.royal ? "back/felt-ruby.jpg" : "back/felt.jpg"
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
    Picture {
        y: table.farEdge - height
        width: table.width
        height: 400
        fillMode: Image.Stretch
        name: "back/ledge-far.jpg"
    }
    Picture {
        y: table.height - table.nearEdge
        width: table.width
        height: 400
        fillMode: Image.Stretch
        name: "back/ledge-near.jpg"
    }
}
