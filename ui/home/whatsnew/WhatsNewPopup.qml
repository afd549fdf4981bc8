import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The tour's pages.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("CloseBtn")
        emblem: "star"
        leaving: screen.leaving

        Carousel {
            width: parent.width
            tall: 790
            pages: screen.control("pages")
            page: Component {
                Column {
                    id: page

                    readonly property var node: parent.node

                    Photo {
                        width: parent.width
                        height: 520
                        name: page.node.control("photo").source
                        shade: 0.3
                    }
                    Item { width: 1; height: 28 }
                    UiText {
                        width: parent.width
                        height: 92
                        control: page.node.control("heading")
                        horizontalAlignment: Text.AlignHCenter
                        size: Theme.heading + 6
                        strong: true
                    }
                    UiText {
                        width: parent.width
                        height: 150
                        control: page.node.control("message")
                        horizontalAlignment: Text.AlignHCenter
                        verticalAlignment: Text.AlignTop
                        wrapMode: Text.WordWrap
                        color: Theme.quiet
                    }
                }
            }

            UiButton {
                anchors.centerIn: parent
                width: parent.width
                control: screen.control("ExploreBtn")
                caption: screen.control("ExploreText")
            }
        }
    }
}
