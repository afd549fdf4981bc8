import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The chat panel of a match: the list of messages, the quick messages, and a field to type in. The quick
// messages are hidden while the player types.
DesignSpace {
    id: page
    readonly property bool open: screen.shown
    property bool wasOpen: false // false while the chat opens: its older messages then appear without an animation
    property string unfinishedText // kept until the chat opens again
    enabled: false
    // Disables this page when the chat closes. This also closes the device's keyboard.
    onOpenChanged: {
        const line = field.input, cursor = line.cursorPosition
        if (!open) unfinishedText = line.text.slice(0, cursor) + line.preeditText + line.text.slice(cursor)
        enabled = open
        Qt.callLater(() => wasOpen = open)
        if (open && unfinishedText) field.control.type(unfinishedText)
    }

    readonly property var lines: screen.control("content")
    // Height that the device's keyboard covers, in design pixels.
    property real keyboard: Qt.inputMethod.visible ? Qt.inputMethod.keyboardRectangle.height / factor : 0
    readonly property real heightBelowPanel: page.height / page.factor - frame.bottomEdge
    readonly property bool isTyping: keyboard > heightBelowPanel
    // Height that is left for the messages if the whole board stays visible.
    readonly property real messagesHeight: page.height / page.factor - Math.max(keyboard, heightBelowPanel)
                                           - frame.place.panelsHeight - frame.place.fullWidth - (isTyping ? 250 : 276 + messages.height)

    readonly property real topEdge: frame.topEdge - 12
    Component.onCompleted: Places.chat = page

    TalkFrame {
        id: frame
        node: screen
        raised: page.isTyping ? page.keyboard - page.heightBelowPanel : 0

        Column {
            width: parent.width
            spacing: 20

            NinePatch {
                width: parent.width
                height: Math.max(page.isTyping ? 150 : 190, Math.min(page.isTyping ? 340 : 500, page.messagesHeight))
                // The messages are hidden if the board would otherwise become too small.
                visible: !page.isTyping || page.messagesHeight > -0.25 * frame.place.fullWidth
                name: "well"
                slice: 58

                Picture { // icon that is shown while there are no messages
                    anchors.centerIn: parent
                    width: 150
                    height: width
                    visible: messageList.count === 0
                    opacity: 0.12
                    name: "signs/chat.png"
                }
                Scroller {
                    id: scroller
                    anchors.fill: parent
                    anchors.margins: 22
                    // Scrolls to the last message when the list grows.
                    onScrollRangeChanged: scrollTo(scrollRange)

                    Column {
                        width: parent.width
                        spacing: 14

                        Repeater {
                            id: messageList
                            model: page.lines.rows

                            ChatLine {
                                isNew: page.open && page.wasOpen
                                width: scroller.width - 12
                            }
                        }
                    }
                }
            }
            Scroller {
                id: messages
                width: parent.width
                height: 280
                visible: !page.isTyping

                QuickMessages {
                    width: parent.width
                    node: screen.control("ShotMsgPanel")
                }
            }
            Item {
                width: parent.width
                height: 126

                UiInput {
                    id: field
                    anchors.left: parent.left
                    anchors.right: send.left
                    anchors.rightMargin: 12
                    height: parent.height
                    control: screen.control("userMsg")
                    hint: screen.control("hint").text
                    limit: 50
                    onAccepted: send.control.press()
                }
                IconButton {
                    id: send
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    width: 132
                    face: "green"
                    sign: "send"
                    control: screen.control("sendBtn")
                }
            }
        }
    }
}
