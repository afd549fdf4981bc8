import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A striker that the player owns, with its qualities. A tap chooses the striker.
//   `node`: a C++ `StrikerPopup::Owned`.
Item {
    id: card

    required property var node
    height: 166

    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: card.node.inUse ? "#40f4c566" : Theme.deep
        border { color: card.node.inUse ? Theme.gold : Theme.border; width: card.node.inUse ? 5 : 2 }
    }
    StrikerFace {
        id: face
        anchors { left: parent.left; leftMargin: 74; verticalCenter: parent.verticalCenter }
        diameter: 116
        thick: true
        look: card.node.look.split("/")[1] || "sapphire"
    }
    StrikerQualities {
        anchors { left: face.right; leftMargin: 72; right: parent.right; rightMargin: 22; verticalCenter: parent.verticalCenter }
        node: card.node.control("qualities")
        compact: true
    }
    Picture {
        anchors { left: parent.left; bottom: parent.bottom; margins: -8 }
        visible: card.node.inUse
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
    Touch { control: card.node.control("card") }
}
