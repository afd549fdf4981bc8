import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What a player says: an emoji or a few words. It hangs under their portrait.
//   node: the bubble's state    toRight: the portrait is at its right end    tip: where along it
Item {
    id: bubble

    property var node
    property bool toRight: false
    property real tip: toRight ? width - 110 : 110
    readonly property var emoji: node.control("smileyEmoji")
    readonly property var chat: node.control("chat")

    visible: node.shown
    width: emoji.source === "" ? Math.max(160, Math.min(460, words.advanceWidth + 70)) : node.isLarge ? 430 : 190
    height: emoji.source === "" ? 110 : node.isLarge ? 400 : 180
    transformOrigin: toRight ? Item.TopRight : Item.TopLeft

    Rectangle { // its tip
        x: bubble.tip - width / 2
        y: -10
        width: 34
        height: 34
        rotation: 45
        color: Theme.text
    }
    Rectangle {
        anchors.fill: parent
        radius: 36
        color: Theme.text
    }
    Picture {
        anchors.centerIn: parent
        width: bubble.height * 0.82
        height: width
        control: bubble.emoji
        visible: name !== ""
    }
    UiText {
        anchors.centerIn: parent
        width: parent.width - 50
        height: parent.height - 20
        horizontalAlignment: Text.AlignHCenter
        text: bubble.chat.text
        strong: true
        color: Theme.dark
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
        from: 0
        to: 1
        duration: 400
        easing.type: Easing.InOutBack
    }
}
