import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A reminder that slides in from the top, with a ringing bell.
DesignSpace {
    Card {
        id: card
        anchors.horizontalCenter: parent.horizontalCenter
        y: screen.leaving ? -height - 40 : 32
        chosen: true
        width: 1000
        height: Math.max(152, words.height + 56)
        Behavior on y { NumberAnimation { duration: 500; easing.type: Easing.InBack } }
        transform: Translate {
            NumberAnimation on y { from: -360; to: 0; duration: 500; easing.type: Theme.spring }
        }

        Picture {
            id: mark
            anchors.left: parent.left
            anchors.leftMargin: 32
            anchors.verticalCenter: parent.verticalCenter
            width: 108
            height: width
            name: "ui/round-gold.png"

            Picture {
                anchors.centerIn: parent
                width: 56
                height: width
                name: "signs/dark/bell.png"
                transformOrigin: Item.Top

                SequentialAnimation on rotation {
                    PauseAnimation { duration: 400 }
                    NumberAnimation { to: 20; duration: 90 }
                    NumberAnimation { to: 0; duration: 900; easing.type: Easing.OutElastic }
                }
            }
        }
        Column {
            id: words
            anchors.left: mark.right
            anchors.right: parent.right
            anchors.leftMargin: Theme.gap
            anchors.rightMargin: Theme.margin
            anchors.verticalCenter: parent.verticalCenter

            component Line: UiText {
                width: parent.width
                horizontalAlignment: Text.AlignLeft
                wrapMode: Text.Wrap
                fontSizeMode: Text.FixedSize
            }
            Line {
                control: screen.control("title")
                bold: true
                color: Theme.gold
            }
            Line {
                control: screen.control("text")
                size: Theme.small + 4
            }
        }
    }
}
