import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup to start a match with friends. The player chooses a bet and creates a private room, or joins a
// friend's room by its number.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "friends"
        panelWidth: 1000

        Column {
            id: content
            width: parent.width
            spacing: 28

            Item {
                width: parent.width
                height: 84

                Row {
                    anchors.left: parent.left
                    anchors.right: coins.left
                    anchors.rightMargin: 40
                    height: parent.height
                    spacing: 18
                    Repeater {
                        model: ["mode", "size"]
                        UiText {
                            required property string modelData
                            width: Math.min(implicitWidth, parent.width * (modelData === "mode" ? 0.7 : 0.25))
                            height: parent.height
                            control: screen.control(modelData)
                            size: Theme.heading
                            bold: true
                            color: modelData === "mode" ? Theme.text : Theme.gold
                        }
                    }
                }
                Counter {
                    id: coins
                    anchors.right: parent.right
                    width: 330
                    height: parent.height
                    control: screen.control("coins")
                    showsPlus: true
                    plusControl: screen.control("ShopBtn")
                }
            }
            BetCards {
                width: parent.width
                node: screen.control("bets")
            }
            UiButton {
                width: parent.width
                height: 180
                size: Theme.title
                sign: "plus"
                control: screen.control("createBtn")
                caption: screen.control("createText")

                Glint {
                    delay: 900
                    pause: 2600
                    inset: 14
                    corner: 40
                    anchors.bottomMargin: 21 // the moving light must not cover the button's shadow
                }
            }
            UiButton {
                width: parent.width
                height: 160
                style: Theme.secondary
                sign: "search"
                control: screen.control("joinBtn")
                caption: screen.control("joinText")
            }
            Rectangle {
                anchors.horizontalCenter: parent.horizontalCenter
                width: parent.width - 80
                height: 2
                color: Theme.border
            }
            Row {
                id: others
                width: parent.width
                spacing: 22

                Repeater {
                    model: [["quickBtn", "quickText", "globe"], ["goBtn", "goText", "friends"]]
                    UiButton {
                        required property var modelData
                        width: (others.width - others.spacing) / 2
                        height: 140
                        size: Theme.body + 4
                        style: Theme.secondary
                        sign: modelData[2]
                        control: screen.control(modelData[0])
                        caption: screen.control(modelData[1])
                    }
                }
            }
        }
    }
}
