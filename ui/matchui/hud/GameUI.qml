import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// Around the board of two players: they and the turn's time above it, the ways out and the aids below.
DesignSpace {
    BoardPlace { id: place }

    Item {
        id: players
        anchors.left: place.left
        anchors.right: place.right
        y: (place.y - (screen.isShared ? place.sliderHeight : 0) - height) / 2
        height: 220
        transform: Translate {
            NumberAnimation on y { from: -400; to: 0; duration: 500; easing.type: Theme.easeIn }
        }

        PlayerPanel {
            id: first
            anchors.left: parent.left
            node: screen.control("player1UI")
        }
        PlayerPanel {
            id: second
            anchors.right: parent.right
            atRight: true
            node: screen.control("player2UI")

            property int pulse: screen.opponentPulse
            onPulseChanged: found.restart()
            SequentialAnimation {
                id: found
                NumberAnimation { target: second; property: "scale"; to: 1.15; duration: 100 }
                NumberAnimation { target: second; property: "scale"; to: 1; duration: 100 }
            }
        }
        Bolt {
            anchors.centerIn: parent
            tint: screen.bolt
        }
    }
    Binding { target: Places; property: "tray1"; value: first.tray }
    Binding { target: Places; property: "tray2"; value: second.tray }

    MatchFrame {
        node: screen
        place: place
    }
}
