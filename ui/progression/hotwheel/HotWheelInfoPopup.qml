import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The popup that explains the hot wheel. It also shows how many of the wheel's segments each colour has.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "wheel"
        closesOutside: true

        Column {
            width: parent.width
            spacing: 26

            Repeater {
                model: [["time", "clock"], ["color", "target"], ["pay", "trophy"]]
                Item {
                    id: rule
                    required property var modelData
                    width: parent.width
                    height: 140
                    Picture {
                        anchors.left: parent.left
                        anchors.verticalCenter: parent.verticalCenter
                        width: 110
                        height: width
                        name: "ui/round-blue.png"
                        Picture {
                            anchors.centerIn: parent
                            width: 56
                            height: width
                            name: "signs/" + rule.modelData[1] + ".png"
                        }
                    }
                    UiText {
                        anchors.right: parent.right
                        width: parent.width - 140
                        height: parent.height
                        wrapMode: Text.WordWrap
                        control: screen.control(rule.modelData[0])
                    }
                }
            }
            Row { // the number of segments of each colour
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 50
                Repeater {
                    model: screen.control("shares").rows
                    Row {
                        id: share
                        required property int index
                        required property var node
                        spacing: 12
                        Picture {
                            width: 86
                            height: width
                            name: "wheel/token-" + ["purple", "golden", "pink"][share.index] + ".png"
                        }
                        UiText {
                            height: 86
                            control: share.node.control("fields")
                            size: Theme.heading
                            bold: true
                        }
                    }
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 640
                sign: "play"
                caption: screen.control("tutorialTxt")
                control: screen.control("tutorialBtn")
            }
        }
    }
}
