import QtQuick
import "qrc:/ui"

// An input field for one line of text.
//   `hint`: the text that is shown while the field is empty.
//   `control`: a C++ `Input`.
//   `limit`: the maximum length.
Item {
    id: field

    property var control: null
    property string hint: ""
    property int limit: 64
    property alias input: line
    property alias text: line.text
    signal edited(string text)
    signal accepted()

    visible: control ? control.shown : true
    enabled: control ? control.interactable : true
    opacity: enabled ? 1 : 0.5
    implicitWidth: 640
    implicitHeight: 120

    NinePatch {
        anchors.fill: parent
        name: "well"
        slice: 58
    }
    TextInput {
        id: line
        anchors.fill: parent
        anchors.leftMargin: 40
        anchors.rightMargin: 40
        verticalAlignment: TextInput.AlignVCenter
        clip: true
        color: Theme.text
        selectionColor: Theme.blue
        font.family: Theme.font
        font.pixelSize: Theme.body
        font.weight: Font.Medium
        onTextEdited: {
            // Limits the length in C++, because Qt's `maximumLength` could cut an emoji in half.
            const charactersAfterCursor = text.length - cursorPosition
            const limited = game.limited(text, cursorPosition, field.limit)
            if (limited !== text) {
                text = limited
                cursorPosition = limited.length - charactersAfterCursor
            }
            if (field.control) field.control.type(text)
            field.edited(text)
        }
        onActiveFocusChanged: if (activeFocus && field.control) field.control.press()
        onAccepted: field.accepted()
    }
    Binding {
        target: line
        property: "text"
        value: field.control ? field.control.text : ""
        when: field.control !== null
        restoreMode: Binding.RestoreNone
    }
    UiText {
        anchors.fill: line
        visible: line.text === "" && line.preeditText === ""
        text: field.hint
        color: Theme.secondaryText
        font.weight: Font.Medium
    }
}
