import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/rooms/bets/parts"
import "parts"

// Popup for a chest: its possible contents, and the ways to open it.
DesignSpace {
    id: popup

    component Amount: Row {
        id: amount
        property var control
        property string icon
        visible: control.shown
        spacing: 12

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 84
            height: width
            name: amount.icon
        }
        UiText {
            anchors.verticalCenter: parent.verticalCenter
            text: amount.control.text
            size: Theme.heading
            bold: true
        }
    }

    PopupFrame {
        title: Theme.toCapitals(screen.control("BetName").text)
        closeControl: screen.control("closeBtn")
        panelWidth: 960

        Column {
            width: parent.width
            spacing: 22

            Item {
                width: parent.width
                height: 460

                Image {
                    anchors.fill: parent
                    anchors.margins: 11
                    source: screen.city ? Theme.imageUrl("cities/" + screen.city + ".jpg") : ""
                    sourceSize: Qt.size(Theme.devicePixels(width), Theme.devicePixels(height))
                    fillMode: Image.PreserveAspectCrop
                }
                // Darkens the lower part of the city's picture, so that the chest and its name are visible.
                Rectangle {
                    anchors.fill: parent
                    anchors.margins: 11
                    gradient: Gradient {
                        GradientStop { position: 0; color: "#30060b1a" }
                        GradientStop { position: 0.5; color: "#70060b1a" }
                        GradientStop { position: 1; color: "#e8060b1a" }
                    }
                }
                Item {
                    anchors.fill: parent
                    anchors.margins: 11
                    clip: true
                    Radiance { anchors.centerIn: parent; width: 760 }
                }
                PictureFrame { anchors.fill: parent }
                ChestLook {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 26
                    width: 350
                    height: width
                    kind: screen.chestType
                }
                UiText {
                    anchors.bottom: parent.bottom
                    anchors.bottomMargin: 22
                    width: parent.width
                    height: 64
                    horizontalAlignment: Text.AlignHCenter
                    control: screen.control("chestName")
                    size: Theme.heading
                    bold: true
                }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 70
                Amount { control: screen.control("CoinGem"); icon: "icons/coin.png" }
                Amount { control: screen.control("GemsTxt"); icon: "icons/gem.png" }
            }
            UiText {
                width: parent.width
                height: 56
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("AssetPiece")
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                topPadding: 12 // space for the badges above the items
                spacing: 24
                Repeater {
                    model: screen.control("finds").rows
                    ChestItem {
                        required property var node
                        width: 220
                        item: node
                    }
                }
            }
            Row { // the choice between waiting and paying
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 30

                Column {
                    width: 410
                    spacing: 14

                    Row {
                        anchors.horizontalCenter: parent.horizontalCenter
                        height: 70
                        spacing: 14
                        Picture {
                            anchors.verticalCenter: parent.verticalCenter
                            width: 48
                            height: width
                            name: "signs/clock.png"
                        }
                        UiText {
                            height: parent.height
                            control: screen.control("Opentime")
                            size: Theme.heading + 4
                            bold: true
                            color: screen.isUnlocking ? Theme.gold : Theme.text
                        }
                    }
                    UiButton {
                        width: parent.width
                        height: 160
                        control: screen.control("UnclockBtn")
                        caption: screen.control("unlockText")
                        style: Theme.positive
                    }
                    UiButton {
                        width: parent.width
                        height: 160
                        control: screen.control("AdsButton")
                        caption: screen.control("ReduceTime")
                        sign: "video"
                        style: Theme.secondary
                    }
                }
                Column {
                    width: 410
                    spacing: 14

                    UiText {
                        width: parent.width
                        height: 70
                        horizontalAlignment: Text.AlignHCenter
                        control: screen.control("openNow")
                        size: Theme.body + 2
                    }
                    UiButton {
                        width: parent.width
                        height: 160
                        size: Theme.title
                        control: screen.control("PurchaseBtn")
                        caption: screen.control("purchaseGem")
                        icon: "icons/gem.png"
                    }
                }
            }
        }
    }
    Spinner {
        anchors.centerIn: parent
        visible: screen.control("adLoadingObj").shown
    }
}
