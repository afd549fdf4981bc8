import QtQuick
import "qrc:/ui"

// A dark band along the upper or lower edge of a page, with a brass line and a shadow on its inner side.
//   `above`: draws the line and the shadow on the upper side, for a band at the bottom of a page.
Item {
    id: band

    property bool above: false

    Rectangle {
        anchors.fill: parent
        color: "#16244a"
    }
    Rectangle {
        y: band.above ? -height : parent.height
        width: parent.width
        height: 28
        gradient: Gradient {
            GradientStop { position: band.above ? 1 : 0; color: "#80040814" }
            GradientStop { position: band.above ? 0 : 1; color: "#00040814" }
        }
    }
    Rectangle {
        y: band.above ? 0 : parent.height - height
        width: parent.width
        height: 3
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: "#40b98236" }
            GradientStop { position: 0.5; color: "#e0ac58" }
            GradientStop { position: 1; color: "#40b98236" }
        }
    }
}
