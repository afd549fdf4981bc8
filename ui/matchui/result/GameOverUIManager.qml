import "parts"

// The result of an offline match. Teams have no rays.
ResultPage { radiant: !screen.control("golProfileI").control("partner").shown }
