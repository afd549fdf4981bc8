import QtQuick
import "qrc:/ui"

// An input field for several lines of text. If the text is too long, the field scrolls to the cursor.
//   `control`: a C++ `Input`.
//   `hint`: the text that is shown while the field is empty.
Item {
    id: field

    required property var control
    property string hint: ""
    property alias readOnly: lines.readOnly

    visible: control.shown
    enabled: control.interactable
    implicitWidth: 640
    implicitHeight: 360

    NinePatch {
        anchors.fill: parent
        name: "well"
        slice: 58
    }
    Flickable {
        id: sheet
        anchors.fill: parent
        anchors.margins: 28
        anchors.leftMargin: 40
        anchors.rightMargin: 40
        contentHeight: lines.height
        interactive: contentHeight > height
        boundsBehavior: Flickable.StopAtBounds
        clip: true

        TextEdit {
            id: lines
            width: sheet.width
            height: Math.max(implicitHeight, sheet.height)
            wrapMode: TextEdit.Wrap
            textFormat: TextEdit.PlainText
            color: Theme.text
            selectionColor: Theme.blue
            font.family: Theme.font
            font.pixelSize: Theme.body
            font.weight: Font.Medium
            onTextChanged: if (activeFocus) field.control.type(text)
            onActiveFocusChanged: if (activeFocus) field.control.press()
            onCursorRectangleChanged: sheet.contentY = Math.min(cursorRectangle.top,
                                                                Math.max(sheet.contentY, cursorRectangle.bottom - sheet.height))
        }
    }
    Binding {
        target: lines
        property: "text"
        value: field.control.text
        restoreMode: Binding.RestoreNone
    }
    UiText {
        anchors.fill: sheet
        visible: lines.text === "" && lines.preeditText === ""
        text: field.hint
        horizontalAlignment: Text.AlignLeft
        verticalAlignment: Text.AlignTop
        wrapMode: Text.WordWrap
        color: Theme.secondaryText
        font.weight: Font.Medium
    }
}
