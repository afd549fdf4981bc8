import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Five stars, and a face that takes each number of them differently.
DesignSpace {
    PopupFrame {
        id: popup

        readonly property int rating: screen.selectedRating

        titleControl: screen.control("title")
        closeControl: screen.control("CloseBtn")
        leaving: screen.leaving
        onRatingChanged: if (rating > 0) nod.restart()

        Column {
            width: parent.width
            spacing: 20

            Item {
                width: parent.width
                height: 320

                Picture {
                    anchors.centerIn: parent
                    width: 520
                    height: width
                    name: "ui/rays.png"
                    opacity: popup.rating < 0 ? 0.55 : popup.rating > 3 ? 1 : 0
                    Behavior on opacity { NumberAnimation { duration: Theme.swift } }
                    RotationAnimator on rotation { from: 0; to: 360; duration: 30000; loops: Animation.Infinite }
                }
                Picture {
                    id: face
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: 6
                    width: 330
                    height: width
                    name: "faces/" + (popup.rating < 0 ? 4 : popup.rating) + ".png"
                    NumberAnimation on scale {
                        id: nod
                        running: false
                        from: 0.75; to: 1; duration: Theme.calm; easing.type: Theme.spring; easing.overshoot: 3
                    }
                }
            }
            UiText {
                width: parent.width
                height: 136
                control: screen.control("SelectedFeedbackText")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                size: Theme.body + 4
            }
            Item {
                width: parent.width
                height: 196

                NinePatch {
                    anchors.fill: parent
                    name: "well"
                    slice: 58
                }
                Row {
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: 2

                    Repeater {
                        model: screen.control("stars").rows

                        Item {
                            id: star

                            required property var node
                            required property int index
                            readonly property bool lit: index < popup.rating

                            width: 158
                            height: width

                            Picture {
                                anchors.fill: parent
                                name: "icons/star-grey.png"
                            }
                            Picture { // they light up one after the other
                                anchors.fill: parent
                                name: "icons/star-gold.png"
                                scale: star.lit ? 1 : 0
                                Behavior on scale {
                                    SequentialAnimation {
                                        PauseAnimation { duration: star.index * 35 }
                                        NumberAnimation { duration: Theme.swift; easing.type: Theme.spring; easing.overshoot: 2 }
                                    }
                                }
                            }
                            Touch { control: star.node.control("pickBtn") }
                        }
                    }
                }
                Glint {
                    visible: popup.rating < 0
                    delay: 500
                    duration: 900
                    pause: 1200
                }
            }
        }
    }
}
