import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The three highest prizes of a wheel, on gold, silver and bronze medals as on the wheel itself.
Item {
    id: medals

    Repeater {
        model: [["Prize2", "#dfe7f2", "#8d9bb0", 0], ["Prize1", "#ffdc7a", "#c98a1c", 1], ["Prize3", "#f0a468", "#9c5424", 2]]
        Rectangle {
            id: medal
            required property var modelData
            readonly property bool isFirst: modelData[3] === 1

            x: medals.width * (0.17 + 0.33 * modelData[3]) - width / 2
            y: isFirst ? 24 : 50
            width: isFirst ? 340 : 290
            height: isFirst ? 136 : 104
            radius: height / 2
            border.color: "#fff6dc"
            border.width: isFirst ? 5 : 3
            gradient: Gradient {
                GradientStop { position: 0; color: medal.modelData[1] }
                GradientStop { position: 1; color: medal.modelData[2] }
            }

            Picture {
                x: -10
                anchors.verticalCenter: parent.verticalCenter
                width: parent.height * 0.94
                height: width
                name: "icons/coin.png"
            }
            UiText {
                x: parent.height * 0.88
                width: parent.width - x - 26
                height: parent.height
                horizontalAlignment: Text.AlignHCenter
                control: screen.control(medal.modelData[0])
                size: medal.isFirst ? Theme.title : Theme.heading
                bold: true
                color: Theme.textOnGold
            }
        }
    }
}
