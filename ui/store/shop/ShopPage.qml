import QtQuick
import "qrc:/ui/backend/profile/parts"
import "parts"

// The shop as a page of home: the bar above it has the balances.
ShopShelves {
    node: screen.control("shopui")
    purses: Purses
}
