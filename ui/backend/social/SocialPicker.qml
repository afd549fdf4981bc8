import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup to choose one of the server's test accounts. The list scrolls if it has more than five.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "friends"

        Column {
            width: parent.width
            spacing: Theme.gap

            UiText {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                control: screen.control("message")
                size: Theme.body - 2
                color: Theme.secondaryText
            }
            Scroller {
                width: parent.width
                height: Math.min(rows.height, 1010)

                Column {
                    id: rows
                    width: parent.width
                    spacing: 18

                    Repeater {
                        model: screen.control("accounts").rows
                        Card {
                            width: rows.width
                            height: 170

                            Avatar {
                                id: avatar
                                anchors.left: parent.left
                                anchors.leftMargin: 20
                                anchors.verticalCenter: parent.verticalCenter
                                width: 146
                                frame: "silver"
                                portrait: node.control("picture").source
                            }
                            UiText {
                                anchors.left: avatar.right
                                anchors.right: arrow.left
                                anchors.margins: Theme.gap
                                height: parent.height
                                horizontalAlignment: Text.AlignLeft
                                control: node.control("nameText")
                                size: Theme.heading
                                bold: true
                            }
                            Picture {
                                id: arrow
                                anchors.right: parent.right
                                anchors.rightMargin: 32
                                anchors.verticalCenter: parent.verticalCenter
                                width: 88
                                height: width
                                name: "ui/round-gold.png"

                                Picture {
                                    anchors.centerIn: parent
                                    width: 42
                                    height: width
                                    mirror: arrow.LayoutMirroring.enabled
                                    name: "signs/dark/forward.png"
                                }
                            }
                            Touch { control: node.control("pickBtn") }
                        }
                    }
                }
            }
        }
    }
}
