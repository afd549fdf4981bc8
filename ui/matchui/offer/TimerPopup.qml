import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup that offers a free power aim for watching a video. A ring shows the remaining seconds.
DesignSpace {
    readonly property var timer: screen.control("Timer")

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        closable: !screen.isTaken

        Column {
            width: parent.width
            spacing: 36

            Item {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 360
                height: width

                Picture {
                    anchors.centerIn: parent
                    width: 560
                    height: width
                    name: "ui/glow-gold.png"
                }
                Picture {
                    anchors.centerIn: parent
                    width: 210
                    height: width
                    name: "aim/power-aim.png"
                    opacity: 0.35
                }
                ProgressRing {
                    anchors.fill: parent
                    visible: !screen.isTaken
                    tint: "gold"
                    // The ring starts full, and shrinks steadily while `timer` counts down.
                    value: 1
                    Behavior on value { NumberAnimation { duration: 1000 } }
                    Component.onCompleted: value = Qt.binding(() => Math.max(0, Number(timer.text) - 1) / 5)
                }
                UiText {
                    anchors.fill: parent
                    visible: !screen.isTaken
                    horizontalAlignment: Text.AlignHCenter
                    text: timer.text
                    size: 150
                    bold: true
                    style: Text.Raised
                    styleColor: "#a0000000"
                }
                Spinner {
                    anchors.centerIn: parent
                    width: 200
                    visible: screen.isTaken
                }
            }
            UiText {
                width: parent.width
                control: screen.control("message")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                size: Theme.body + 4
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 560
                control: screen.control("saveBtn")
                caption: screen.control("btnText")
                sign: "video"
            }
        }
    }
}
