import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup that asks whether to use the player's last private room again, or to create a new one.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "replay"

        Column {
            width: parent.width
            spacing: 36

            Card {
                width: parent.width
                height: 250

                Column {
                    anchors.centerIn: parent
                    width: parent.width - 96
                    spacing: 12
                    Repeater {
                        model: ["roomId", "entryFee"]
                        UiText {
                            required property string modelData
                            width: parent.width
                            height: 80
                            horizontalAlignment: Text.AlignHCenter
                            control: screen.control(modelData)
                            size: modelData === "roomId" ? Theme.title : Theme.body + 4
                            bold: modelData === "roomId"
                            color: modelData === "roomId" ? Theme.text : Theme.gold
                        }
                    }
                }
            }
            UiButton {
                width: parent.width
                height: 170
                sign: "replay"
                control: screen.control("reuseBtn")
                caption: screen.control("reuseText")
            }
            UiButton {
                width: parent.width
                height: 160
                style: Theme.secondary
                sign: "plus"
                control: screen.control("createBtn")
                caption: screen.control("createText")
            }
        }
    }
}
