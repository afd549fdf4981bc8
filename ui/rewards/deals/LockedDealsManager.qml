import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// Popup with three deals (special offers), one below another. The player can get them only in this order.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"
        closesOutside: true
        undimmed: coins.running || gems.running
        panelWidth: 1000

        Column {
            width: parent.width
            spacing: 26

            UiText {
                width: parent.width
                height: 52
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("message")
                color: Theme.secondaryText
            }
            Repeater {
                model: screen.control("cards").rows
                DealCard {
                    required property var node
                    required property int index
                    width: parent.width
                    deal: node
                    picture: ["shop/coins-1.jpg", "shop/coins-3.jpg", "shop/coins-5.jpg"][index]
                    onRewarded: {
                        if (node.control("coins").shown) coins.fly(this, "icons/coin.png", Purses.coins)
                        if (node.control("gems").shown) gems.fly(this, "icons/gem.png", Purses.gems)
                    }
                }
            }
        }
    }
    CoinFlight { id: coins }
    CoinFlight { id: gems }
}
