import QtQuick
import "qrc:/ui/controls"

// A row on the settings screen with a switch.
SettingRow {
    id: row

    isLit: control.isOn

    UiToggle { on: row.control.isOn }
}
