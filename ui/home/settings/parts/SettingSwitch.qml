import QtQuick
import "qrc:/ui/controls"

// A line of the settings that is on or off.
SettingRow {
    id: row

    lit: control.isOn

    UiToggle { on: row.control.isOn }
}
