import QtQuick
import "qrc:/ui/controls"

// Buttons to invite friends to the game.
//   `node`: a C++ `InviteButtons`.
//   `size`: the size of each button.
Row {
    id: ways

    property var node
    property real size: 92

    visible: node.shown
    height: size
    spacing: 16

    Repeater {
        model: [["Invite_On_FaceBook", "globe", "blue"], ["Invite_On_Whatsapp", "chat", "green"], ["Invite_to_All", "share", "blue"]]
        IconButton {
            required property var modelData
            width: ways.size
            sign: modelData[1]
            face: modelData[2]
            control: ways.node.control(modelData[0])
        }
    }
}
