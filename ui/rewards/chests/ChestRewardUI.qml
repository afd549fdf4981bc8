import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

DesignSpace {
}
