import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup in which the player edits the name, the country and the portrait that others see.
DesignSpace {
    id: editor

    readonly property var nameField: screen.control("nameField")

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        panelWidth: 1000

        Column {
            width: parent.width
            spacing: 26

            Item {
                width: parent.width
                height: 276

                Avatar {
                    id: avatar
                    anchors.left: parent.left
                    width: parent.height
                    portrait: screen.control("ProfileChangePanel_Img").source
                    frame: screen.control("frameImg").source || "brass"
                }
                Column {
                    anchors.left: avatar.right
                    anchors.leftMargin: 28
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: 18

                    UiInput {
                        width: parent.width
                        control: editor.nameField
                        hint: screen.control("nameHint").text
                        limit: screen.longestName
                        input.font.pixelSize: Theme.heading
                        // Closes the keyboard, which would cover the rest of the popup.
                        onAccepted: input.focus = false
                    }
                    Card {
                        width: parent.width
                        height: 120

                        UiText {
                            id: flag
                            anchors.left: parent.left
                            anchors.leftMargin: 36
                            height: parent.height
                            control: screen.control("flag")
                            size: Theme.heading
                        }
                        UiText {
                            anchors.left: flag.right
                            anchors.right: arrow.left
                            anchors.margins: 20
                            height: parent.height
                            horizontalAlignment: Text.AlignLeft
                            control: screen.control("dropDownText")
                            text: phrased(Theme.toCapitals(control.text))
                        }
                        Picture {
                            id: arrow
                            anchors.right: parent.right
                            anchors.rightMargin: 32
                            anchors.verticalCenter: parent.verticalCenter
                            width: 44
                            height: width
                            name: "signs/down.png"
                        }
                        Touch { control: screen.control("dropdown") }
                    }
                }
            }
            NinePatch {
                width: parent.width
                height: grid.rows * 172 + 40
                name: "well"
                slice: 58

                Grid {
                    id: grid

                    readonly property int count: cells.count - (cells.count && cells.itemAt(0).node.shown ? 0 : 1)
                    readonly property int rows: Math.ceil((count + 1) / 5)

                    x: 32
                    y: 24
                    columns: 5

                    Repeater {
                        id: cells
                        model: screen.control("avatarHandlers").rows

                        Item {
                            id: cell
                            required property var node
                            visible: node.shown
                            width: 168
                            height: 172

                            Rectangle {
                                anchors.centerIn: parent
                                width: 158
                                height: width
                                radius: width / 2
                                color: cell.node.tick ? Theme.gold : Theme.border
                            }
                            Picture {
                                anchors.centerIn: parent
                                width: 146
                                height: width
                                control: cell.node.control("avatar")
                                opacity: cell.node.asksToSignIn ? 0.35 : 1
                            }
                            Picture {
                                anchors.centerIn: parent
                                visible: cell.node.asksToSignIn
                                width: 72
                                height: width
                                name: "signs/friends.png"
                            }
                            Picture {
                                anchors.right: parent.right
                                anchors.bottom: parent.bottom
                                width: 60
                                height: width
                                name: "ui/round-green.png"
                                scale: cell.node.tick ? 1 : 0
                                Behavior on scale { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring } }

                                Picture { anchors.centerIn: parent; width: 34; height: width; name: "signs/check.png" }
                            }
                            Touch { control: cell.node.control("pickBtn") }
                        }
                    }
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 560
                control: screen.control("save")
                caption: screen.control("saveText")
                sign: "check"
            }
        }
    }
}
