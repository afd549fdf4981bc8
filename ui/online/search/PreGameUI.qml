import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The versus screen before an online match. The player's own side is at the near edge of the table, the
// opponents are at the far edge. Between them, a countdown runs during the search for opponents. At the end,
// the board falls onto the table, and the players' cards change into the panels beside the board.
DesignSpace {
    id: view

    readonly property bool fourSeats: screen.fourSeats
    readonly property bool isDropping: screen.beat === "Drop"
    // True during the search, and while an opponent was found but hasn't joined yet.
    readonly property bool isWaiting: screen.control("timer").shown && !isDropping
    // Progress of the animation before the match, from 0 to 1. `fallen` is for the board that falls onto the
    // table, `flown` for the players' cards.
    property real fallen: 0
    property real flown: 0

    // Loads the files of the match's screens in advance, so that the player doesn't have to wait for them
    // later.
    property var preloaded: ["Board", "GameMultiplayerUI"].map(name => Qt.createComponent(game.fileOf(name), Component.Asynchronous))
    BoardFace { visible: false; width: place.width; look: screen.board }

    readonly property real fall: 1 - fallen
    Component.onCompleted: Places.entrance = view
    ParallelAnimation {
        running: view.isDropping
        NumberAnimation { target: view; property: "flown"; to: 1; duration: 480; easing.type: Easing.InOutCubic }
        SequentialAnimation {
            NumberAnimation { target: view; property: "fallen"; to: 0.995; duration: 480; easing.type: Easing.InQuad }
            ScriptAction { script: dust.start() }
            NumberAnimation { target: view; property: "fallen"; to: 0.985; duration: 50; easing.type: Easing.OutQuad }
            NumberAnimation { target: view; property: "fallen"; to: 1; duration: 70; easing.type: Easing.InQuad }
        }
    }

    BoardPlace { id: place }
    Table {
        visible: !view.isDropping
        look: screen.board
        city: screen.city
        farEdge: Math.min(400, place.playersEnd / 2 + 16)
        clothOffset: place.y + (place.height - height) / 2
    }
    Dust {
        id: dust
        anchors.fill: place
    }
    VersusSides {
        id: page

        property real jolt: 0

        y: jolt
        width: parent.width
        height: parent.height
        visible: view.fallen < 1
        fourSeats: view.fourSeats
        panelProgress: view.flown
        presentSides: screen.sidesThere
        caption: screen.control("searchingForPlayerTxt").text

        SearchCountdown {
            anchors.horizontalCenter: parent.horizontalCenter
            y: page.middle - height / 2
            width: 900
            node: screen
            visible: view.isWaiting
        }
        Callout {
            anchors.horizontalCenter: parent.horizontalCenter
            y: page.middle - height / 2
            text: screen.control("foundText").text
            visible: screen.beat === "Found" && (!view.fourSeats || screen.control("secondOpponentUI").reel === "Known")
        }
        VersusSign {
            x: (parent.width - width) / 2
            y: page.middle - height / 2
            isShown: screen.reached("beat", "Versus") && !view.isWaiting
            isLeaving: view.isDropping
            startDistance: page.width / 2 + 300
            onClashed: shake.restart()
        }
        SequentialAnimation { // shakes the page when the letters V and S clash
            id: shake
            NumberAnimation { target: page; property: "jolt"; to: 22; duration: 40; easing.type: Easing.OutQuad }
            NumberAnimation { target: page; property: "jolt"; to: 0; duration: 260; easing.type: Theme.spring; easing.overshoot: 5 }
        }
    }
    IconButton {
        anchors.left: parent.left
        anchors.leftMargin: place.x + 24
        y: place.buttonsY - height / 2
        sign: "back"
        control: screen.control("BackBtn")
    }
    IconButton {
        anchors.horizontalCenter: parent.horizontalCenter
        y: place.buttonsY - height / 2
        sign: "friends"
        control: screen.control("LoginBtn")
        Picture { // shows that the player gets gems for signing in
            anchors.horizontalCenter: parent.right
            anchors.horizontalCenterOffset: -14
            anchors.verticalCenter: parent.top
            anchors.verticalCenterOffset: 22
            width: 56
            height: width
            name: "icons/gem.png"
        }
    }
    Counter {
        anchors.right: parent.right
        anchors.rightMargin: place.x + 24
        y: place.buttonsY - height / 2
        visible: plusControl.shown
        control: screen.control("coins")
        showsPlus: true
        plusControl: screen.control("ShopBtn")
    }
}
