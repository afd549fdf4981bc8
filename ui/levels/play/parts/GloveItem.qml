import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The glove booster waits at a pocket. After a token has touched the glove, the glove grabs another token and
// carries it away.
//   `node`: a C++ `Glove`.
//   `offscreenX`: an x coordinate outside the screen.
Item {
    id: glove

    property var node
    property real offscreenX
    readonly property string stage: node.stage
    readonly property bool isTouched: node.shown && stage !== "Waiting"
    readonly property bool isClosed: stage === "Grabbing" || stage === "Carrying"
    readonly property real size: Places.unit * 1.05
    // The glove moves away from the pocket, so that it doesn't hide the falling token.
    readonly property point from: Places.toPixels(node.x * (1 - 0.14 * hand.growProgress), node.z * (1 - 0.14 * hand.growProgress))
    readonly property point to: Places.toPixels(node.tokenX, node.tokenZ)
    property real reachProgress: isClosed || stage === "Reaching" ? 1 : 0
    property real carryProgress: stage === "Carrying" ? 1 : 0

    Behavior on reachProgress { NumberAnimation { duration: 480; easing.type: Easing.InOutCubic } }
    Behavior on carryProgress { NumberAnimation { duration: 480; easing.type: Easing.InBack } }

    BoosterSpot {
        node: glove.node
        spotColor: Theme.blue

        Picture {
            anchors.centerIn: parent
            width: Places.unit * 0.6
            height: width
            name: "pieces/glove-open.png"
        }
    }
    Item {
        id: hand

        property real growProgress: glove.isTouched ? 1 : 0

        x: glove.from.x + (glove.to.x - glove.from.x) * glove.reachProgress + (glove.offscreenX - glove.to.x) * glove.carryProgress
        y: glove.from.y + (glove.to.y - glove.from.y) * glove.reachProgress - 160 * glove.carryProgress * glove.carryProgress
        visible: growProgress > 0
        opacity: Math.min(1, growProgress * 2)
        Behavior on growProgress { NumberAnimation { duration: 200 } }

        TokenFace {
            visible: glove.stage === "Carrying"
            kind: glove.node.tokenLook || "black"
            diameter: Places.unit * 0.34
        }
        Picture { // shifted so that the glove's fingers close over the token's near edge
            x: -width / 2
            y: -height * (0.5 - 0.27 * glove.reachProgress)
            width: glove.size
            height: width
            name: glove.isClosed ? "pieces/glove-closed.png" : "pieces/glove-open.png"
            scale: (0.57 + 0.43 * hand.growProgress) * (glove.isClosed ? 0.9 : 1 + 0.2 * Math.sin(glove.reachProgress * Math.PI))

            SequentialAnimation on rotation { // the glove shakes impatiently while it waits
                running: glove.isTouched && glove.stage === "Touched"
                loops: Animation.Infinite
                alwaysRunToEnd: true
                NumberAnimation { to: 12; duration: 130; easing.type: Easing.OutSine }
                NumberAnimation { to: -12; duration: 260; easing.type: Easing.InOutSine }
                NumberAnimation { to: 0; duration: 130; easing.type: Easing.InSine }
            }
        }
    }
}
