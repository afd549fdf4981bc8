import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup with the player's money box, and a button to break it. The coins from the broken box fly to the
// player's balance.
DesignSpace {
    id: view

    readonly property bool isBroken: screen.isBroken

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")

        Column {
            width: parent.width
            spacing: 22

            MoneyBox {
                id: box
                anchors.horizontalCenter: parent.horizontalCenter
                width: 720
                number: screen.number
                filled: screen.filled
                isBroken: view.isBroken
                onBurst: flight.fly(coinWindow, "icons/coin.png", purse)

                Radiance { // the amount from the broken box
                    anchors.centerIn: parent
                    width: 820
                    visible: box.isGone
                }
                Lettering {
                    anchors.centerIn: parent
                    visible: box.isGone
                    text: "+" + screen.control("saved").text
                    size: 150
                    maximumWidth: parent.width
                    NumberAnimation on scale { running: box.isGone; from: 0.3; to: 1; duration: 450; easing.type: Theme.spring }
                }
            }
            Item {
                width: parent.width
                height: 120

                Lettering {
                    anchors.centerIn: parent
                    text: screen.control("saved").text
                    size: 112
                    maximumWidth: parent.width - 80
                    opacity: view.isBroken ? 0 : 1
                    Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
                }
            }
            FillBar {
                anchors.horizontalCenter: parent.horizontalCenter
                width: parent.width - 120
                value: view.isBroken ? 0 : screen.filled
                goal: screen.control("full")
            }
            UiText {
                width: parent.width
                height: 60
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("note")
                color: Theme.secondaryText
            }
            Item {
                width: parent.width
                height: Theme.touchSize

                Counter { // the player's balance, shown when there is no box to break
                    id: purse
                    anchors.centerIn: parent
                    visible: !screen.control("breakBtn").shown
                    width: 360
                    height: 104
                    control: screen.control("coins")
                }
                UiButton {
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: 640
                    control: screen.control("breakBtn")
                    caption: screen.control("breakText")
                    style: Theme.positive
                    size: Theme.heading

                    Spinner {
                        anchors.centerIn: parent
                        visible: screen.control("loadingIcon").shown
                    }
                }
            }
        }
    }
    CoinFlight { id: flight }
}
