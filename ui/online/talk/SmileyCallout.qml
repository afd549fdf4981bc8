import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The panel in which the player chooses an emoji. The paid emojis play their animations one after another.
DesignSpace {
    TalkFrame {
        id: frame
        node: screen

        Column {
            id: rows
            width: parent.width
            spacing: 20

            Grid {
                columns: 6

                Repeater {
                    model: screen.control("free").rows

                    Item {
                        id: free
                        required property var node

                        width: rows.width / 6
                        height: Theme.touchSize + 6

                        Picture {
                            anchors.centerIn: parent
                            width: 132
                            height: width
                            control: free.node.control("picture")
                        }
                        Touch { control: free.node.control("button") }
                    }
                }
            }
            Card {
                width: parent.width
                height: 226
                visible: paidOnes.count > 0

                Row {
                    Repeater {
                        id: paidOnes
                        model: screen.control("paid").rows

                        Item {
                            id: paid
                            required property var node
                            required property int index

                            width: rows.width / 6
                            height: 226

                            LiveEmoji {
                                anchors.horizontalCenter: parent.horizontalCenter
                                y: 16
                                width: 142
                                height: width
                                name: paid.node.control("picture").source
                                playing: screen.shown && Math.floor(animationTurn.position) === paid.index
                            }
                            Price {
                                anchors.horizontalCenter: parent.horizontalCenter
                                y: 164
                                control: paid.node.control("price")
                                inGems: paid.node.inGems
                            }
                            Touch {
                                control: paid.node.control("button")
                                // A drag must not buy an emoji, because the player may have meant the
                                // striker's slider below this panel.
                                tapTolerance: Theme.gap
                            }
                        }
                    }
                }
            }
        }
    }
    NumberAnimation { // selects the emoji whose animation is playing
        id: animationTurn
        property real position: -1
        running: screen.shown
        target: animationTurn
        property: "position"
        from: -1
        to: 6
        duration: 10000
        loops: Animation.Infinite
    }
}
