import "parts"

// The result of an offline match.
ResultPage {}
