/*
 * Turns requests into calls and answers them with JSON or a file. Each handler wraps its job in a
 * Work function and passes it to serve(), which records the call and then either runs the work or
 * plays the mishap that is set for the call's name. Commands and methods are carried out by
 * WebMethods, whose Failures become a result in the JSON text. The list of calls and the mishaps
 * are shared by all handlers.
 */
#include "sandbox/web_service/web_service.h"

#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/serialization/read_file.h"
#include "core/text/bytes.h"
#include "core/text/string_utils.h"
#include "sandbox/web_service/avatars.h"
#include "sandbox/web_service/zip_folder.h"

namespace quintfell {

namespace {

constexpr std::size_t MOST_CALLS_KEPT = 10'000;
constexpr std::string_view METHODS_PATH = "/api/";

std::string variableOf(const UrlVariables& variables, std::string_view name) {
    const auto found = variables.find(name);
    return found != variables.end() ? found->second : "";
}

// Reads the parameters of a call. Unreadable ones are left empty, and every call that needs parameters refuses that.
// The parameters of a receipt are only read from the body, since addresses end up in logs.
WebService::Call callOf(std::string name, const WebServer::Request& request) {
    WebService::Call call{.name = std::move(name), .language = variableOf(request.headers, "accept-language")};
    // For a receipt sent by GET, the query is ignored even if it contains "data".
    const bool isInBody = request.method == "POST" || call.name == "paymentHandleReceipt";
    try {
        call.parameters = readJson(variableOf(isInBody ? readUrlVariables(request.body) : request.query, "data"));
    } catch (const DataError&) {
        call.parameters = {};
    }
    return call;
}

WebServer::Answer jsonAnswer(const ValueMap& reply) {
    return {.body = writeJson(reply), .headers = {{"Content-Type", "application/json"}}};
}

WebServer::Answer resultOf(const std::function<Value()>& call) {
    try {
        // Only Failure is turned into a result here; other exceptions pass on to the caller. A
        // Failure with "E_INVALID_TOKEN" gives {"result": "E_INVALID_TOKEN"} without a response.
        return jsonAnswer({{"result", "E_OK"}, {"response", call()}});
    } catch (const WebMethods::Failure& failure) {
        return jsonAnswer({{"result", failure.result}});
    }
}

WebServer::Answer fileAnswer(const std::filesystem::path& file, const std::string& type) {
    if (!std::filesystem::exists(file))
        return {.status = 404};
    return {.body = std::string(textOf(readFile(file))), .headers = {{"Content-Type", type}}};
}

} // namespace

WebService::WebService(WebServer& server, rules::Game& game, std::int32_t gamePort, std::filesystem::path folder,
                       std::filesystem::path clientFolder)
    : methods(game, server.url(""), gamePort),
      m_server(server),
      m_folder(std::move(folder)),
      m_clientFolder(std::move(clientFolder)) {
    // The routes keep a pointer to this object, so it must stay in place for as long as the server
    // can call them.
    server.route("/connect", std::bind_front(&WebService::serveCommand, this));
    server.route(std::string(METHODS_PATH), std::bind_front(&WebService::serveMethod, this));
    server.route(std::string(Avatars::PATH), std::bind_front(&WebService::serveAvatar, this));
    // A fixed answer bypasses serve(), so visits to the store are not recorded and can't have a
    // mishap.
    server.route("/store", WebServer::Answer{.body = "On a phone, this is the game's page in the store.\n",
                                             .headers = {{"Content-Type", "text/plain"}}});
    server.route("/expansion.zip", std::bind_front(&WebService::serveExpansion, this));
}

std::vector<Value> WebService::callsOf(std::string_view name) const {
    std::vector<Value> found;
    for (const Call& call : calls)
        if (call.name == name)
            found.push_back(call.parameters);
    return found;
}

void WebService::serveCommand(const WebServer::Request& request, const WebServer::Reply& reply) {
    Call call = callOf("", request);
    // All commands share one address, so the name is known only after the parameters are read.
    call.name = call.parameters["cmd"].text();
    const Work work = [&] { return resultOf([&] { return methods.command(call.name, call.parameters); }); };
    serve(call, work, reply);
}

void WebService::serveMethod(const WebServer::Request& request, const WebServer::Reply& reply) {
    const Call call = callOf(request.path.substr(METHODS_PATH.size()), request);
    const Work work = [&] {
        // The key is taken from the query even for a POST, because clientApi() has put it into the
        // method's address.
        return resultOf([&] { return methods.method(call.name, variableOf(request.query, "key"), call.parameters); });
    };
    serve(call, work, reply);
}

void WebService::serveAvatar(const WebServer::Request& request, const WebServer::Reply& reply) {
    const auto number =
        static_cast<std::uint32_t>(StringUtils::safeParseInt(request.path.substr(Avatars::PATH.size()), 0));
    // The drawing is part of the work, so a mishap without afterWork leaves the folder untouched.
    // draw() reduces the number, so at most COUNT files come into being.
    const Work work = [&] { return fileAnswer(Avatars::draw(number, m_folder / "avatars"), "image/png"); };
    serve(callOf("avatar", request), work, reply);
}

void WebService::serveExpansion(const WebServer::Request& request, const WebServer::Reply& reply) {
    const Work work = [&] {
        const std::filesystem::path file = m_folder / "expansion.zip";
        // Without a client folder, the archive that lies in the folder is served as it is, or a
        // 404 if there is none.
        if (!m_clientFolder.empty())
            zipFolder(m_clientFolder, file);
        return fileAnswer(file, "application/zip");
    };
    serve(callOf("expansion", request), work, reply);
}

// The work refers to local variables of the handlers, so it must run before this function returns
// and must not be stored.
void WebService::serve(const Call& call, const Work& work, const WebServer::Reply& reply) {
    // The oldest call makes room before the new one is added. After 10,001 calls the list holds
    // 10,000, while callCount says 10,001.
    if (calls.size() >= MOST_CALLS_KEPT)
        calls.erase(calls.begin());
    calls.push_back(call);
    ++callCount;

    const auto found = mishaps.find(call.name);
    // A mishap that is used up stays in the map but no longer applies. With times = 2, the first
    // two calls of that name fail and the third is answered normally.
    if (found == mishaps.end() || found->second.times <= 0)
        return reply(work());
    Mishap& mishap = found->second;
    --mishap.times;
    // The work's own answer is dropped. A purchase is thus credited although the client sees a
    // failure, and sending the same receipt again yields alreadyProcessed.
    if (mishap.afterWork)
        work();
    if (!mishap.staysSilent)
        reply({.body = mishap.result.empty() ? mishap.body : writeJson(ValueMap{{"result", mishap.result}}),
               .status = mishap.status,
               .isCut = mishap.cutsLine});
}

} // namespace quintfell
