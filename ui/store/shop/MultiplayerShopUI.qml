import QtQuick

// Gems alone.
ShopManager {}
