import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// Popup that offers coins and gems for watching videos. It shows how much the player can still earn today.
// Each button shows the reward for the next video.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"
        closesOutside: true
        undimmed: flight.running

        Item {
            id: offers
            readonly property bool areBothShown: screen.control("coins").shown && screen.control("gems").shown
            // True once the player has got a reward in this popup. Layout changes are animated only after
            // that.
            readonly property bool hasPaid: screen.control("coins").paid + screen.control("gems").paid > 0
            readonly property real columnWidth: (width - 28) / 2
            width: parent.width
            height: childrenRect.height

            Repeater {
                model: [["coins", "icons/coin.png", "shop/coins-3.jpg"], ["gems", "icons/gem.png", "shop/gems-1.jpg"]]
                Column {
                    id: offer

                    required property var modelData
                    required property int index
                    readonly property var node: screen.control(modelData[0])
                    readonly property int paid: node.paid

                    onPaidChanged: if (paid > 0) {
                        prize.startSparks()
                        flight.fly(prize, modelData[1], Purses[modelData[0]])
                    }

                    visible: node.shown
                    x: offers.areBothShown ? index * (offers.columnWidth + 28) : (offers.width - 600) / 2
                    width: offers.areBothShown ? offers.columnWidth : 600
                    Behavior on x {
                        enabled: offers.hasPaid
                        NumberAnimation { duration: Theme.longDuration; easing.type: Easing.OutQuad }
                    }
                    Behavior on width {
                        enabled: offers.hasPaid
                        NumberAnimation { duration: Theme.longDuration; easing.type: Easing.OutQuad }
                    }
                    spacing: 28

                    Prize {
                        id: prize
                        width: parent.width
                        height: 470
                        picture: offer.modelData[2]
                        amount: offer.node.control("amount")
                        note: offer.node.control("videos")
                    }
                    UiButton {
                        width: parent.width
                        style: Theme.positive
                        size: Theme.title
                        sign: "video"
                        caption: offer.node.control("next")
                        control: offer.node.control("watchBtn")

                        Spinner {
                            anchors.centerIn: parent
                            visible: offer.node.control("adLoading").shown
                        }
                    }
                }
            }
        }
    }
    CoinFlight { id: flight }
}
