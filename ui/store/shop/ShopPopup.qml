import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The shop as a popup over another screen. The player's coins and gems are shown at the top.
DesignSpace {
    id: view

    PopupFrame {
        panelWidth: 1040
        panelHeight: view.height / view.factor - 2 * Theme.margin - 40
        closeControl: screen.control("closeBtn")

        Row {
            id: purses
            readonly property Item coins: coinPurse
            readonly property Item gems: gemPurse
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 48

            Counter {
                id: coinPurse
                control: screen.control("coins")
            }
            Counter {
                id: gemPurse
                control: screen.control("gems")
                icon: "icons/gem.png"
            }
        }
        ShopShelves {
            y: purses.height + 20
            width: parent.width
            height: parent.height - y
            sideMargin: 14
            node: screen.control("shopui")
            purses: purses
        }
    }
}
