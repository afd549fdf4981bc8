/*
 * Registers named screens that show the voice panel in fixed states, at tables for two or four.
 * Calling a row's function sets up the voice objects and opens a table, then sets phase and text
 * directly on the panel found among the app's screens.
 */
#include "app/ScreenRows.h"
#include "drive/PairedCalls.h"
#include "online/hud/OnlineTable.h"
#include "shared/prefs/VoicePrefs.h"
#include "social/voice/CallAppUi.h"

namespace {

constexpr bool InDuel = false, InTeams = true; ///< a match of two or four players

/// Opens the voice panel with this message, which is a text key.
void openVoicePanel(bool fourSeats, CallAppUi::Phase phase, const char* message = "") {
    app().make<PairedCalls>(std::make_shared<PairedCalls::CallMap>());
    VoicePrefs::IsVoiceActive = true;
    openOnlineTable(fourSeats ? 1 : 2, fourSeats);
    // The loop below sees only screens that exist after this tick. Without a `CallAppUi` among
    // them, it changes nothing and reports no error.
    app().tick(0.1, 0);
    for (auto* screen : app().screens())
        if (auto* panel = dynamic_cast<CallAppUi*>(screen)) {
            panel->show();
            panel->setPhase(phase);
            panel->callingText.term(message, {{"param1", "3"}});
            // The first character is the flag: "calling" gives 'c', which counts as true, while an
            // empty key would give false. The pointer must not be null.
            panel->callingText.show(*message);
            panel->othersTalk = fourSeats;
        }
}

using enum CallAppUi::Phase;

const ScreenRows voiceScreens{
    {"CallAppUi", [] { openVoicePanel(InDuel, Idle); }},
    {"CallAppUi/unable", [] { openVoicePanel(InDuel, Unavailable); }},
    {"CallAppUi/calling", [] { openVoicePanel(InDuel, Calling, "calling"); }},
    {"CallAppUi/ringing", [] { openVoicePanel(InDuel, Ringing, "opponent_calling"); }},
    {"CallAppUi/talking", [] { openVoicePanel(InDuel, Talking, "voice_tap_to_talk"); }},
    {"CallAppUi/four", [] { openVoicePanel(InTeams, Idle); }},
    {"CallAppUi/fourRinging", [] { openVoicePanel(InTeams, Ringing, "team_mate_calling"); }},
    {"CallAppUi/fourTalking", [] { openVoicePanel(InTeams, Talking); }},
};

} // namespace
