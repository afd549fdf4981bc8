import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card at the top of a screen that a phone's larger advert lies on.
DesignSpace {
    Card {
        anchors.horizontalCenter: parent.horizontalCenter
        y: Theme.gap
        width: 600
        height: 500

        UiText {
            anchors.fill: parent
            anchors.margins: Theme.margin
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("label")
            color: Theme.quiet
        }
    }
}
