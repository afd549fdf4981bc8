import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Screen that asks whether to quit the app. The background is a board with its tokens.
DesignSpace {
    Table {}
    BoardFace {
        id: board
        anchors.centerIn: parent
        width: Math.min(parent.width - 16, 1300)

        // Tokens as at the start of a match: the queen in the middle, 6 tokens around her, and 12 around
        // those.
        Repeater {
            model: 19
            TokenFace {
                required property int index
                readonly property bool isInnerRing: index < 7
                readonly property real angle: (isInnerRing ? index * 60 : index * 30) * Math.PI / 180
                // Distance from the middle, in board units. In the outer ring, every second token is nearer.
                readonly property real distance: index === 0 ? 0 : isInnerRing ? 0.35 : index % 2 ? 0.61 : 0.7
                x: board.width / 2 + Math.sin(angle) * distance * board.unit
                y: board.height / 2 - Math.cos(angle) * distance * board.unit
                diameter: board.unit * 0.34
                kind: index === 0 ? "queen" : index % 2 ? "white" : "black"
            }
        }
    }
    PopupFrame {
        titleControl: screen.control("TitleText")
        emblem: "exit"

        Column {
            width: parent.width
            spacing: 44
            UiText {
                width: parent.width
                control: screen.control("message")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                size: Theme.body + 4
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.gap + 8
                UiButton {
                    width: 380
                    control: screen.control("NoBtn")
                    caption: screen.control("NoText")
                    style: Theme.positive
                }
                UiButton {
                    width: 380
                    control: screen.control("YesBtn")
                    caption: screen.control("YesText")
                    style: Theme.danger
                }
            }
        }
    }
}
