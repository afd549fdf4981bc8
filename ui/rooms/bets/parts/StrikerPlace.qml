import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A striker that the player owns, with its qualities. A tap chooses the striker.
//   `node`: a C++ `StrikerPopup::Owned`.
Item {
    id: place

    required property var node
    height: 166

    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: place.node.inUse ? "#40f4c566" : Theme.deep
        border { color: place.node.inUse ? Theme.gold : Theme.border; width: place.node.inUse ? 5 : 2 }
    }
    StrikerFace {
        id: face
        anchors { left: parent.left; leftMargin: 74; verticalCenter: parent.verticalCenter }
        diameter: 116
        thick: true
        look: place.node.look.split("/")[1] || "sapphire"
    }
    StrikerQualities {
        anchors { left: face.right; leftMargin: 72; right: parent.right; rightMargin: 22; verticalCenter: parent.verticalCenter }
        node: place.node.control("qualities")
        compact: true
    }
    Picture {
        anchors { left: parent.left; bottom: parent.bottom; margins: -8 }
        visible: place.node.inUse
        width: 64
        height: width
        name: "ui/round-green.png"
        Picture {
            anchors.centerIn: parent
            width: 34
            height: width
            name: "signs/check.png"
        }
    }
    Touch { control: place.node.control("card") }
}
