import QtQuick
import "board"
import "controls"
import "matchui"

// Around the board: the players and the turn's time above it, the ways out and the aids below.
DesignSpace {
    id: view

    readonly property real pageHeight: height / factor
    readonly property var info: screen.control("localInfo")
    readonly property var callout: info.control("MeniuCallout")

    BoardPlace { id: place }

    // --- Above

    Item {
        id: players
        anchors.left: place.left
        anchors.right: place.right
        y: (place.y - (screen.isShared ? place.sliderHeight : 0) - height) / 2
        height: 220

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
    Binding { target: Places; property: "sky"; value: sky }

    Item {
        id: sky
        anchors.fill: place
    }
    Confetti {
        anchors.fill: parent
        style: 1
        seconds: 4.5

        property int bursts: screen.confetti
        onBurstsChanged: start()
    }

    // --- Below

    MouseArea { // beside the open callout: closes it
        anchors.fill: parent
        visible: view.callout.shown || card.visible
        onClicked: view.info.control("MenuBtn").press()
    }
    InfoCard {
        id: card
        anchors.horizontalCenter: place.horizontalCenter
        anchors.bottom: buttons.top
        anchors.bottomMargin: 40
        width: 760
        node: view.info.control("InfoPanel")
    }
    Item {
        id: buttons
        anchors.left: place.left
        anchors.right: place.right
        anchors.leftMargin: 12
        anchors.rightMargin: 12
        y: (place.y + place.height + place.sliderHeight + view.pageHeight - height) / 2
        height: Theme.touch

        IconButton {
            anchors.left: parent.left
            sign: "exit"
            control: screen.control("ExitBtn")
        }
        Row {
            anchors.right: parent.right
            spacing: 24

            IconButton {
                face: "gold"
                sign: "target"
                control: screen.control("powerUpBtn")
            }
            IconButton {
                id: menu
                sign: view.callout.shown || card.visible ? "close" : "menu"
                control: view.info.control("MenuBtn")
            }
        }
        Card {
            id: bubble
            anchors.right: parent.right
            anchors.bottom: parent.top
            anchors.bottomMargin: 16
            width: 182
            height: 182
            visible: view.callout.shown
            transformOrigin: Item.Bottom

            IconButton {
                anchors.centerIn: parent
                sign: "info"
                control: view.callout.control("InfoBtn")
            }
            NumberAnimation on scale {
                running: bubble.visible
                from: 0.4
                to: 1
                duration: Theme.swift
                easing.type: Theme.spring
            }
        }
    }
}
