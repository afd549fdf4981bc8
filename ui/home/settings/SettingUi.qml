import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The settings screen: the player's account, switches, choices, and legal links at the bottom.
DesignSpace {
    id: view

    // Extra space on a tall screen, from 0 to 1. Rows and gaps grow with this value.
    readonly property real extraSpaceFactor: Math.min(1, (height / factor - 1920) / 480)
    readonly property var passwordField: screen.control("DebugInputField")

    component RowPanel: Panel {
        default property alias rows: column.data
        width: parent.width
        height: column.height + 28

        Column {
            id: column
            readonly property real rowHeight: Math.round(150 + 32 * view.extraSpaceFactor)
            y: 14
            width: parent.width
        }
    }
    component Format: Segment {
        width: parent.width / 2
        height: parent.height
    }
    component Link: Item {
        id: link
        property var control
        property alias caption: words.control
        width: parent.width / 2
        height: parent.height

        UiText {
            id: words
            anchors.fill: parent
            anchors.margins: 12
            horizontalAlignment: Text.AlignHCenter
            size: Theme.body - 2
            font.underline: true
        }
        Touch { control: link.control; shrinks: words }
    }

    Backdrop {}
    Scroller {
        id: list
        anchors.top: head.bottom
        anchors.bottom: parent.bottom
        width: parent.width

        Column {
            id: groups
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(list.width - 2 * Theme.margin, 1160)
            topPadding: spacing + 4
            spacing: Math.round(32 + 20 * view.extraSpaceFactor)

            Panel {
                readonly property var control: screen.control("AccountBtn")
                width: parent.width
                height: Math.round(224 + 40 * view.extraSpaceFactor)

                SettingPlayer {
                    anchors.left: parent.left
                    anchors.leftMargin: 32
                    anchors.right: arrow.left
                    anchors.verticalCenter: parent.verticalCenter
                    node: screen.control("player")
                }
                SettingWay {
                    id: arrow
                    anchors.right: parent.right
                    anchors.rightMargin: 44
                    anchors.verticalCenter: parent.verticalCenter
                }
                Touch { control: parent.control; shrinks: arrow }
            }
            RowPanel {
                SettingSwitch { control: screen.control("musicButton"); caption: screen.control("MusicText"); sign: isLit ? "music" : "music-off" }
                SettingSwitch { control: screen.control("sfxButton"); caption: screen.control("SoundText"); sign: isLit ? "sound" : "sound-off" }
                SettingSwitch { control: screen.control("ChatButton"); caption: screen.control("chatText"); sign: "chat" }
                SettingSwitch { control: screen.control("VoiceButton"); caption: screen.control("VoiceText"); sign: isLit ? "microphone" : "microphone-off" }
                SettingSwitch { control: screen.control("HDAnimationButton"); caption: screen.control("HDAnimationText"); sign: "bolt" }
            }
            RowPanel {
                SettingRow {
                    control: screen.control("LanguageBtn")
                    caption: screen.control("LanguageText")
                    sign: "globe"
                    SettingWay { text: screen.control("LanguageLabel").text }
                }
                SettingRow {
                    caption: screen.control("ShowCoinText")
                    icon: "icons/coin.png"
                    Segments {
                        width: 450
                        height: 108
                        Format { control: screen.control("InNumberBtn"); caption: screen.control("InNumberText"); chosen: screen.inNumber }
                        Format { control: screen.control("InMillianBtn"); caption: screen.control("InMillianText"); chosen: !screen.inNumber }
                    }
                }
                SettingRow {
                    control: screen.control("writeToUsBtn")
                    caption: screen.control("writeToUsText")
                    sign: "mail"
                    SettingWay {}
                }
            }
        }
        Column {
            anchors.horizontalCenter: parent.horizontalCenter
            y: Math.max(groups.height, list.height - height - 1 - 30 * view.extraSpaceFactor)
            width: groups.width

            Row {
                width: parent.width
                height: 140
                Link { control: screen.control("privacyBtn"); caption: screen.control("privacyText") }
                Link { control: screen.control("termsBtn"); caption: screen.control("termsText") }
            }
            UiText {
                width: parent.width
                height: 84
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignTop
                control: screen.control("versionText")
                size: Theme.small
                color: Theme.secondaryText

                // Limits the touch area to this line of text, because the next link is close.
                Touch {
                    minimumSize: 0
                    shrinks: null
                    control: screen.control("Crashbtn")
                    visible: control.shown
                }
            }
        }
    }
    Item {
        id: head
        width: parent.width
        height: 216

        Band { anchors.fill: parent }
        IconButton {
            anchors.left: parent.left
            anchors.leftMargin: (parent.width - groups.width) / 2
            anchors.verticalCenter: parent.verticalCenter
            width: 124
            sign: "back"
            control: screen.control("backBtn")
        }
        Lettering {
            anchors.centerIn: parent
            visible: !view.passwordField.shown
            text: screen.control("title").text
            size: Theme.title + 16
            maximumWidth: 680
        }
        UiInput { // placed at the top, where the phone's keyboard doesn't cover it
            anchors.centerIn: parent
            control: view.passwordField
            input.echoMode: TextInput.Password
            onAccepted: screen.control("Crashbtn").press()
        }
    }
}
