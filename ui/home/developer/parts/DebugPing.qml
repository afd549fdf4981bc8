import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Pings a host, and shows its IP address and the response time.
//   `node`: the C++ object of this section.
DebugSection {
    id: panel

    property var node

    title: "Internet check"

    UiInput {
        width: panel.whole
        control: panel.node.control("CustomIpAddress")
        hint: "Host name or address"
        limit: 253
        input.inputMethodHints: Qt.ImhUrlCharactersOnly
        onAccepted: ping.control.press()
    }
    Repeater {
        model: ["IpAddress", "PinkReceiveTime"]
        UiText {
            required property string modelData
            width: panel.whole
            height: 64
            control: panel.node.control(modelData)
        }
    }
    DebugButton {
        width: panel.half
        control: panel.node.control("closeBtn")
        text: "Close"
    }
    DebugButton {
        id: ping
        width: panel.half
        control: panel.node.control("pingBtn")
        style: Theme.primary
        text: "Ping"
    }
}
