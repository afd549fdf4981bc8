import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A narrow banner with good news for the player. It is in the margin above the players' panels, so that it
// doesn't cover the match.
DesignSpace {
    id: view

    Item {
        id: plate
        anchors.horizontalCenter: parent.horizontalCenter
        y: screen.leaving ? -height - 20 : 4
        width: Math.min(parent.width - 2 * Theme.gap, row.width + 64)
        height: 84
        Behavior on y { NumberAnimation { duration: 450; easing.type: Easing.InBack } }
        transform: Translate {
            NumberAnimation on y { from: -120; to: 0; duration: 500; easing.type: Theme.spring }
        }

        Rectangle {
            anchors.fill: parent
            radius: height / 2
            border.color: Theme.gold
            border.width: 3
            gradient: Gradient {
                GradientStop { position: 0; color: "#2f4a94" }
                GradientStop { position: 1; color: "#162650" }
            }
        }
        Row {
            id: row
            anchors.centerIn: parent
            height: parent.height
            spacing: 16

            Picture {
                anchors.verticalCenter: parent.verticalCenter
                width: 68
                height: width
                name: screen.level > 0 ? "ui/round-gold.png" : "ui/round-green.png"
                SequentialAnimation on scale {
                    NumberAnimation { from: 0; to: 0; duration: 400 }
                    NumberAnimation { to: 1.3; duration: 200; easing.type: Easing.OutQuad }
                    NumberAnimation { to: 1; duration: 200 }
                }

                Picture {
                    anchors.centerIn: parent
                    width: 38
                    height: width
                    visible: screen.level === 0
                    name: "signs/check.png"
                }
                UiText {
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: -1
                    visible: screen.level > 0
                    text: screen.level
                    size: Theme.body
                    bold: true
                    color: Theme.textOnGold
                }
            }
            Picture { // the gift or emoji of a finished task
                id: gift
                anchors.verticalCenter: parent.verticalCenter
                visible: screen.sign !== ""
                width: 68
                height: width
                name: screen.sign
            }
            UiText {
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(measure.advanceWidth + 4, view.width / view.factor - (gift.visible ? 414 : 330))
                height: 76
                verticalAlignment: Text.AlignVCenter
                wrapMode: Text.WordWrap
                maximumLineCount: 2
                lineHeight: 0.82
                control: screen.control("text")
                size: Theme.body - 2
                bold: true
            }
            Picture {
                anchors.verticalCenter: parent.verticalCenter
                visible: screen.points > 0
                width: 46
                height: width
                name: "icons/star-gold.png"
            }
            UiText {
                anchors.verticalCenter: parent.verticalCenter
                visible: screen.points > 0
                text: "+" + screen.points
                size: Theme.body
                bold: true
                color: Theme.gold
            }
        }
        TextMetrics {
            id: measure
            text: screen.control("text").text
            font { family: Theme.font; pixelSize: Theme.body - 2; weight: Font.Bold }
        }
        Glint { delay: 500; duration: 900; inset: 6; corner: 40 }
    }
}
