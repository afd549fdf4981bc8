import QtQuick
import "qrc:/ui/backend/profile/parts"
import "parts"

// The shop as a page of the home screen. Purchases fly to the balances in the bar at the top.
ShopShelves {
    node: screen.control("shopui")
    purses: Purses
}
