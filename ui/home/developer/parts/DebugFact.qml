import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A label with a value beside it.
//   `node`: a C++ `Text` with the value. It can have several lines.
//   `text`: the label.
Row {
    id: fact

    property var node
    property string text

    UiText {
        width: 260
        text: fact.text
        size: Theme.small
        color: Theme.secondaryText
    }
    UiText {
        width: fact.width - x
        control: fact.node
        size: Theme.small
        wrapMode: Text.WrapAnywhere
        fontSizeMode: Text.FixedSize
    }
}
