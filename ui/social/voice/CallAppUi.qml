import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The panel for voice calls in an online match. It is on the far rail of the board, where no finger aims.
// Each phase of a call has its own icon.
DesignSpace {
    id: view

    readonly property bool isOwnTeam: screen.partner === "partnerUI"
    readonly property var statusText: screen.control("callingText")

    Rectangle {
        id: panel
        // True to move the panel to the side, so that it doesn't cover the partner's name. A panel with text
        // stays in the middle.
        readonly property bool isBesideName: view.isOwnTeam && !view.statusText.shown
        readonly property real offset: isBesideName ? 176 + width / 2 : 0
        readonly property Item board: Places.rails || view

        parent: board
        visible: Places.fall === 0 && content.width > 0
        x: (board.width - width) / 2 + (LayoutMirroring.enabled ? -offset : offset)
        // The panel's lower edge is on the board's rail, so that the panel covers no token. While the chat is
        // open, the panel is lower, because the players' panels are then close to the board.
        y: (board.width * 0.0572 - 6 - height) * (1 - Places.chatProgress)
        width: content.width + 12
        height: 84
        radius: height / 2
        color: "#f0101c3a"
        border.width: 3
        border.color: screen.phase === "Ringing" ? Theme.gold : Theme.brass

        Row {
            id: content
            x: 6
            height: parent.height
            spacing: 20

            VoiceSign {
                id: phone
                control: screen.control("callIcon")
                sign: "call"
                face: screen.phase === "Ringing" ? "green" : "blue"
                opacity: screen.phase === "Unavailable" ? 0.6 : 1

                Rectangle { // crosses out the phone icon, because the partner can't be called
                    anchors.centerIn: parent
                    visible: screen.phase === "Unavailable"
                    width: 54
                    height: 6
                    radius: height / 2
                    rotation: 45
                    color: Theme.text
                }
                SequentialAnimation on iconRotation {
                    running: screen.phase === "Ringing"
                    loops: Animation.Infinite
                    NumberAnimation { to: 22; duration: 60 }
                    NumberAnimation { to: -22; duration: 120 }
                    NumberAnimation { to: 22; duration: 120 }
                    NumberAnimation { to: -22; duration: 120 }
                    NumberAnimation { to: 0; duration: 60 }
                    PauseAnimation { duration: 500 }
                    onRunningChanged: if (!running) phone.iconRotation = 0
                }
            }
            Spinner {
                anchors.verticalCenter: parent.verticalCenter
                visible: screen.phase === "Calling" || screen.phase === "Joining"
                width: 64
            }
            VoiceSign {
                id: microphone
                control: screen.control("muteIcon")
                sign: screen.IsMute ? "microphone-off" : "microphone"
                face: screen.IsMute ? "blue" : "green"

                Rectangle { // ring that pulses while the microphone is on
                    anchors.fill: parent
                    z: -1
                    visible: !screen.IsMute
                    radius: width / 2
                    color: "transparent"
                    border.color: Theme.green
                    border.width: 5
                    SequentialAnimation on scale {
                        running: microphone.visible && !screen.IsMute
                        loops: Animation.Infinite
                        NumberAnimation { from: 1; to: 1.3; duration: 900; easing.type: Easing.OutCubic }
                    }
                }
            }
            UiText {
                height: parent.height
                leftPadding: 10
                rightPadding: 14
                width: Math.min(500, Math.ceil(metrics.advanceWidth) + 30)
                control: view.statusText
                // Animates up to three dots after the text while the player is calling.
                text: view.statusText.text + (screen.phase === "Calling" ? ".".repeat(Math.floor(dotCount) % 4) : "")
                size: Theme.small + 4

                property real dotCount: 1
                NumberAnimation on dotCount {
                    running: screen.phase === "Calling"
                    loops: Animation.Infinite
                    from: 1
                    to: 5
                    duration: 2000
                }
            }
            VoiceSign {
                control: screen.control("OpponentMic")
                sign: screen.isCallActive ? "sound" : "sound-off"
            }
            VoiceSign {
                control: screen.control("endBtn")
                sign: "call"
                iconRotation: 135
                face: "red"
            }
        }
    }
    TextMetrics {
        id: metrics
        text: view.statusText.text + (screen.phase === "Calling" ? "..." : "")
        font.family: Theme.font
        font.pixelSize: Theme.small + 4
        font.weight: Font.DemiBold
    }
    Repeater {
        readonly property var talkingPartner: screen.phase === "Talking" ? [screen.partner] : []
        readonly property var talkingOpponents: screen.othersTalk ? ["player2UI", "secondOpponentUI"] : []
        model: talkingPartner.concat(talkingOpponents)
        TalkMark {
            required property string modelData
            panelName: modelData
        }
    }
}
