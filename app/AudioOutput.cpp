#include "app/AudioOutput.h"

#include "platform/App.h"

#include <QAudioSink>
#include <QDeadlineTimer>
#include <QMediaDevices>
#include <QTimer>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <pulse/simple.h>

/// Sends the mixed samples to the loudspeakers. Runs on a thread of its own, so a slow frame of the game
/// can't interrupt the sound.
class AudioOutput::Loudspeaker : public QObject {
public:
    explicit Loudspeaker(Mixer& mixer) : mixer(mixer), devices(this), clock(this) {
        connect(&devices, &QMediaDevices::audioOutputsChanged, this, [this] {
            if (clock.isActive() && QMediaDevices::defaultAudioOutput() != device) openDevice();
        });
        clock.setTimerType(Qt::PreciseTimer);
        clock.setInterval(Tick);
        connect(&clock, &QTimer::timeout, this, [this] { fill(); });
    }

    /// Starts playing on the system's current default loudspeaker.
    void openDevice() {
        nextTry.setRemainingTime(RetryDelay);
        sink.reset();
        stream = nullptr;
        device = QMediaDevices::defaultAudioOutput();
        if (isAvailable(device)) {
            QAudioFormat format;
            format.setSampleRate(device.preferredFormat().sampleRate());
            format.setChannelCount(2);
            format.setSampleFormat(QAudioFormat::Int16);
            rate = format.sampleRate();
            sink = std::make_unique<QAudioSink>(device, format);
            constexpr int MicrosecondsPerMs = 1000;
            sink->setBufferSize(format.bytesForDuration(Latency * MicrosecondsPerMs));
            stream = sink->start();
        }
        clock.start();
    }

    /// Suspends the sound output if `on` is true, otherwise resumes it. Suspending saves power, because the
    /// loudspeaker can go to sleep.
    void setSuspended(bool on) {
        if (on) {
            clock.stop();
            dropEndedStream(); // suspending it would crash
            if (stream) sink->suspend();
        } else if (!stream || QMediaDevices::defaultAudioOutput() != device) {
            openDevice();
        } else {
            sink->resume();
            clock.start();
        }
    }

    VoiceMixer* voiceMixer = nullptr;

private:
    static constexpr int Tick = 5;     ///< milliseconds between two checks of how much the device has played
    static constexpr int Latency = 40; ///< milliseconds; short enough that a hit is heard when it is seen
    static constexpr int RetryDelay = 1000;

    /// Notices that the device was unplugged, or that the sound server has ended the stream.
    void dropEndedStream() {
        if (stream && (sink->state() == QAudio::StoppedState || sink->bytesFree() < 0)) stream = nullptr;
    }

    /// Mixes the next samples and sends them to the device. Without a device, mixing continues, so sounds end
    /// after their usual time.
    void fill() {
        dropEndedStream();
        // Qt doesn't report when the system's sound server has restarted. So try to open the loudspeaker
        // again every second.
        if (!stream && !device.isNull() && nextTry.hasExpired()) openDevice();
        constexpr int BytesPerFrame = 4; // a left and a right sample with 16 bits each
        auto frames = stream ? sink->bytesFree() / BytesPerFrame : rate * Tick / 1000;
        samples.resize(size_t(2 * frames));
        if (samples.empty()) return;
        mixer.mix(samples.data(), samples.size() / 2, rate);
        if (voiceMixer) voiceMixer->mixVoice(samples, rate, stream ? Latency : Tick);
        if (stream) stream->write(reinterpret_cast<const char*>(samples.data()), qint64(samples.size() * 2));
    }

    Mixer& mixer;
    int rate = 48000;
    QMediaDevices devices;
    QAudioDevice device;
    std::unique_ptr<QAudioSink> sink;
    QIODevice* stream = nullptr; ///< owned by `sink`
    QTimer clock;
    QDeadlineTimer nextTry;
    std::vector<int16_t> samples;
};

AudioOutput::AudioOutput(const std::string& folder) : loudspeaker(new Loudspeaker(mixer)) {
    std::error_code ignored;
    for (auto& entry : std::filesystem::directory_iterator(folder, ignored)) {
        if (entry.path().extension() != ".wav") continue;
        std::string name = entry.path().stem().string();
        auto variant = std::make_unique<Variant>();
        variant->file = entry.path().string();
        // The text after a dot only distinguishes the variants of a clip, as in "hit.1.wav" and "hit.2.wav".
        clips[name.substr(0, name.find('.'))].variants.push_back(std::move(variant));
    }
    loudspeaker->moveToThread(&thread);
    QObject::connect(&thread, &QThread::started, loudspeaker, &Loudspeaker::openDevice);
    QObject::connect(&thread, &QThread::finished, loudspeaker, &QObject::deleteLater);
    thread.start(QThread::TimeCriticalPriority);
    provide<Audio>(*this); // the game plays its sounds with the object that provides `Audio`
}

AudioOutput::~AudioOutput() {
    thread.quit();
    thread.wait();
}

void AudioOutput::start(AudioSource source, std::string_view clip, PlayOptions how) {
    if (auto* found = nextVariant(clip)) mixer.start(source, *found, how);
}

void AudioOutput::playOnce(AudioSource source, std::string_view clip, float volume) {
    if (auto* found = nextVariant(clip)) mixer.playOnce(source, *found, volume);
}

bool AudioOutput::isAvailable(const QAudioDevice& device) {
    if (device.isNull()) return false;
    auto direction = device.mode() == QAudioDevice::Input ? PA_STREAM_RECORD : PA_STREAM_PLAYBACK;
    constexpr pa_sample_spec Format{.format = PA_SAMPLE_S16LE, .rate = 48000, .channels = 1};
    // Qt may wait forever for a device that doesn't exist any more. PulseAudio returns null instead.
    auto* stream = pa_simple_new(nullptr, "Carrom", direction, device.id().constData(), "Test", &Format,
                                 nullptr, nullptr, nullptr);
    if (stream) pa_simple_free(stream);
    return stream;
}

QObject& AudioOutput::threadObject() const { return *loudspeaker; }
void AudioOutput::setVoiceMixer(VoiceMixer* voiceMixer) { loudspeaker->voiceMixer = voiceMixer; }

void AudioOutput::paused(bool on) {
    QMetaObject::invokeMethod(loudspeaker, [speaker = loudspeaker, on] { speaker->setSuspended(on); });
}

const Mixer::RecordingSlot* AudioOutput::nextVariant(std::string_view name) {
    auto found = clips.find(name);
    if (found == clips.end()) return nullptr;
    Clip& clip = found->second;
    bool isFirstRequest = !clip.isRequested;
    clip.isRequested = true;
    if (isFirstRequest)
        for (auto& variant : clip.variants)
            readers.start([&target = *variant] {
                std::ifstream file(target.file, std::ios::binary);
                std::string bytes{std::istreambuf_iterator<char>(file), {}};
                if (auto recording = readWav(bytes)) target.recording = std::move(*recording);
                target.ready = &target.recording; // a file that can't be read is played as silence
            });
    clip.current = (clip.current + 1) % clip.variants.size();
    return &clip.variants[clip.current]->ready; // contains null until the file has been read
}
