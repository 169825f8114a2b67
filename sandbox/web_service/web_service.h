#pragma once

#include "sandbox/web_server/web_server.h"
#include "sandbox/web_service/web_methods.h"

#include <filesystem>
#include <limits>

namespace quintfell {

// The door of the web service: commands at /connect, methods below /api/, avatars, and the expansion. Each of these is
// a call with a name ("getClientApi", "paymentHandleReceipt", "avatar", "expansion"), by which a test can spoil it
// and see what came.
class WebService {
public:
    struct Call {
        std::string name;
        Value parameters;
        std::string language;
    };

    // What is given in place of the answer.
    struct Mishap {
        std::string result; // {"result": ...} without a response; or else
        std::string body;   // this, which may be garbage or empty
        unsigned status = 200;
        bool cutsLine = false;
        bool staysSilent = false;
        bool afterWork = false; // the call is carried out, and only its answer is lost
        int times = std::numeric_limits<int>::max();
    };

    // The expansion is the file expansion.zip in the folder. With a client folder it is made anew from that.
    WebService(WebServer& server, rules::Game& game, std::int32_t gamePort, std::filesystem::path folder,
               std::filesystem::path clientFolder);

    std::string connectUrl() const { return m_server.url("/connect"); }
    std::string expansionUrl() const { return m_server.url("/expansion.zip"); }

    // The parameters of the calls of that name, oldest first.
    std::vector<Value> callsOf(std::string_view name) const;

    // The latest calls, whatever came of them.
    std::vector<Call> calls;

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
