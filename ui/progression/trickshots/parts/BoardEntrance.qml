import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// Animates the board of a trick shot. The board slides into the screen, or drops onto the table.
//   `place`: an item at the board's final position.
//   `boardPlace`: the current step of the animation, from `SuperShotManager::boardPlace` in C++.
//   `areCirclesApart`: true when the target circles move apart, which shakes the board.
//   `previousLook`: the appearance of the previous board, which the new board pushes away. Null if there is
//     none.
Item {
    id: entrance

    property Item place
    property string boardPlace
    property bool areCirclesApart: false
    property var previousLook: null

    // A distance that is outside any screen, in units of the board.
    readonly property real outside: 10

    property real fall: boardPlace === "Away" || boardPlace === "Drops" ? 1 : 0
    property real slideY: boardPlace === "Slides" ? outside : 0
    property real slideX: 0
    readonly property point slideOffset: Qt.point(slideX, slideY)
    property real tilt: 0
    property real previousProgress: 0 // how far the previous board has moved away

    anchors.fill: parent

    function start() { if (boardPlace === "Slides") slideAnimation.restart(); else if (boardPlace === "Drops") dropAnimation.restart() }
    Component.onCompleted: {
        Places.entrance = entrance
        start()
    }
    onBoardPlaceChanged: start()
    onAreCirclesApartChanged: if (areCirclesApart) shakeAnimation.restart()

    ParallelAnimation { // the board slides in, a little too far, and back
        id: slideAnimation
        SequentialAnimation {
            PropertyAction { target: entrance; property: "fall"; value: 0 }
            NumberAnimation { target: entrance; property: "slideY"; from: entrance.outside; to: -0.4; duration: 480; easing.type: Easing.OutCubic }
            NumberAnimation { target: entrance; property: "slideY"; to: 0; duration: 300; easing.type: Easing.InOutQuad }
        }
        SequentialAnimation {
            NumberAnimation { target: entrance; property: "tilt"; from: 5; to: -0.8; duration: 480; easing.type: Easing.OutQuad }
            NumberAnimation { target: entrance; property: "tilt"; to: 0; duration: 300; easing.type: Easing.InOutQuad }
        }
    }
    ParallelAnimation { // the board falls onto the table, bounces once and pushes the old board away
        id: dropAnimation
        SequentialAnimation {
            NumberAnimation { target: entrance; property: "fall"; from: 0.99; to: 0; duration: 300; easing.type: Easing.InQuad }
            ScriptAction { script: dust.start() }
            NumberAnimation { target: entrance; property: "fall"; to: 0.03; duration: 90; easing.type: Easing.OutQuad }
            NumberAnimation { target: entrance; property: "fall"; to: 0; duration: 110; easing.type: Easing.InQuad }
        }
        SequentialAnimation {
            PauseAnimation { duration: 300 }
            NumberAnimation { target: entrance; property: "tilt"; to: 0.7; duration: 90; easing.type: Easing.OutQuad }
            NumberAnimation { target: entrance; property: "tilt"; to: 0; duration: 260; easing.type: Easing.InOutQuad }
        }
        SequentialAnimation {
            PauseAnimation { duration: 90 }
            NumberAnimation { target: entrance; property: "previousProgress"; from: 0; to: 1; duration: 450; easing.type: Easing.OutQuad }
        }
    }
    ParallelAnimation { // a short shake that fades out
        id: shakeAnimation
        SequentialAnimation {
            NumberAnimation { target: entrance; property: "slideX"; to: 0.16; duration: 50; easing.type: Easing.OutQuad }
            NumberAnimation { target: entrance; property: "slideX"; to: -0.1; duration: 90; easing.type: Easing.InOutQuad }
            NumberAnimation { target: entrance; property: "slideX"; to: 0.05; duration: 90; easing.type: Easing.InOutQuad }
            NumberAnimation { target: entrance; property: "slideX"; to: 0; duration: 120; easing.type: Easing.InOutQuad }
        }
        SequentialAnimation {
            NumberAnimation { target: entrance; property: "tilt"; to: 1.1; duration: 60; easing.type: Easing.OutQuad }
            NumberAnimation { target: entrance; property: "tilt"; to: -0.7; duration: 100; easing.type: Easing.InOutQuad }
            NumberAnimation { target: entrance; property: "tilt"; to: 0; duration: 160; easing.type: Easing.InOutQuad }
        }
    }

    Dust {
        id: dust
        parent: Places.board ? Places.board.tableLayer : entrance
        x: entrance.place.x
        y: entrance.place.y
        width: entrance.place.width
        height: width
    }
    BoardFace {
        parent: Places.board ? Places.board.tableLayer : entrance
        visible: dropAnimation.running && entrance.previousLook !== null && entrance.previousProgress < 1
        x: entrance.place.x
        y: entrance.place.y + entrance.previousProgress * entrance.outside * Places.unit
        rotation: -9 * entrance.previousProgress
        width: entrance.place.width
        look: entrance.previousLook || ""
    }
}
