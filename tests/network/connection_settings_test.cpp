#include "core/serialization/byte_reader.h"
#include "network/connection_settings.h"
#include "network/session_codec.h"
#include "platform/store/local_storage.h"
#include "sandbox/game_server/server_keys.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(ConnectionSettings, TheServerKeepsItsKeyAndTellsClientsThePublicHalf) {
    const TemporaryFolder folder;
    LocalStorage forClients("game_server", folder.path());
    EXPECT_THROW(ConnectionSettings::read(forClients), DataError);

    ConnectionSettings{.server = keepServerIdentity(folder.path()), .httpPort = 14080}.write(forClients);
    const ConnectionSettings read = ConnectionSettings::read(LocalStorage("game_server", folder.path()));
    EXPECT_EQ(read.httpPort, 14080);
    EXPECT_EQ(read.defaultPort, 14000);

    SessionCodec client(read.server);
    SessionCodec server(keepServerIdentity(folder.path()), client.buildHandshakeRequest());
    SessionCodec::Bytes block = client.buildReconnectRequest(1);
    EXPECT_TRUE(server.resync(block));
}

} // namespace quintfell
