import QtQuick
import "qrc:/ui/controls"

// Popup that explains the store.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "info"

        Carousel {
            width: parent.width
            pageHeight: 790
            pages: screen.control("pages")
            page: Component { PhotoPage {} }
        }
    }
}
