#include "resources/file_loader.h"

#include "core/text/concat.h"
#include "platform/loop/worker.h"
#include "platform/net/http_client.h"

#include <filesystem>
#include <fstream>

namespace quintfell {

std::string_view LoadedFile::text() const {
    const Value::Bytes& bytes = data.bytes();
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

bool isWebAddress(std::string_view location) {
    return location.starts_with("http://") || location.starts_with("https://");
}

static LoadedFile readFile(const std::string& path) {
    std::error_code fault;
    const std::uintmax_t size = std::filesystem::file_size(path, fault);
    if (fault)
        return {{}, concat(path, ": ", fault.message())};
    Value::Bytes data(size);
    std::ifstream file(path, std::ios::binary);
    if (!file.read(reinterpret_cast<char*>(data.data()), static_cast<std::streamsize>(size)))
        return {{}, concat(path, ": can't be read")};
    return {std::move(data), {}};
}

static Subscription download(const std::string& address, FileDone done, FileProgress progress) {
    HttpRequest request;
    request.url = address;
    request.timeout = std::chrono::minutes(10);
    return HttpClient::instance().send(
        std::move(request),
        [address, done = std::move(done)](const HttpResponse& response) {
            const std::string fault = response.status == 0 ? response.error : concat("status ", response.status);
            done(response.ok() ? LoadedFile{response.body, {}} : LoadedFile{{}, concat(address, ": ", fault)});
        },
        std::move(progress));
}

Subscription loadFile(const std::string& location, FileDone done, FileProgress progress) {
    if (isWebAddress(location))
        return download(location, std::move(done), std::move(progress));
    return Worker::instance().run([location] { return readFile(location); }, std::move(done));
}

} // namespace quintfell
