import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// A short popup to set up an offline match, with two pages of choices.
DesignSpace {
    id: view

    readonly property var first: screen.control("pnl_TeamUp")
    readonly property var second: screen.control("pnl_TeamOptions")
    readonly property var partners: second.control("teamUpOptions")

    component Choice: Segment {
        width: parent.width / 2
        height: parent.height
    }

    PopupFrame {
        titleControl: screen.control("headingTxt")
        closeControl: screen.control("closeBtn")

        Column {
            width: parent.width
            spacing: 40

            Segments {
                width: parent.width
                visible: view.first.shown && view.first.control("btn_Computer").shown
                Choice { control: view.first.control("btn_Computer"); caption: screen.control("computer"); signs: ["robot"] }
                Choice { control: view.first.control("btn_Local"); caption: screen.control("friend"); signs: ["friends"] }
            }
            Segments {
                width: parent.width
                visible: view.first.shown
                Choice { control: view.first.control("btn_BW"); caption: screen.control("classic") }
                Choice { control: view.first.control("btn_Freestyle"); caption: screen.control("freestyle") }
            }
            Segments {
                width: parent.width
                visible: view.second.shown
                Choice { control: view.second.control("btn_Solo"); signs: ["person", "|", "robot"] }
                Choice { control: view.second.control("btn_TeamUp"); signs: ["person", "person", "|", "robot", "robot"] }
            }
            UiText {
                width: parent.width
                visible: view.partners.shown && view.second.shown
                horizontalAlignment: Text.AlignHCenter
                text: screen.control("partner").text
                color: Theme.secondaryText
            }
            Segments {
                width: parent.width
                visible: view.partners.shown && view.second.shown
                Choice { control: view.partners.control("btn_ComputerTeamUp"); caption: screen.control("computer"); signs: ["robot"] }
                Choice { control: view.partners.control("btn_LocalTeamUp"); caption: screen.control("friend"); signs: ["person"] }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 520
                control: screen.control("saveBtn")
                caption: screen.control("txt_Start")
            }
        }
    }
}
