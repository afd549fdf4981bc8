#include "app/ScreenRows.h"
#include "drive/PairedCalls.h"
#include "online/hud/OnlineTable.h"
#include "shared/prefs/VoicePrefs.h"
#include "social/voice/CallAppUi.h"

namespace {

/// Opens the voice panel in a match of two or four players.
void openVoice(bool fourSeats, CallAppUi::Phase phase, const char* words = "") {
    app().make<PairedCalls>(std::make_shared<PairedCalls::CallMap>());
    VoicePrefs::IsVoiceActive = true;
    openOnlineTable(fourSeats ? 1 : 2, fourSeats);
    app().tick(0.1, 0);
    for (auto* screen : app().screens())
        if (auto* panel = dynamic_cast<CallAppUi*>(screen)) {
            panel->show();
            panel->setPhase(phase);
            panel->callingText.term(words, {{"param1", "3"}});
            panel->callingText.show(*words);
            panel->othersTalk = fourSeats;
        }
}

using enum CallAppUi::Phase;

const ScreenRows voiceScreens{
    {"CallAppUi", [] { openVoice(false, Idle); }},
    {"CallAppUi/unable", [] { openVoice(false, Unavailable); }},
    {"CallAppUi/calling", [] { openVoice(false, Calling, "calling"); }},
    {"CallAppUi/ringing", [] { openVoice(false, Ringing, "opponent_calling"); }},
    {"CallAppUi/talking", [] { openVoice(false, Talking, "voice_tap_to_talk"); }},
    {"CallAppUi/four", [] { openVoice(true, Idle); }},
    {"CallAppUi/fourRinging", [] { openVoice(true, Ringing, "team_mate_calling"); }},
    {"CallAppUi/fourTalking", [] { openVoice(true, Talking); }},
};

} // namespace
