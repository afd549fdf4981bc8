import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// Popup that welcomes the player back, and offers coins for watching a video.
DesignSpace {
    id: view

    readonly property bool paid: screen.paid

    onPaidChanged: if (paid) {
        prize.startSparks()
        flight.fly(prize, "icons/coin.png", Purses.coins)
    }

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"
        closesOutside: true
        undimmed: flight.running

        Prize {
            id: prize
            width: parent.width
            height: 630
            picture: "shop/coins-3.jpg"
            amount: screen.control("coins")
            size: 150
        }
        UiButton {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 670
            width: 620
            height: 170
            style: Theme.positive
            size: Theme.title - 6
            sign: "video"
            caption: screen.control("watchTxt")
            control: screen.control("watchBtn")

            Spinner {
                anchors.centerIn: parent
                visible: screen.control("adLoading").shown
            }
        }
    }
    CoinFlight { id: flight }
}
