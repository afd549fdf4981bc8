import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup with the coins of the daily bonus, and a button to claim them.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"

        Column {
            width: parent.width
            spacing: 20

            Item {
                width: parent.width
                height: 470

                Radiance {
                    anchors.centerIn: medal
                    width: 760
                }
                Picture {
                    id: medal
                    anchors.centerIn: parent
                    width: 400
                    height: width
                    name: "rewards/bonus.png"
                }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                height: 120
                spacing: 16

                Picture {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 96
                    height: width
                    name: "icons/coin.png"
                }
                UiText {
                    height: parent.height
                    control: screen.control("DailyRewardCoins")
                    size: Theme.huge
                    bold: true
                    color: Theme.gold
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 560
                control: screen.control("saveBtn")
                caption: screen.control("btnText")
                style: Theme.positive
            }
        }
    }
}
