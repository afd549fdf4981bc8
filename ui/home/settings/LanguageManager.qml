import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup to choose the language. The list opens at the current language.
DesignSpace {
    id: view

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "globe"
        panelWidth: 860
        // With this height, only half of the last visible row is shown. So the player notices that the list
        // scrolls.
        panelHeight: height < 2200 ? 1530 : 1830

        Scroller {
            id: list
            anchors.fill: parent
            anchors.margins: -20
            anchors.topMargin: -36

            Component.onCompleted: Qt.callLater(() => {
                rows.forceLayout()
                for (let i = 0; i < languages.count; ++i)
                    if (languages.itemAt(i).chosen) reveal(languages.itemAt(i))
            })

            Column {
                id: rows
                x: 24
                width: list.width - 2 * x
                topPadding: 20
                bottomPadding: 20
                spacing: 14

                Repeater {
                    id: languages
                    model: screen.control("LanguageHolder").rows

                    Card {
                        id: card
                        required property var node
                        width: rows.width
                        height: 136
                        chosen: node.isCurrent

                        UiText {
                            anchors.left: parent.left
                            anchors.right: tick.left
                            anchors.margins: 44
                            height: parent.height
                            horizontalAlignment: Text.AlignLeft
                            control: card.node.control("label")
                            size: Theme.heading
                            color: card.chosen ? Theme.gold : Theme.text
                        }
                        Picture {
                            id: tick
                            anchors.right: parent.right
                            anchors.rightMargin: 28
                            anchors.verticalCenter: parent.verticalCenter
                            visible: card.chosen
                            width: 84
                            height: width
                            name: "ui/round-gold.png"

                            Picture {
                                anchors.centerIn: parent
                                width: 46
                                height: width
                                name: "signs/dark/check.png"
                            }
                        }
                        Touch { control: card.node.control("pickBtn") }
                    }
                }
            }
        }
    }
}
