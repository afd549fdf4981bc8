import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The two sides of a match over its table: the player's own at the near edge, the other one at the far edge, and
// between them what it is about. At the end the board falls there, and the cards turn into the panels beside it.
DesignSpace {
    id: view

    enum Beat { Search, Found, Versus, Pot, Drop }

    readonly property int beat: screen.beat
    readonly property bool four: screen.fourSeats
    readonly property bool dropping: beat === PreGameUI.Drop
    // For players, or for one who was found and doesn't come.
    readonly property bool waiting: screen.control("timer").shown && !dropping
    // How far the board has fallen, and the cards have gone: 0 to 1.
    property real fallen: 0
    property real flown: 0

    // What the match needs first is read while nobody waits for it.
    property var soon: ["Board", "GameMultiplayerUI"].map(name => Qt.createComponent(game.fileOf(name), Component.Asynchronous))
    BoardFace { visible: false; width: place.width }

    Binding { target: Places; property: "fall"; value: 1 - view.fallen }
    ParallelAnimation {
        running: view.dropping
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
        visible: !view.dropping
        farEdge: Math.min(400, place.playersEnd / 2 + 16)
        lamp: place.y + (place.height - height) / 2
    }
    Dust {
        id: dust
        anchors.fill: place
    }
    Item {
        id: page

        readonly property real ledge: Theme.ledge(height)
        readonly property real spare: Math.min(600, height - 1920)
        readonly property real portrait: view.four ? 300 + spare * 0.12 : 410 + spare * 0.2
        readonly property real inner: Math.min(width, 1240) - 60
        // Between the two sides.
        readonly property real middle: (far.y + far.height + near.y) / 2
        property real jolt: 0

        y: jolt
        width: parent.width
        height: parent.height
        visible: view.fallen < 1

        component Side: Row {
            id: side

            property var names: []
            property var panels: []
            property bool against: false

            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 20
            transform: Translate {
                NumberAnimation on y { from: side.against ? -700 : 700; to: 0; duration: 500; easing.type: Theme.easeIn }
            }
            Repeater {
                model: side.names
                VersusCard {
                    required property string modelData
                    required property int index
                    width: (page.inner - side.spacing * (side.names.length - 1)) / side.names.length
                    portrait: page.portrait
                    tall: view.four
                    against: side.against
                    atRight: side.against
                    panel: Places.panels[side.panels[index]] || null
                    way: view.flown
                    node: screen.control(modelData)
                    caption: screen.control("searchingForPlayerTxt").text
                }
            }
        }
        Side {
            id: far
            y: 44 + page.spare * 0.1
            names: view.four ? ["opponentUI", "secondOpponentUI"] : ["opponentUI"]
            panels: [1, 3]
            against: true
        }
        Side {
            id: near
            y: page.height - page.ledge - height - 16 - page.spare * 0.1
            names: view.four ? ["thisPlayerUI", "partnerUI"] : ["thisPlayerUI"]
            panels: [0, 2]
        }
        Wait {
            anchors.horizontalCenter: parent.horizontalCenter
            y: page.middle - height / 2
            width: 900
            node: screen
            visible: view.waiting
        }
        Callout {
            anchors.horizontalCenter: parent.horizontalCenter
            y: page.middle - height / 2
            text: screen.control("foundText").text
            visible: view.beat === PreGameUI.Found
        }
        VersusSign {
            x: (parent.width - width) / 2
            y: page.middle - (view.beat >= PreGameUI.Pot ? 315 : height / 2)
            there: view.beat >= PreGameUI.Versus && !view.waiting
            parted: view.dropping
            far: page.width / 2 + 300
            onClashed: blow.restart()
            Behavior on y { NumberAnimation { duration: 300; easing.type: Theme.easeIn } }
        }
        Pot { // it goes to where the match shows the prize
            readonly property real rest: page.middle + 65

            anchors.horizontalCenter: parent.horizontalCenter
            y: rest + (place.playersEnd / 2 - height / 2 - rest) * view.flown
            scale: 1 - 0.75 * view.flown
            filling: view.beat >= PreGameUI.Pot && amount.text !== "" && !view.waiting
            sources: [near, far]
            amount: screen.control("prizeTxt")
        }
        SequentialAnimation { // the two sides have clashed
            id: blow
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
}
