import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The panel in which the player chooses a gift for another player. It opens below the panel of the receiver,
// and shows their name.
DesignSpace {
    TalkFrame {
        node: screen
        player: Places.panelOf[screen.panel] || null

        Column {
            width: parent.width
            spacing: 16

            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 20

                Picture {
                    width: 84
                    height: width
                    name: "signs/gift.png"
                }
                UiText {
                    width: Math.min(implicitWidth, 580)
                    height: 84
                    control: screen.control("receiver")
                    size: Theme.heading
                    bold: true
                    color: Theme.gold
                }
            }
            Grid {
                id: grid
                width: parent.width
                columns: 4

                Repeater {
                    model: screen.control("giftContainer").rows

                    Item {
                        id: gift
                        required property var node

                        width: grid.width / 4
                        height: 236

                        Card {
                            anchors.fill: parent
                            anchors.margins: 7
                        }
                        Picture {
                            anchors.horizontalCenter: parent.horizontalCenter
                            y: 22
                            width: 138
                            height: width
                            control: gift.node.control("picture")
                        }
                        Price {
                            anchors.horizontalCenter: parent.horizontalCenter
                            y: 170
                            control: gift.node.control("price")
                        }
                        Touch { control: gift.node.control("button") }
                    }
                }
            }
        }
    }
}
