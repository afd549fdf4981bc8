import "parts"

// The result screen of an offline match. Only a single winner is drawn in front of rays, not a team.
ResultPage { showsRays: !screen.control("golProfileI").control("partner").shown }
