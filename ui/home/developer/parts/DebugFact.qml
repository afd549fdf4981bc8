import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A value beside its name.
//   node: a Text's state, of one line or more    text
Row {
    id: fact

    property var node
    property string text

    UiText {
        width: 260
        text: fact.text
        size: Theme.small
        color: Theme.quiet
    }
    UiText {
        width: fact.width - x
        control: fact.node
        size: Theme.small
        wrapMode: Text.WrapAnywhere
        fontSizeMode: Text.FixedSize
    }
}
