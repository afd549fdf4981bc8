import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup that briefly explains the variants of the game and the kinds of teams.
DesignSpace {
    id: view

    readonly property var modes: screen.control("modes")
    readonly property var teams: screen.control("teams")

    component Info: UiText {
        horizontalAlignment: Text.AlignLeft
        wrapMode: Text.WordWrap
        fontSizeMode: Text.FixedSize
        size: 34
        color: Theme.text
    }

    PopupFrame {
        titleControl: screen.control("infoHeader")
        closeControl: screen.control("closeBtn")
        emblem: "info"
        panelWidth: 1000

        Column {
            width: parent.width
            spacing: 34

            Repeater {
                model: [["BW", "carrom"], ["FREESTYLE", "freestyle"], ["DISCPOOL", "discpool"]]
                Row {
                    required property var modelData
                    visible: view.modes.shown
                    spacing: 30

                    Photo {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 330
                        height: 240
                        name: "chooser/" + modelData[1] + ".jpg"
                        shadeOpacity: 0
                    }
                    Column {
                        anchors.verticalCenter: parent.verticalCenter
                        spacing: 6
                        UiText {
                            width: 500
                            horizontalAlignment: Text.AlignLeft
                            control: view.modes.control(modelData[0])
                            size: Theme.heading
                            bold: true
                            color: Theme.gold
                        }
                        Info {
                            width: 500
                            control: view.modes.control(modelData[0] + "Info")
                        }
                    }
                }
            }
            Repeater {
                model: [{ name: "VSDUO", signs: ["person", "person", "person", "person"] },
                        { name: "DUO", signs: ["person", "person", "robot", "robot"] },
                        { name: "VSSOLO", signs: ["person", "robot", "person", "robot"] }]
                Row {
                    id: team
                    required property var modelData
                    visible: view.teams.shown
                    spacing: 30

                    Item { // a board with its four seats, where partners sit opposite each other
                        anchors.verticalCenter: parent.verticalCenter
                        width: 270
                        height: width

                        BoardFace {
                            anchors.centerIn: parent
                            width: 160
                        }
                        Repeater {
                            model: 4
                            Picture {
                                required property int index
                                // side of the board: 0 below, 1 above, 2 left, 3 right
                                readonly property int side: [0, 2, 1, 3][index]
                                width: 72
                                height: width
                                x: [99, -6, 99, 204][side]
                                y: [204, 99, -6, 99][side]
                                name: "ui/round-" + (index < 2 ? "green" : "red") + ".png"
                                Picture {
                                    anchors.centerIn: parent
                                    width: 42
                                    height: width
                                    name: "signs/" + team.modelData.signs[index] + ".png"
                                }
                            }
                        }
                    }
                    Info {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 540
                        control: view.teams.control(team.modelData.name)
                        size: Theme.body + 4
                    }
                }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: screen.pages > 1
                spacing: 40

                IconButton {
                    width: 112
                    sign: "back"
                    control: screen.control("leftButton")
                    opacity: visible ? 1 : 0
                }
                Row {
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: 16
                    Repeater {
                        model: screen.pages
                        Rectangle {
                            required property int index
                            width: 22
                            height: width
                            radius: width / 2
                            color: index === screen.page ? Theme.gold : Theme.border
                        }
                    }
                }
                IconButton {
                    width: 112
                    sign: "forward"
                    control: screen.control("rightButton")
                }
            }
        }
    }
}
