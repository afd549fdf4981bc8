#pragma once

#include "server/sessions/Listeners.h"
#include "server/sessions/Peer.h"

struct Asked;
struct Request;

/// All lines of a server, and the rules of their talk: who is who, what is done once, who hears what.
class Sessions {
public:
    /// What they need of the server around them.
    class Host {
    public:
        virtual ~Host() = default;
        /// Runs a piece of work on a `Change` with the chance of that seed, which it draws if there is none.
        virtual void change(std::optional<uint64_t>& seed, bool isAgain,
                            const std::function<void(Change&)>& work) = 0;
        /// The same later, and again until all its records are loaded.
        virtual void later(std::function<void(Change&)> work) = 0;
        /// The id of the records that it shares with other servers.
        virtual const std::string& database() const = 0;
        /// What a game has done wrong.
        virtual void logRefusal(const std::string& line) = 0;
        /// What this server has.
        virtual void logProblem(const std::string& line) = 0;
    };

    /// As the `Server`'s options say.
    struct Limits {
        double requestsPerSecond;
        size_t mostWaitingBytes, mostLines;
        std::function<double()> workDone;
    };

    Sessions(Host& host, Records& records, Limits given)
        : host(host), records(records),
          limits(std::move(given)), burden{.most = limits.mostWaitingBytes,
                                           .onTooMuch = [this] { shedBurden(); }} {}

    void accept(std::unique_ptr<Line> line);
    size_t size() const { return peers.size(); }
    size_t devices() const { return byDevice.size(); }

    /// Takes what has arrived, `seconds` after the last time.
    void read(double seconds, int64_t now);
    /// Does all of it that doesn't wait for a record. Once the step is long, each line has its turn for one
    /// small message, and who has hardly used his share for more; the rest is left to the next step.
    void work();
    bool isLong() const;
    bool hasRest = false;
    /// Sends what is kept by now, and lets those go who are over.
    void write();

    /// Nothing of a lost batch was told: it is done again. Where the storage is at fault, those lines end
    /// that wait for it, and their games ask again.
    void redoUnkept(bool canBeKept);
    /// Ends the line of a device that has a newer one, here or to another server.
    void deviceChanged(const std::string& key, const Json& device);

    Listeners listeners;

private:
    void handle(Peer& peer, Json& message);
    void hello(Asked& asked);
    void listen(Asked& asked, int64_t number);
    void live(Asked& asked);
    void answer(Asked& asked, int64_t number, const Request& request);
    std::string outcome(Asked& asked, int64_t number, const Request& request);
    void followAccount(Change& change, Peer& peer, Caller now);
    void leave(Peer& peer);
    void refused(const Peer& peer, const std::string& what);
    Origin& originOf(const std::string& name, double guestsPerSecond = 0);
    void forgetAllowances();
    void shedBurden();

    Host& host;
    Records& records;
    const Limits limits;
    double clock = 0, allowancesSeen = 0, begun = 0, beaten = 0;
    bool isShort = false; ///< somebody may have had to wait
    std::unordered_map<std::string, Origin, SecretHash> origins;
    Peer::Burden burden;
    std::vector<std::unique_ptr<Peer>> peers;
    std::unordered_map<std::string, Peer*, SecretHash> byDevice;
};
