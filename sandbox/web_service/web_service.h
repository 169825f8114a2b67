#pragma once

#include "sandbox/web_server/web_server.h"
#include "sandbox/web_service/web_methods.h"

#include <filesystem>
#include <limits>

namespace quintfell {

// Serves the addresses of the web service: commands at /connect, methods below /api/, avatars, and the expansion. Each
// request for these is a call with a name ("getClientApi", "paymentHandleReceipt", "avatar", "expansion"), by which a
// test can look at it or let it fail. The game's page in the store, at /store, is only a line of text.
class WebService {
public:
    struct Call {
        std::string name;
        Value parameters;
        std::string language;
    };

    // A fault that takes the place of a call's answer.
    struct Mishap {
        std::string result; // if set, the answer is {"result": ...} without a response
        std::string body;   // otherwise the answer, which may be garbage or empty
        unsigned status = 200;
        bool cutsLine = false;
        bool staysSilent = false;
        bool afterWork = false; // the call is carried out, and only its answer is lost
        int times = std::numeric_limits<int>::max();
    };

    // Serves expansion.zip in the folder as the expansion. If a client folder is given, each request packs that file
    // anew from it.
    WebService(WebServer& server, rules::Game& game, std::int32_t gamePort, std::filesystem::path folder,
               std::filesystem::path clientFolder);

    std::string connectUrl() const { return m_server.url("/connect"); }
    std::string expansionUrl() const { return m_server.url("/expansion.zip"); }

    // Returns the parameters of the calls with that name, oldest first.
    std::vector<Value> callsOf(std::string_view name) const;

    // The latest calls, including failed ones.
    std::vector<Call> calls;
    std::size_t callCount = 0; // includes the calls that are no longer kept

    std::map<std::string, Mishap, std::less<>> mishaps;

    WebMethods methods;

private:
    using Work = std::function<WebServer::Answer()>;

    void serveCommand(const WebServer::Request& request, const WebServer::Reply& reply);
    void serveMethod(const WebServer::Request& request, const WebServer::Reply& reply);
    void serveAvatar(const WebServer::Request& request, const WebServer::Reply& reply);
    void serveExpansion(const WebServer::Request& request, const WebServer::Reply& reply);
    void serve(const Call& call, const Work& work, const WebServer::Reply& reply);

    WebServer& m_server;
    std::filesystem::path m_folder;
    std::filesystem::path m_clientFolder;
};

} // namespace quintfell
