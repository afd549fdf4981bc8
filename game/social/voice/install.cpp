/*
 * Registers a `MatchVoice` service that adds a `VoiceCallManager` to the scene it is given, unless
 * the voice status is `NoVoice`.
 */
#include "online/roles.h"
#include "shared/services/VoiceController.h"
#include "social/voice/VoiceCallManager.h"

namespace {

struct Voice : Object, MatchVoice {
    Voice() { provide<MatchVoice>(*this); }
    void open(Object& scene) override {
        if (VoiceController::getVoiceStatus() != VoiceController::NoVoice) scene.make<VoiceCallManager>();
    }
};

} // namespace

void installVoice(App& app) { app.make<Voice>(); }
