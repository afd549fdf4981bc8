import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Draws a token on the board. A light can pass over the token to show that the player is allowed to pocket
// it.
//   `node`: a C++ `CoinController`.
//   `unit`: the size of a board unit in pixels.
//   `shining`: true while the light passes over the token.
//   `isHighlighted`: true to mark the token with a pulsing ring.
//   `bubble`: a C++ `Text` for a speech bubble at the token, or null.
//   `worth`: see `TokenFace`.
Item {
    id: token

    required property var node
    property real unit
    property bool shining: false
    property bool isHighlighted: false
    property var bubble: null
    property string worth: ""

    visible: node.shown
    scale: node.scale
    opacity: node.opacity

    Rectangle {
        id: ring
        anchors.centerIn: parent
        visible: token.isHighlighted
        width: token.unit * 0.46
        height: width
        radius: width / 2
        color: "#40f4c566"
        border.color: Theme.gold
        border.width: 6
        SequentialAnimation on scale {
            running: ring.visible
            loops: Animation.Infinite
            NumberAnimation { from: 0.9; to: 1.35; duration: 700; easing.type: Easing.OutCubic }
            NumberAnimation { from: 1.35; to: 0.9; duration: 500; easing.type: Easing.InOutSine }
        }
    }
    TokenFace {
        kind: token.node.look
        worth: token.worth
        diameter: token.unit * 0.34
    }
    Rectangle {
        id: light

        property real lightPosition: 0

        anchors.centerIn: parent
        width: token.unit * 0.33
        height: width
        radius: width / 2
        rotation: 35
        visible: token.shining
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: Math.max(0, light.lightPosition - 0.3); color: "#00ffffff" }
            GradientStop { position: Math.max(0, Math.min(1, light.lightPosition)); color: light.lightPosition > 0 && light.lightPosition < 1 ? "#a0ffffff" : "#00ffffff" }
            GradientStop { position: Math.min(1, light.lightPosition + 0.3); color: "#00ffffff" }
        }
        NumberAnimation on lightPosition {
            running: token.shining
            from: -0.3
            to: 1.3
            duration: 900
        }
    }
    Rectangle { // connects the speech bubble with the token
        visible: speech.visible
        x: Math.max(speech.x + 24, -width / 2)
        y: speech.y < 0 ? speech.y + speech.height - 4 : token.unit * 0.17
        width: 8
        height: speech.gap - token.unit * 0.17 + 4
        color: speech.color
    }
    Rectangle { // on the side towards the middle, and never on a base line, where a striker would cover the text
        id: speech

        readonly property real fromMiddle: token.y - token.parent.height / 2
        readonly property real gap: Math.max(token.unit * 0.3, Math.abs(fromMiddle) - token.unit * 1.5)

        visible: token.bubble !== null && token.bubble.shown
        x: Math.max(90 - token.x, Math.min(-width / 2, token.parent.width - token.x - width - 90))
        y: fromMiddle < 0 ? gap : -gap - height
        width: words.width + 48
        height: 74
        radius: 37
        color: Theme.text
        UiText {
            id: words
            anchors.centerIn: parent
            text: token.bubble ? token.bubble.text : ""
            color: Theme.textOnGold
            size: Theme.small + 4
            bold: true
        }
    }
}
