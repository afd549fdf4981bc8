import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// An older design of the chat in a match. The quick messages are in a row that scrolls while an arrow button
// is held.
DesignSpace {
    id: page

    readonly property real keyboard: Qt.inputMethod.visible ? Qt.inputMethod.keyboardRectangle.height / factor : 0
    property alias quickMessages: messageRow
    enabled: screen.shown

    TalkFrame {
        id: frame
        node: screen
        raised: Math.max(0, page.keyboard - (page.height / page.factor - frame.bottomEdge))

        Column {
            width: parent.width
            spacing: 20

            Scroller {
                id: scroller
                width: parent.width
                height: 400
                // Scrolls to the last message when the list grows.
                onScrollRangeChanged: scrollTo(scrollRange)

                Column {
                    width: parent.width
                    spacing: 14

                    Repeater {
                        model: screen.control("content").rows

                        ChatLine {
                            id: line
                            width: scroller.width - 12

                            Repeater { // menu button beside the messages of other players
                                model: line.node.isOwn ? 0 : 1
                                IconButton {
                                    anchors.right: parent.right
                                    anchors.bottom: parent.bottom
                                    width: 92
                                    sign: "menu"
                                    control: line.node.control("reportUserBtn")
                                }
                            }
                        }
                    }
                }
            }
            Row {
                LayoutMirroring.enabled: false
                LayoutMirroring.childrenInherit: true
                spacing: 12

                IconButton {
                    id: left
                    width: 124
                    sign: "back"
                }
                Item { // `scrollPosition`, `scrollTo` and `reveal` work as in `Scroller`
                    id: messageRow
                    readonly property real scrollRange: messageContent.width - width
                    property real scrollPosition: 0
                    function scrollTo(length) { scrollPosition = Math.max(0, Math.min(scrollRange, length)) }
                    function reveal(item) { scrollTo(item.mapToItem(messageContent, 0, 0).x) }

                    width: scroller.width - 272
                    height: 124
                    clip: true

                    Row {
                        id: messageContent
                        x: -messageRow.scrollPosition
                        Repeater {
                            model: screen.control("ShotMsgPanel").rows
                            QuickMessage { width: messageRow.width / 2 }
                        }
                    }
                    FrameAnimation {
                        running: left.isPressed !== right.isPressed
                        onTriggered: messageRow.scrollTo(messageRow.scrollPosition + (right.isPressed ? 0.01 : -0.01) * messageRow.scrollRange)
                    }
                }
                IconButton {
                    id: right
                    width: 124
                    sign: "forward"
                }
            }
            Row {
                spacing: 12

                UiInput {
                    width: scroller.width - 144
                    height: 126
                    control: screen.control("userMsg")
                    hint: screen.control("hint").text
                    limit: 50
                    onAccepted: send.control.press()
                }
                IconButton {
                    id: send
                    width: 132
                    face: "green"
                    sign: "send"
                    control: screen.control("sendBtn")
                }
            }
        }
    }
}
