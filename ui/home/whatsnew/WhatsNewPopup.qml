import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup with the new features of an update, a page for each.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("CloseBtn")
        emblem: "star"

        Carousel {
            width: parent.width
            pageHeight: 790
            pages: screen.control("pages")
            page: Component { PhotoPage {} }

            UiButton {
                anchors.centerIn: parent
                width: parent.width
                control: screen.control("ExploreBtn")
                caption: screen.control("ExploreText")
            }
        }
    }
}
