import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card of a city in which online matches are played. The card turns over to show a description of the
// city.
//   `node`: a C++ `BetRoomItemUI`.
Item {
    id: card

    property var node
    property real turnProgress: node.isTurned ? 1 : 0
    Behavior on turnProgress { NumberAnimation { duration: 500; easing.type: Easing.InOutSine } }

    transform: Scale {
        origin.x: card.width / 2
        xScale: Math.max(0.01, Math.abs(1 - 2 * card.turnProgress))
    }
    BetCardFront {
        anchors.fill: parent
        visible: card.turnProgress < 0.5
        node: card.node
    }
    Item {
        anchors.fill: parent
        visible: card.turnProgress >= 0.5

        Loader {
            anchors.fill: parent
            active: card.turnProgress > 0
            sourceComponent: Component { BetCardBack { node: card.node } }
        }
        Touch {
            control: card.node.control("infoPanel")
            shrinks: null
        }
    }
    NinePatch { // plate with the city's name, on the upper edge of the card
        anchors.horizontalCenter: parent.horizontalCenter
        y: -50
        width: Math.max(380, Math.min(card.width - 120, name.implicitWidth + 110))
        height: 124
        name: "card-gold"
        slice: 66
        margin: 20

        UiText {
            id: name
            anchors.centerIn: parent
            width: parent.width - 60
            height: 100
            horizontalAlignment: Text.AlignHCenter
            control: card.node.control("itemName")
            size: Theme.title + 4 // with larger letters, Qt would draw the text again in each frame
            bold: true
            color: Theme.gold
        }
    }
}
