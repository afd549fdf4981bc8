import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup with a large view of an item from the store, such as a board. Buttons to buy or use the item are at
// the bottom.
DesignSpace {
    id: popup

    readonly property var offer: screen.control("offer")

    PopupFrame {
        id: frame
        titleControl: popup.offer.control("txtName")
        closeControl: screen.control("closeBtn")
        panelWidth: 960

        Column {
            width: parent.width
            spacing: 26

            UiText {
                width: parent.width
                height: 50
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("txtCategory")
                color: Theme.secondaryText
            }
            AssetStage {
                width: parent.width
                height: width
                offer: popup.offer
                qualities: screen.control("qualities")
                board: screen.board
                tokens: screen.tokens
                striker: screen.striker
                isStill: frame.openingProgress === 2
            }
            Item {
                width: parent.width
                height: 170

                Repeater {
                    model: [["purchase", "price", popup.offer.inGems ? "icons/gem.png" : "icons/coin.png", Theme.primary],
                            ["adsWatchBtn", "totalAds", "signs/video.png", Theme.secondary],
                            ["iapBtn", "iapAmountTxt", "", Theme.primary], ["use", "useText", "", Theme.positive]]
                    UiButton {
                        required property var modelData
                        anchors.centerIn: parent
                        width: 560
                        height: 160
                        size: Theme.title
                        control: popup.offer.control(modelData[0])
                        caption: popup.offer.control(modelData[1])
                        icon: modelData[2]
                        style: modelData[3]
                    }
                }
                AssetPieces {
                    anchors.centerIn: parent
                    visible: popup.offer.control("txtLocked").shown
                    width: 640
                    height: 130
                    size: Theme.body
                    offer: popup.offer
                }
                Picture {
                    anchors.centerIn: parent
                    visible: popup.offer.inUse
                    width: 130
                    height: width
                    name: "signs/check.png"
                }
                Spinner {
                    anchors.centerIn: parent
                    visible: popup.offer.control("adLoading").shown
                }
            }
        }
    }
    Loader { // confetti and sparks for an asset that the player has just received
        anchors.fill: parent
        active: popup.offer.fresh
        sourceComponent: Item {
            Confetti { id: confetti; anchors.fill: parent; style: Confetti.Cannons; seconds: 3.4 }
            Sparks { id: sparks; x: parent.width / 2; y: parent.height * 0.46; radius: 560 }
            Component.onCompleted: {
                confetti.start()
                sparks.start()
            }
        }
    }
}
