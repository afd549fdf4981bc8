import QtQuick
import "qrc:/ui/controls"
import "parts"

// The choice of a match: over other screens a popup, on the first screen what there is to do.
DesignSpace {
    id: view

    readonly property real pageWidth: width / factor
    readonly property real pageHeight: height / factor

    component Pages: Item {
        id: pages

        readonly property var variants: screen.control("panel1")
        readonly property var strength: screen.control("dificultyPopup")

        // One shrinks away, the other one comes.
        scale: screen.turning ? 0.9 : 1
        opacity: screen.turning ? 0 : 1
        Behavior on scale { NumberAnimation { duration: 100 } }
        Behavior on opacity { NumberAnimation { duration: 100 } }

        ChooserVariants {
            anchors.fill: parent
            visible: pages.variants.shown
            node: pages.variants
        }
        ChooserStrength {
            anchors.fill: parent
            visible: pages.strength.shown
            node: pages.strength
            caption: screen.control("TXT_ComputerAlt")
            sizeCaption: screen.control("sizeText")
            photo: ["carrom", "freestyle", "discpool"][screen.variant]
            closeControl: screen.modal ? null : screen.control("closeBtn")
        }
    }
    component Popup: PopupFrame {
        id: popup
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: screen.emblem
        leaving: screen.leaving
        panelWidth: 1000
        panelHeight: Math.max(1200, Math.min(view.pageHeight - 200, 1900))

        Pages { anchors.fill: parent }
        IconButton {
            x: popup.LayoutMirroring.enabled ? parent.width - width + 6 : -6
            y: -120
            width: 96
            sign: "info"
            control: screen.control("infoBtn")
        }
    }
    component Page: Item {
        Pages {
            x: (view.pageWidth - width) / 2
            y: 270
            width: Math.min(view.pageWidth - 64, 1240)
            height: view.pageHeight - y - 36
        }
        IconButton {
            x: LayoutMirroring.enabled ? 22 : view.pageWidth - width - 22
            y: 24
            width: 96
            sign: "info"
            control: screen.control("infoBtn")
        }
    }

    Loader {
        width: view.pageWidth
        height: view.pageHeight
        sourceComponent: screen.modal ? popup : page
        Component { id: popup; Popup {} }
        Component { id: page; Page {} }
    }
}
