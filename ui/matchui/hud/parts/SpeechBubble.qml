import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A speech bubble with an emoji or a few words, below the portrait of a player. Large emojis are drawn
// without a bubble.
//   `node`: a C++ `SpeechBubble`.
//   `toRight`: true if the portrait is at the right end of the bubble.
//   `tipX`: the x coordinate of the bubble's tip.
//   `largeSize`: the size of a large emoji.
//   `openingDuration`: the duration of the opening animation, in milliseconds.
Item {
    id: bubble

    property var node
    property bool toRight: false
    property real tipX: toRight ? width - 110 : 110
    property real largeSize: 360
    property int openingDuration: 400
    property real fadeOpacity: 1
    readonly property var emoji: node.control("smileyEmoji")
    readonly property var chat: node.control("chat")

    // Changes with each new message. The bubble is then hidden and shown again, which restarts the opening
    // animation.
    readonly property int number: node.number
    onNumberChanged: {
        visible = false
        visible = Qt.binding(() => node.shown)
    }
    visible: node.shown
    opacity: node.isFading ? fadeOpacity : 1
    // Long messages have two lines.
    readonly property bool isLong: words.advanceWidth > 440
    readonly property size emojiSize: node.isLarge ? Qt.size(largeSize, largeSize) : Qt.size(190, 180)
    readonly property size textSize: isLong ? Qt.size(Math.min(510, words.advanceWidth * 0.6 + 90), 150)
                                            : Qt.size(Math.max(160, words.advanceWidth + 70), 110)
    readonly property size contentSize: emoji.source !== "" ? emojiSize : textSize
    width: contentSize.width
    height: contentSize.height
    transformOrigin: node.isLarge ? Item.Center : toRight ? Item.TopRight : Item.TopLeft

    Rectangle { // tip of the speech bubble
        visible: !bubble.node.isLarge
        x: bubble.tipX - width / 2
        y: -10
        width: 34
        height: 34
        rotation: 45
        color: Theme.text
    }
    Rectangle {
        visible: !bubble.node.isLarge
        anchors.fill: parent
        radius: 36
        color: Theme.text
    }
    LiveEmoji {
        anchors.centerIn: parent
        width: bubble.height * (bubble.node.isLarge ? 1 : 0.82)
        height: width
        visible: name !== ""
        name: bubble.emoji.source
        playing: bubble.node.shown
    }
    UiText {
        anchors.centerIn: parent
        width: parent.width - 50
        height: parent.height - 20
        horizontalAlignment: Text.AlignHCenter
        wrapMode: bubble.isLong ? Text.Wrap : Text.NoWrap
        lineHeight: 0.9
        text: bubble.chat.text
        bold: true
        color: Theme.textOnGold
    }
    TextMetrics {
        id: words
        text: bubble.chat.text
        font.family: Theme.font
        font.pixelSize: Theme.body
        font.weight: Font.Bold
    }
    NumberAnimation on scale {
        running: bubble.visible
        // The easing curve first goes down by 0.1. With a start of 0, the scale would be negative, and Qt's
        // software renderer would crash.
        from: 0.15
        to: 1
        duration: bubble.openingDuration
        easing.type: Easing.InOutBack
    }
    NumberAnimation on fadeOpacity {
        running: bubble.node.isFading
        from: 1
        to: 0
        duration: 700
    }
}
