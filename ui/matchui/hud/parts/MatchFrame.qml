import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The parts of the HUD that all matches have: the confetti, and the buttons for the exit, the power aim and
// the menu. Children are placed between these buttons.
//   `node`: a C++ `MatchUI`.
//   `place`: the `BoardPlace` of the page.
Item {
    id: frame

    default property alias middleButtons: middleButtons.data
    property var node
    property Item place
    readonly property var info: node.control("localInfo")
    readonly property var callout: info.control("MeniuCallout")
    readonly property bool isMenuOpen: callout.shown || card.visible
    // The button that opens and closes the small menu `callout`. Online matches have no menu button, so the
    // exit button opens the menu there.
    readonly property var opener: info.control("MenuBtn").shown ? menu : exit
    readonly property int confettiCount: node.confetti
    property int startedConfetti: 0
    onConfettiCountChanged: {
        for (; startedConfetti < confettiCount; ++startedConfetti) (startedConfetti % 2 ? fountain : cannons).start()
    }

    anchors.fill: parent

    Item {
        id: flightLayer
        x: frame.place.x
        y: frame.place.y
        width: frame.place.width
        height: frame.place.height
    }
    Binding { target: Places; property: "flightLayer"; value: flightLayer }

    Confetti {
        id: cannons
        anchors.fill: parent
        style: Confetti.Cannons
        seconds: 4.5
    }
    Confetti {
        id: fountain
        anchors.fill: parent
        style: Confetti.Fountain
        seconds: 3.5
    }
    Touch { // closes the open callout when the player taps beside it
        shrinks: null
        tapTolerance: Infinity // closes the callout even if the tap becomes a drag
        visible: frame.isMenuOpen
        onClicked: frame.opener.control.press()
    }
    InfoCard {
        id: card
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: buttons.top
        anchors.bottomMargin: 40
        width: 760
        node: frame.info.control("InfoPanel")
    }
    Item {
        id: buttons
        x: (parent.width - width) / 2
        y: frame.place.buttonsY - height / 2
        width: frame.place.fullWidth - 48
        height: Theme.touchSize
        transform: Translate {
            NumberAnimation on y { from: 400; to: 0; duration: 500; easing.type: Theme.easeIn }
        }

        IconButton {
            id: exit
            anchors.left: parent.left
            sign: frame.isMenuOpen && frame.opener === exit ? "close" : "exit"
            control: frame.node.control("ExitBtn")
        }
        Item {
            anchors.left: exit.right
            anchors.right: rightButtons.left
            height: parent.height

            Row {
                id: middleButtons
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 24
            }
        }
        Row {
            id: rightButtons
            anchors.right: parent.right
            spacing: 24

            PowerAimButton { control: frame.node.control("powerUpBtn") }
            IconButton {
                id: menu
                sign: frame.isMenuOpen ? "close" : "menu"
                control: frame.info.control("MenuBtn")
            }
        }
        Card {
            id: menuCard
            anchors.left: frame.opener === exit ? parent.left : undefined
            anchors.right: frame.opener === exit ? undefined : parent.right
            anchors.bottom: parent.top
            anchors.bottomMargin: 16
            width: 182
            height: menuButtons.height + 32
            visible: frame.callout.shown
            transformOrigin: Item.Bottom

            Column {
                id: menuButtons
                anchors.centerIn: parent
                spacing: 16

                IconButton {
                    sign: "info"
                    control: frame.callout.control("InfoBtn")
                }
                IconButton {
                    sign: "mail"
                    control: frame.callout.control("ReportBtn")
                }
                IconButton {
                    sign: "exit"
                    control: frame.callout.control("LeaveBtn")
                }
            }
            NumberAnimation on scale {
                running: menuCard.visible
                from: 0.4
                to: 1
                duration: Theme.mediumDuration
                easing.type: Theme.spring
            }
        }
    }
}
