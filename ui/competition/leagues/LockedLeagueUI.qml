import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup while leagues aren't available yet. It announces them and shows the badge of the highest league.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"

        Column {
            width: parent.width
            spacing: 24

            Item {
                width: parent.width
                height: 520

                Radiance {
                    anchors.centerIn: parent
                    width: 820
                }
                Picture {
                    id: badge
                    readonly property real middleY: (parent.height - height) / 2
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: 420
                    height: width
                    name: "league/6.png"
                    SequentialAnimation on y {
                        loops: Animation.Infinite
                        NumberAnimation { from: badge.middleY + 16; to: badge.middleY - 16; duration: 2500; easing.type: Easing.InOutSine }
                        NumberAnimation { from: badge.middleY - 16; to: badge.middleY + 16; duration: 2500; easing.type: Easing.InOutSine }
                    }
                }
            }
            UiText {
                width: parent.width
                height: 110
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("comingSoonText")
                size: Theme.title + 8
                bold: true
                color: Theme.gold
            }
            UiText {
                width: parent.width
                height: 150
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: screen.control("how")
                color: Theme.secondaryText
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 520
                control: screen.control("KnowMoreBtn")
                caption: screen.control("knowMoreText")
            }
        }
    }
}
