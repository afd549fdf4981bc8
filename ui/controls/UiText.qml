import QtQuick
import "qrc:/ui"

// A text. Give it a width, and a height when it may wrap: a longer translation then shrinks until it fits.
//   control: a Text's state    size: a rank of Theme, title to small    strong: bold
Text {
    property var control: null
    property int size: Theme.body
    property bool strong: false

    text: control ? control.text : ""
    visible: control ? control.shown : true
    color: Theme.text
    font.family: Theme.font
    font.pixelSize: size
    font.weight: strong ? Font.Bold : Font.DemiBold
    fontSizeMode: Text.Fit
    minimumPixelSize: Math.min(size, 18)
    elide: Text.ElideRight
    verticalAlignment: Text.AlignVCenter
    textFormat: Text.PlainText
}
