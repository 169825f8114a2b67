#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "network/connection_settings.h"
#include "network/session_codec.h"
#include "platform/store/local_storage.h"
#include "sandbox/game_server/server_keys.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace quintfell {

TEST(ConnectionSettings, TheServerKeepsItsKeyAndTellsClientsThePublicHalf) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / concat("quintfell_server_keys_", getpid());
    LocalStorage forClients("game_server", folder);
    EXPECT_THROW(ConnectionSettings::read(forClients), DataError);

    ConnectionSettings{.server = keepServerIdentity(folder), .httpPort = 14080}.write(forClients);
    const ConnectionSettings read = ConnectionSettings::read(LocalStorage("game_server", folder));
    EXPECT_EQ(read.httpPort, 14080);
    EXPECT_EQ(read.defaultPort, 14000);

    SessionCodec client(read.server);
    SessionCodec server(keepServerIdentity(folder), client.buildHandshakeRequest());
    SessionCodec::Bytes block = client.buildReconnectRequest(1);
    EXPECT_TRUE(server.resync(block));
    std::filesystem::remove_all(folder);
}

} // namespace quintfell
