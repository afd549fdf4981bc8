import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The popup with the last 50 results of the hot wheel.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        closesOutside: true

        Column {
            width: parent.width
            spacing: 40

            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 60
                Repeater {
                    model: screen.control("ballCountTexts").rows
                    Row {
                        id: count
                        required property var node
                        required property int index
                        spacing: 14
                        Picture {
                            width: 110
                            height: width
                            name: "wheel/token-" + ["purple", "golden", "pink"][count.index] + ".png"
                        }
                        UiText {
                            height: 110
                            text: count.node.times
                            size: Theme.title
                            bold: true
                        }
                    }
                }
            }
            Results {
                anchors.horizontalCenter: parent.horizontalCenter
                columns: 10
                count: 50
                size: 68
                records: screen.TrendRecords
            }
        }
    }
}
