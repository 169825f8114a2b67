#include "resources/file_loader.h"

#include "core/serialization/read_file.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "platform/loop/worker.h"
#include "platform/net/http_client.h"

#include <system_error>

namespace quintfell {

std::string_view LoadedFile::text() const {
    return textOf(data.bytes());
}

static LoadedFile read(const std::string& path) {
    try {
        return {readFile(path), {}};
    } catch (const std::system_error& fault) {
        return {{}, concat(path, ": ", fault.code().message())};
    }
}

static Subscription download(const std::string& address, FileDone done, FileProgress progress) {
    HttpRequest request;
    request.url = address;
    request.timeout = std::chrono::minutes(10);
    return HttpClient::instance().send(
        std::move(request),
        [address, done = std::move(done)](HttpResponse response) {
            const std::string fault = response.status == 0 ? response.error : concat("status ", response.status);
            done(response.ok() ? LoadedFile{std::move(response.body), {}}
                               : LoadedFile{{}, concat(address, ": ", fault)});
        },
        std::move(progress));
}

Subscription loadFile(const std::string& location, FileDone done, FileProgress progress) {
    if (isWebAddress(location))
        return download(location, std::move(done), std::move(progress));
    return Worker::instance().run([location] { return read(location); }, std::move(done));
}

} // namespace quintfell
