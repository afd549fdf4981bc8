import QtQuick
import "qrc:/ui/controls"
import "parts"

// The shop as a popup, with a tab for each kind of pack.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("CloseBtn")
        panelWidth: 1040

        Column {
            width: parent.width

            Segments {
                id: tabs
                width: parent.width

                Repeater {
                    id: kinds
                    model: screen.control("panels").rows
                    Segment {
                        required property var node
                        required property int index
                        width: tabs.width / kinds.count
                        height: tabs.height
                        control: node.control("tab")
                        caption: node.control("title")
                        chosen: index === screen.selected
                    }
                }
            }
            Repeater {
                model: screen.control("panels").rows
                ShopShelf {
                    required property var node
                    required property int index
                    width: parent.width
                    visible: index === screen.selected
                    panel: node
                }
            }
        }
    }
}
