import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/internet/parts"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "qrc:/ui/matchui/hud/parts"
import "qrc:/ui/online/talk/parts"
import "parts"

// The HUD of an online match with two or four players. The players' panels, the turn indicator and the pot
// are above the board. The player's gems, the connection quality and the buttons are below it.
DesignSpace {
    id: view

    readonly property int payments: screen.payments
    onPaymentsChanged: pulse.restart()

    BoardPlace { id: place }

    PanelRow {
        id: players
        place: place
        bolt: screen.bolt
        between: pot.width
        lift: pot.visible ? 50 : 0

        Loader {
            id: panels
            anchors.fill: parent
            sourceComponent: screen.fourSeats ? four : two
        }
        // The players' panels pulse when the entry fees are paid.
        SequentialAnimation {
            id: pulse
            component Size: NumberAnimation { targets: panels.item.sides; property: "scale"; duration: 100 }
            Size { to: 1.1 }
            Size { to: 0.95 }
            Size { to: 1 }
        }
        Component {
            id: two
            TwoPlayers {
                row: players
                turnScale: 1.26
                turnScaleDuration: 450
            }
        }
        Component {
            id: four
            FourPlayers { row: players }
        }
        Pot {
            id: pot
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height / 2
            node: screen
            avatars: panels.item ? panels.item.avatars : []
        }
    }
    // Parent of the players' names on the board's rails, and of the panel for voice calls.
    Item {
        anchors.fill: place
        Component.onCompleted: Places.rails = this
        z: -1 // below the players' speech bubbles
        visible: Places.fall === 0

        Repeater {
            model: screen.fourSeats ? ["player1UI", "player2UI", "partnerUI", "secondOpponentUI"] : []
            SideName {
                required property int index
                required property string modelData
                readonly property var player: screen.control(modelData)
                side: index
                rail: parent.width * 0.0572
                name: player.control("NameOnBoard").text
                hasTurn: player.ActiveTurn
            }
        }
    }
    // Row with the connection quality and the gems, between the slider and the table's edge.
    Item {
        id: shelf
        anchors.horizontalCenter: parent.horizontalCenter
        y: (place.usualY + place.fullWidth + place.sliderHeight / 2 + 30 + parent.height - Theme.railHeight(parent.height) - height) / 2
        width: place.fullWidth - 16
        height: 70

        ConnectionBadge {
            anchors.left: parent.left
            height: parent.height
            control: screen.control("connectionCheck")
        }
        Counter {
            id: gems
            anchors.right: parent.right
            width: 210
            height: parent.height
            icon: "icons/gem.png"
            control: screen.control("Gems")
        }
        // A plus sign that slides out from behind the gem counter, and back again.
        Picture {
            id: plusSign
            readonly property bool isShown: screen.control("GemButton").shown
            property real slideProgress: isShown ? 1 : 0

            anchors.right: gems.left
            anchors.rightMargin: 28 - (1 - slideProgress) * (width + 40)
            anchors.verticalCenter: parent.verticalCenter
            z: -1
            width: 84
            height: width
            opacity: slideProgress
            name: "ui/round-green.png"
            Behavior on slideProgress { NumberAnimation { duration: 500; easing.type: Easing.OutCubic } }

            Picture {
                anchors.centerIn: parent
                width: 42
                height: width
                name: "signs/plus.png"
            }
        }
        // Touch area for the gem counter and the plus. It isn't larger, because the striker's slider is close
        // to it.
        Touch {
            anchors.centerIn: undefined
            anchors.left: plusSign.left
            anchors.right: gems.right
            height: parent.height
            shrinks: null
            control: screen.control("GemButton")
            visible: control.shown
        }
    }
    MatchFrame {
        node: screen
        place: place

        IconButton {
            sign: "board"
            control: screen.control("themeBtnRef")
        }
        MatchTalk { node: screen.control("MatchTalk") }
    }
}
