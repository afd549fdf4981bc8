import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// One of the strikers that the player owns. A tap chooses it.
//   node: a StrikerPopup's Owned
Item {
    id: place

    required property var node
    height: width

    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: place.node.inUse ? "#40f4c566" : Theme.deep
        border { color: place.node.inUse ? Theme.gold : Theme.edge; width: place.node.inUse ? 5 : 2 }
    }
    StrikerFace {
        x: parent.width / 2
        y: parent.height / 2
        diameter: parent.width * 0.72
        thick: true
        look: place.node.look.split("/")[1] || "sapphire"
    }
    Picture {
        anchors { right: parent.right; bottom: parent.bottom; margins: -8 }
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
