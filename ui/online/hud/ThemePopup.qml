import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/online/talk/parts"

// A panel in which the player chooses the board for the match. It offers the boards that the players of the
// match own.
DesignSpace {
    TalkFrame {
        node: screen

        Column {
            width: parent.width
            spacing: 20

            UiText {
                width: parent.width
                height: 84
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("title")
                size: Theme.heading
                bold: true
                color: Theme.gold
            }
            Grid {
                id: grid
                width: parent.width
                columns: 2

                Repeater {
                    model: screen.control("cards").rows

                    Item {
                        id: theme
                        required property var node

                        width: grid.width / 2
                        height: face.y + face.height + 142

                        Card {
                            anchors.fill: parent
                            anchors.margins: 8
                            chosen: theme.node.tick
                        }
                        BoardFace {
                            id: face
                            anchors.horizontalCenter: parent.horizontalCenter
                            y: 36
                            width: 350
                            look: theme.node.board
                            opacity: theme.node.isKnown ? 1 : 0.3
                        }
                        Picture { // question mark on a board that this version of the game doesn't have
                            anchors.centerIn: face
                            visible: !theme.node.isKnown
                            width: 110
                            height: width
                            name: "signs/help.png"
                        }
                        Picture {
                            x: face.x + face.width - width * 0.7
                            y: face.y - height * 0.3
                            visible: theme.node.tick
                            width: 84
                            height: width
                            name: "ui/round-green.png"

                            Picture {
                                anchors.centerIn: parent
                                width: 46
                                height: width
                                name: "signs/check.png"
                            }
                        }
                        Avatar {
                            id: portrait
                            x: 34
                            y: face.y + face.height + 10
                            width: 108
                            portrait: theme.node.control("profileImg").source
                            frame: theme.node.control("frame").source
                        }
                        Column {
                            x: portrait.x + portrait.width + 14
                            y: portrait.y + 4
                            width: parent.width - x - 30

                            UiText {
                                width: parent.width
                                height: 54
                                control: theme.node.control("themeNameTxt")
                                bold: true
                            }
                            UiText {
                                width: parent.width
                                height: 44
                                // By default, Arabic names would be aligned to the right, away from the
                                // portrait.
                                horizontalAlignment: Text.AlignLeft
                                control: theme.node.control("userNameTxt")
                                size: Theme.small + 2
                                color: Theme.secondaryText
                            }
                        }
                        Touch { control: theme.node.control("button") }
                    }
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 560
                control: screen.control("useBtn")
                caption: screen.control("useText")
            }
        }
    }
}
