import QtQuick
import "qrc:/ui"

// A button with a text, an icon, or both.
//   `text`, `caption`: the text, or a C++ `Text`.
//   `sign`: the name of an image in assets/art/signs.
//   `icon`: the name of any other image, drawn in its own colours.
//   `style`: `Theme.primary`, `secondary`, `positive` or `danger`.
//   `size`: the font size.
//   `control`: a C++ `Button`.
//   `clicksOnTouch`, `chargesFee`: see `Touch`.
Item {
    id: button

    property var control: null
    property var caption: null
    property string text: caption ? caption.text : ""
    property string sign: ""
    property string icon: ""
    property var style: Theme.primary
    property int size: Theme.heading
    property alias clicksOnTouch: touch.clicksOnTouch
    property alias chargesFee: touch.chargesFee
    signal clicked()

    visible: control ? control.shown : true
    enabled: control ? control.interactable : true
    implicitWidth: Math.max(280, content.naturalWidth + 112)
    implicitHeight: Theme.touchSize

    NinePatch {
        anchors.fill: parent
        name: "button-" + button.style.picture
        slice: 60
        sourceHeight: 150
        opacity: button.enabled ? 1 : 0.45
    }
    Row {
        id: content

        readonly property real naturalWidth: measure.advanceWidth + (mark.visible ? mark.width + spacing : 0)
        readonly property real maximumTextWidth: button.width - 72 - (mark.visible ? mark.width + spacing : 0)

        anchors.centerIn: parent
        anchors.verticalCenterOffset: -button.height * 0.02
        spacing: button.height * 0.09
        opacity: button.enabled ? 1 : 0.55

        Picture {
            id: mark
            mirror: button.LayoutMirroring.enabled && Theme.mirroredSigns.includes(button.sign)
            anchors.verticalCenter: parent.verticalCenter
            visible: name !== ""
            width: button.height * 0.46
            height: width
            name: button.icon !== "" ? button.icon
                : button.sign !== "" ? (button.style.ink === Theme.textOnGold ? "signs/dark/" : "signs/") + button.sign + ".png" : ""
        }
        UiText {
            id: label
            anchors.verticalCenter: parent.verticalCenter
            visible: text !== ""
            width: Math.min(measure.advanceWidth + 4, content.maximumTextWidth)
            height: button.height * 0.7
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            lineHeight: 0.85
            text: phrased(button.text)
            size: button.size
            bold: true
            color: button.style.ink
            style: Text.Raised
            styleColor: button.style.ink === Theme.textOnGold ? "#60fff4d0" : "#70000000"
        }
    }
    // Measures the width of the text before it is shrunk to fit.
    TextMetrics {
        id: measure
        text: button.text
        font: label.font
    }
    Touch {
        id: touch
        control: button.control
        label: button.text
        onClicked: button.clicked()
    }
}
