import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup for a pack on sale: its contents, the time left, and its price.
DesignSpace {
    id: view

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"

        Repeater {
            model: screen.control("offer").rows
            SaleOffer {
                required property var node
                width: parent.width
                item: node
            }
        }
    }
}
