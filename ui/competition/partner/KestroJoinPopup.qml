import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup that introduces the partner company that runs tournaments. The player must accept the company's terms
// before joining a tournament.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")

        Column {
            width: parent.width
            spacing: 26

            Item {
                width: parent.width
                height: 270

                Radiance {
                    anchors.centerIn: parent
                    width: 520
                }
                Picture {
                    anchors.centerIn: parent
                    width: 250
                    height: width
                    name: "icons/cup.png"
                }
            }
            UiText {
                width: parent.width
                height: 270
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: screen.control("message")
                size: Theme.body
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 24

                UiButton {
                    width: 350
                    height: 120
                    size: Theme.body
                    style: Theme.secondary
                    control: screen.control("infoBtn")
                    caption: screen.control("infoBtnText")
                }
                UiButton {
                    width: 460
                    height: 120
                    size: Theme.body
                    style: Theme.secondary
                    control: screen.control("termsBtn")
                    caption: screen.control("termsBtnText")
                }
            }
            Card {
                width: parent.width
                height: 140

                UiToggle {
                    id: accepted
                    anchors.left: parent.left
                    anchors.leftMargin: 26
                    anchors.verticalCenter: parent.verticalCenter
                    control: screen.control("_checkBox")
                }
                UiText {
                    anchors.left: accepted.right
                    anchors.leftMargin: 26
                    anchors.right: parent.right
                    anchors.rightMargin: 24
                    height: parent.height
                    wrapMode: Text.WordWrap
                    control: screen.control("termsText")
                    size: Theme.body
                }
            }
            Item {
                width: parent.width
                height: 170

                UiButton {
                    anchors.centerIn: parent
                    width: 560
                    style: Theme.positive
                    control: screen.control("_button")
                    caption: screen.control("buttonText")
                }
                Spinner {
                    anchors.centerIn: parent
                    visible: screen.control("_loading").shown
                }
            }
        }
    }
}
