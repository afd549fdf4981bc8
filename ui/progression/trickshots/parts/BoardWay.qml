import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// Animates the board of a trick shot. The board slides into the screen, or drops onto the table.
//   `place`: an item at the board's final position.
//   `boardPlace`: the current step of the animation, from `SuperShotManager::boardPlace` in C++.
//   `apart`: true when the target circles move apart, which shakes the board.
//   `last`: the appearance of the previous board, which the new board pushes away. Null if there is none.
Item {
    id: way

    property Item place
    property string boardPlace
    property bool apart: false
    property var last: null

    // A distance that is outside any screen, in units of the board.
    readonly property real away: 10

    property real fall: boardPlace === "Away" || boardPlace === "Drops" ? 1 : 0
    property real down: boardPlace === "Slides" ? away : 0
    property real aside: 0
    readonly property point slideOffset: Qt.point(aside, down)
    property real tilt: 0
    property real gone: 0 // how far the previous board has moved away

    anchors.fill: parent

    function come() { if (boardPlace === "Slides") slide.restart(); else if (boardPlace === "Drops") drop.restart() }
    Component.onCompleted: {
        Places.entrance = way
        come()
    }
    onBoardPlaceChanged: come()
    onApartChanged: if (apart) shake.restart()

    ParallelAnimation { // the board slides in, a little too far, and back
        id: slide
        SequentialAnimation {
            PropertyAction { target: way; property: "fall"; value: 0 }
            NumberAnimation { target: way; property: "down"; from: way.away; to: -0.4; duration: 480; easing.type: Easing.OutCubic }
            NumberAnimation { target: way; property: "down"; to: 0; duration: 300; easing.type: Easing.InOutQuad }
        }
        SequentialAnimation {
            NumberAnimation { target: way; property: "tilt"; from: 5; to: -0.8; duration: 480; easing.type: Easing.OutQuad }
            NumberAnimation { target: way; property: "tilt"; to: 0; duration: 300; easing.type: Easing.InOutQuad }
        }
    }
    ParallelAnimation { // the board falls onto the table, bounces once and pushes the old board away
        id: drop
        SequentialAnimation {
            NumberAnimation { target: way; property: "fall"; from: 0.99; to: 0; duration: 300; easing.type: Easing.InQuad }
            ScriptAction { script: dust.start() }
            NumberAnimation { target: way; property: "fall"; to: 0.03; duration: 90; easing.type: Easing.OutQuad }
            NumberAnimation { target: way; property: "fall"; to: 0; duration: 110; easing.type: Easing.InQuad }
        }
        SequentialAnimation {
            PauseAnimation { duration: 300 }
            NumberAnimation { target: way; property: "tilt"; to: 0.7; duration: 90; easing.type: Easing.OutQuad }
            NumberAnimation { target: way; property: "tilt"; to: 0; duration: 260; easing.type: Easing.InOutQuad }
        }
        SequentialAnimation {
            PauseAnimation { duration: 90 }
            NumberAnimation { target: way; property: "gone"; from: 0; to: 1; duration: 450; easing.type: Easing.OutQuad }
        }
    }
    ParallelAnimation { // a short shake that fades out
        id: shake
        SequentialAnimation {
            NumberAnimation { target: way; property: "aside"; to: 0.16; duration: 50; easing.type: Easing.OutQuad }
            NumberAnimation { target: way; property: "aside"; to: -0.1; duration: 90; easing.type: Easing.InOutQuad }
            NumberAnimation { target: way; property: "aside"; to: 0.05; duration: 90; easing.type: Easing.InOutQuad }
            NumberAnimation { target: way; property: "aside"; to: 0; duration: 120; easing.type: Easing.InOutQuad }
        }
        SequentialAnimation {
            NumberAnimation { target: way; property: "tilt"; to: 1.1; duration: 60; easing.type: Easing.OutQuad }
            NumberAnimation { target: way; property: "tilt"; to: -0.7; duration: 100; easing.type: Easing.InOutQuad }
            NumberAnimation { target: way; property: "tilt"; to: 0; duration: 160; easing.type: Easing.InOutQuad }
        }
    }

    Dust {
        id: dust
        parent: Places.board ? Places.board.tableLayer : way
        x: way.place.x
        y: way.place.y
        width: way.place.width
        height: width
    }
    BoardFace {
        parent: Places.board ? Places.board.tableLayer : way
        visible: drop.running && way.last !== null && way.gone < 1
        x: way.place.x
        y: way.place.y + way.gone * way.away * Places.unit
        rotation: -9 * way.gone
        width: way.place.width
        look: way.last || ""
    }
}
