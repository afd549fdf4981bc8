import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A city to play in. It turns over to tell about itself.
//   node: a BetRoomItemUI's state
Item {
    id: card

    property var node
    property real turned: node.isTurned ? 1 : 0
    Behavior on turned { NumberAnimation { duration: 500; easing.type: Easing.InOutSine } }

    transform: Scale {
        origin.x: card.width / 2
        xScale: Math.max(0.01, Math.abs(1 - 2 * card.turned))
    }
    BetCardFront {
        anchors.fill: parent
        visible: card.turned < 0.5
        node: card.node
    }
    Item {
        anchors.fill: parent
        visible: card.turned >= 0.5

        Loader {
            anchors.fill: parent
            active: card.turned > 0
            sourceComponent: Component { BetCardBack { node: card.node } }
        }
        Touch {
            control: card.node.control("infoPanel")
            moves: null
        }
    }
}
