import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// How the leagues go: what counts, who moves, and the gems of each tier's places.
DesignSpace {
    id: view

    readonly property var places: ["1", "2–5", "6–10"]

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"
        leaving: screen.leaving
        panelWidth: 1000

        Column {
            width: parent.width
            spacing: 12

            UiText {
                width: parent.width
                height: 130
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: screen.control("how")
                size: Theme.body
            }
            Repeater {
                model: [{ text: "TopText", color: Theme.green, turn: 180 }, { text: "BottomText", color: Theme.red, turn: 0 }]
                Row {
                    id: line
                    required property var modelData
                    width: parent.width
                    spacing: 20

                    Rectangle {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 46
                        height: width
                        radius: width / 2
                        color: line.modelData.color

                        Picture {
                            anchors.centerIn: parent
                            width: 30
                            height: width
                            rotation: line.modelData.turn
                            name: "signs/down.png"
                        }
                    }
                    UiText {
                        width: parent.width - 66
                        height: 64
                        control: screen.control(line.modelData.text)
                        size: Theme.body
                    }
                }
            }
            Item {
                width: parent.width
                height: 60

                Repeater {
                    model: view.places
                    UiText {
                        required property int index
                        required property string modelData
                        readonly property real at: parent.width - (3 - index) * 168
                        x: LayoutMirroring.enabled ? parent.width - at - width : at
                        width: 168
                        height: parent.height
                        horizontalAlignment: Text.AlignHCenter
                        text: modelData
                        size: Theme.body
                        color: Theme.quiet
                    }
                }
            }
            Repeater {
                model: screen.control("tiers").rows
                Card {
                    id: tier
                    required property var node
                    width: parent.width
                    height: 118
                    chosen: node.isOwn

                    Picture {
                        id: badge
                        anchors.left: parent.left
                        anchors.leftMargin: 22
                        anchors.verticalCenter: parent.verticalCenter
                        width: 100
                        height: width
                        name: "league/" + tier.node.tier + ".png"
                    }
                    UiText {
                        anchors.left: badge.right
                        anchors.leftMargin: 18
                        anchors.right: gems.left
                        anchors.rightMargin: 8
                        height: parent.height
                        control: tier.node.control("name")
                        size: Theme.body + 4
                        strong: true
                    }
                    Row {
                        id: gems
                        anchors.right: parent.right
                        height: parent.height

                        Repeater {
                            model: ["Rank1Gem", "Rank2Gem", "Rank6Gem"]
                            Row {
                                id: amount
                                required property string modelData
                                width: 168
                                height: gems.height
                                spacing: 8
                                leftPadding: (width - 44 - 8 - number.width) / 2

                                Picture {
                                    anchors.verticalCenter: parent.verticalCenter
                                    width: 44
                                    height: width
                                    name: "icons/gem.png"
                                }
                                UiText {
                                    id: number
                                    height: parent.height
                                    control: tier.node.control(amount.modelData)
                                    size: Theme.body
                                    strong: true
                                }
                            }
                        }
                    }
                }
            }
        }
    }
}
