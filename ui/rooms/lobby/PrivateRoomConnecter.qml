import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "qrc:/ui/online/search/parts"
import "parts"

// The lobby of a private room. Its background is the table on which the match will be played. Each member's
// card is at their side of the table. The room's number, which friends need to join, is in the middle.
DesignSpace {
    id: view

    readonly property bool fourSeats: !screen.control("opponentUI").shown || screen.control("secondOpponentUI").shown

    BoardPlace { id: place }
    Table {
        look: screen.board
        city: screen.city
        farEdge: Math.min(400, place.playersEnd / 2 + 16)
        clothOffset: place.y + (place.height - height) / 2
    }
    VersusSides {
        id: sides

        width: parent.width
        height: parent.height
        fourSeats: view.fourSeats
        farPlayers: ["opponentUI", "secondOpponentUI"]
        nearPlayers: ["thisPlayerUI", "partnerUI"]
        emptyContent: FreeSeat {
            isTall: view.fourSeats
            caption: screen.control("freeTxt")
            inviteCaption: screen.control("inviteTxt")
            hasArrow: !screen.control("secondOpponentUI").shown
        }
    }
    Column {
        anchors.horizontalCenter: parent.horizontalCenter
        y: sides.middle - height / 2
        width: 960
        spacing: 26

        RoomNumber {
            width: parent.width
            caption: screen.control("headerTxt")
            number: screen.control("roomId")
            copyControl: screen.control("CopyBtn")
            transform: Translate {
                NumberAnimation on y { from: -300; to: 0; duration: 200; easing.type: Theme.spring }
            }
        }
        UiText {
            width: parent.width
            height: 56
            horizontalAlignment: Text.AlignHCenter
            text: ["pairTxt", "GameModeText", "TXT_bet"].map(name => screen.control(name)).filter(text => text.shown)
                                                        .map(text => text.text).join("  ·  ")
            color: Theme.gold
            bold: true
        }
        UiText {
            width: parent.width
            height: 56
            horizontalAlignment: Text.AlignHCenter
            control: screen.control(screen.control("weShouldStartTxt").shown ? "weShouldStartTxt" : "roomJoinedSucessfullyTxt")
            size: Theme.heading
            bold: true
        }
        UiText {
            width: parent.width
            height: 96
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: screen.control("joinMessage")
            size: Theme.heading
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 30
            visible: screen.control("ShareBtn").shown

            UiButton {
                width: 420
                style: Theme.secondary
                sign: "share"
                control: screen.control("ShareBtn")
                caption: screen.control("shareTxt")
            }
            IconButton {
                sign: "chat"
                face: "green"
                control: screen.control("WhatsUpBtn")
            }
            IconButton {
                sign: "globe"
                control: screen.control("FaceBookBtn")
            }
        }
    }
    IconButton {
        anchors.left: parent.left
        anchors.leftMargin: place.x + 24
        y: place.buttonsY - height / 2
        sign: "exit"
        control: screen.control("BackBtn")
    }
    UiButton {
        anchors.horizontalCenter: parent.horizontalCenter
        y: place.buttonsY - height / 2
        width: 560
        sign: "play"
        size: Theme.title
        control: screen.control("startBtn")
        caption: screen.control("startTxt")
        opacity: screen.isOpponetJoined ? 1 : 0.6

        HintArrow { visible: screen.isOpponetJoined }

        Glint {
            visible: screen.isOpponetJoined
            delay: 400
            pause: 2200
        }
    }
    UiButton {
        anchors.horizontalCenter: parent.horizontalCenter
        y: place.buttonsY - height / 2
        width: 560
        sign: "exit"
        control: screen.control("LeaveBtn")
        caption: screen.control("leaveTxt")
    }
}
