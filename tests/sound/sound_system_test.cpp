/*
 * Tests the sound system by its loudness: sounds, tags, mutes and music are rendered into memory,
 * and the tests compare the level of what comes out. For each frame the fixture moves the fake
 * clock, ticks the system and then renders a thirtieth of a second, in this order. Time stands
 * still in between, so the tests count in frames: a sample of 1000 ms lasts 30 of them. Downloads
 * do not keep to this count, and the tests wait for them with runUntil(), whose condition passes a
 * frame at each call.
 */
#include "core/serialization/amf3.h"
#include "platform/loop/worker.h"
#include "platform/store/local_storage.h"
#include "resources/client_file_loader.h"
#include "resources/res_pack.h"
#include "sandbox/web_server/web_server.h"
#include "sound/sound_system.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/run_until.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/test_resources.h"
#include "tests/support/wav.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>
#include <gmock/gmock.h>

#include <cmath>
#include <optional>

namespace quintfell {

class SoundSystemTest : public testing::Test {
protected:
    SoundSystemTest() {
        m_system.emplace(*m_output, m_playerInfo, 1);
        sample("purr", 1000);
        alias("sound_purr", {{"samples", Value::List{"purr"}}});
        pass(30); // waits until the volumes of the tags have risen from silence
    }

    ~SoundSystemTest() override { m_system.reset(); }

    static void sample(std::string_view name, int milliseconds, ValueMap desc = {}) {
        TestResources::asset(
            name, "sound",
            wavFile(milliseconds * 441 / 10, 1, [](int frame, int) { return 0.5 * std::sin(frame * 0.05); }),
            std::move(desc));
    }

    static void alias(std::string_view name, ValueMap desc) { TestResources::description(name, std::move(desc)); }

    // Lets frames pass and returns their loudness on the left and on the right.
    std::pair<double, double> pass(int frames) {
        double left = 0;
        double right = 0;
        std::size_t count = 0;
        for (int i = 0; i < frames; ++i) {
            m_clock.nextFrame();
            m_system->tick();
            const auto heard = m_output->render(SoundOutput::RENDERED_RATE / 30);
            for (std::size_t j = 0; j < heard.size(); j += 2, ++count) {
                left += heard[j] * heard[j];
                right += heard[j + 1] * heard[j + 1];
            }
        }
        // This is the root mean square, so a sound heard in one of four frames still gives half
        // its level. The sine of the samples, 0.5 high, gives 0.5 / sqrt(2) = 0.3536. At least one
        // frame must pass, or this divides zero by zero.
        return {std::sqrt(left / count), std::sqrt(right / count)};
    }

    // Returns the loudness as a multiple of that of a single sound at full volume.
    double loudness(int frames) { return pass(frames).first / 0.3536; }

    FakeClock m_clock;
    TemporaryFolder m_folder;
    LocalStorage m_playerInfo{"player_info", m_folder.path()};
    std::unique_ptr<SoundOutput> m_output = SoundOutput::intoMemory();
    std::optional<SoundSystem> m_system;
};

TEST_F(SoundSystemTest, PansByThePlaceOnTheScreen) {
    m_system->onResize(1000);
    SoundSystem::play("sound_purr", {}, Point{3000, 0});
    const auto [left, right] = pass(10);
    EXPECT_NEAR(left / right, 0.1, 0.02);
    EXPECT_FALSE(SoundSystem::play(SoundSystem::SOUND_NONE));
    EXPECT_FALSE(SoundSystem::play(""));
}

TEST_F(SoundSystemTest, PlaysShortAndLongSamplesWithoutAGapToTheirEnd) {
    for (const int frames : {9, 60}) {
        const std::string name = "frames" + std::to_string(frames);
        sample(name, frames * 1000 / 30);
        alias("sound_" + name, {{"samples", Value::List{name}}});
        const Ref<GameSound> sound = SoundSystem::play("sound_" + name);
        // Each frame is measured alone, since one silent frame among 60 would still give an
        // average of 0.99. The tolerance is needed because a frame holds 1470 * 0.05 / 6.28 = 11.7
        // waves, which is not a whole number.
        for (int frame = 0; frame < frames; ++frame)
            EXPECT_NEAR(loudness(1), 1, 0.1) << name << ", frame " << frame;
        pass(3);
        // The reference does not keep the sound alive: it is empty once the sound has ended.
        EXPECT_FALSE(sound) << name;
    }
}

TEST_F(SoundSystemTest, LetsASampleNeitherPileUpNorRunIntoItself) {
    SoundSystem::play("sound_purr");
    SoundSystem::play("sound_purr");
    EXPECT_NEAR(loudness(3), 1, 0.05);
    for (int i = 0; i < 5; ++i) {
        pass(4);
        SoundSystem::play("sound_purr");
    }
    // The first play is now 3 + 5 * 4 + 2 = 25 frames old, so all six, of 30 frames each, could
    // overlap. Together they must stay near three times the level of one, 3 * 0.3536 = 1.06.
    const auto playing = pass(2).first;
    pass(60);
    EXPECT_LT(playing, 3 * 0.36);
    EXPECT_NEAR(pass(5).first, 0, 0.001);
}

TEST_F(SoundSystemTest, StartsLateAndNotWhenItWasStoppedBefore) {
    alias("sound_late", {{"samples", Value::List{"purr"}}, {"delayStart", 5}});
    SoundSystem::play("sound_late");
    // The delay counts in frames: with 5, four are silent and the sound is heard within the next
    // three.
    EXPECT_NEAR(loudness(4), 0, 0.001);
    EXPECT_GT(loudness(3), 0.3);
    pass(60);

    SoundSystem::safeStop(SoundSystem::play("sound_late"));
    EXPECT_NEAR(loudness(10), 0, 0.001);
}

TEST_F(SoundSystemTest, FadesTheSoundsOfATag) {
    SoundSystem::playHome("sound_purr");
    m_system->fadeOutByTag(SoundSystem::TAG_HOME);
    // A fall from 1 to 0.5 within these 12 frames averages 0.75, so the whole fade takes about 24.
    EXPECT_NEAR(loudness(12), 0.75, 0.1);
    pass(12);
    EXPECT_NEAR(loudness(2), 0, 0.001);

    m_system->changeDefaultTag("alarm");
    SoundSystem::play("sound_purr");
    EXPECT_NEAR(loudness(3), 1, 0.05) << "a tag that nobody has faded yet";
    pass(30);
    m_system->fadeOutByTag("alarm");
    // The earlier sound has ended by now. A new one in the faded tag is silent from its first
    // frame and does not fade out first.
    SoundSystem::play("sound_purr");
    EXPECT_NEAR(loudness(3), 0, 0.001);
    m_system->fadeInByTag("alarm");
    pass(23);
    // The silent sound has kept running: 3 + 23 + 3 = 29 frames, just within the 30 of its sample.
    // A longer wait would measure its end.
    EXPECT_NEAR(loudness(3), 1, 0.05);
}

TEST_F(SoundSystemTest, ASoundOfOnesOwnPlaysInACircleUntilItIsStopped) {
    sample("chirp", 200);
    TestResources::asset("pause", "sound", wavFile(8820, 1, [](int, int) { return 0; }));
    alias("sound_cricket", {{"samples", Value::List{"chirp", "pause"}}, {"cycle", true}});
    GameSound cricket(*m_system, "sound_cricket", "other");
    cricket.play();
    // Both samples last 6 frames, and either may be chosen. The chirp gives 1 and the pause 0, so
    // 0.5 tells them apart, and the rounds below must all repeat the first choice.
    const bool isHeard = loudness(6) > 0.5;
    for (int round = 0; round < 12; ++round)
        EXPECT_EQ(loudness(7) > 0.5, isHeard) << "round " << round << " has another sample";
    cricket.softStop();
    pass(4);
    EXPECT_NEAR(loudness(10), 0, 0.001);

    GameSound purr(*m_system, "sound_purr", "other");
    purr.play();
    pass(4);
    purr.play();
    // This ends only the second play. The soft stop after it must not reach back to the first,
    // which is 11 frames old at the end of the measurement and still at full level.
    purr.stop();
    purr.softStop();
    pass(4);
    EXPECT_NEAR(loudness(3), 1, 0.05) << "what was played before goes on";
}

TEST_F(SoundSystemTest, KeepsThePlayersMuteAndSilencesTheInactiveApplication) {
    int changes = 0;
    const Subscription observer = m_system->changeSignal().addObserver([&] { ++changes; });
    SoundSystem::play("sound_purr");
    m_system->activate(false);
    pass(3);
    EXPECT_NEAR(loudness(3), 0, 0.001);
    m_system->activate(true);
    pass(3);
    EXPECT_NEAR(loudness(3), 1, 0.05);
    EXPECT_EQ(changes, 4);

    m_system->setSoundMute(true);
    m_system->setSoundMute(true);
    // The two equal calls add one change together, as the second alters nothing.
    EXPECT_EQ(changes, 5);
    m_system.reset();
    // The new system shares only the output and the store with the old one, so the mute has to
    // come from the store. The two flags always differ here, which would reveal a mix-up.
    m_system.emplace(*m_output, m_playerInfo, 1);
    EXPECT_TRUE(m_system->soundMute());
    EXPECT_FALSE(m_system->musicMute());

    m_system->setSoundMute(false);
    m_system->setMusicMute(true);
    m_system.reset();
    m_system.emplace(*m_output, m_playerInfo, 1);
    EXPECT_FALSE(m_system->soundMute());
    EXPECT_TRUE(m_system->musicMute());
}

// Plays music, and over it a sound that turns the music down.
TEST_F(SoundSystemTest, HoldsTheMusicDownWhileAnImportantSoundPlaysOrIsStopped) {
    sample("song", 20000);
    sample("call", 1000);
    TestResources::description("list", ValueMap{{"tracks", Value::List{"song"}}});
    // With volume 0 the call itself is not heard, so the loudness below is that of the music
    // alone.
    alias("sound_call", {{"samples", Value::List{"call"}}, {"volume", 0}, {"fadeMusic", true}});
    m_system->musicManager().setPlayList("list");
    pass(30);
    EXPECT_NEAR(loudness(3), 1, 0.02);

    SoundSystem::play("sound_call");
    pass(4);
    // The music sinks from 1 to 0.05 in 20 equal steps, and this is the fifth: 1 - 0.95 * 5 / 20 =
    // 0.76.
    EXPECT_NEAR(loudness(1), 1 - 0.95 * 5 / 20, 0.03);
    pass(20);
    EXPECT_NEAR(loudness(1), 0.05, 0.01);
    pass(30);
    EXPECT_NEAR(loudness(3), 1, 0.02);

    // A fade that is reversed goes on from the current volume.
    const auto call = SoundSystem::play("sound_call");
    pass(5);
    SoundSystem::safeStop(call);
    // Five steps down and one up leave four: 0.81. A fade that started anew from the bottom would
    // give about 0.1.
    EXPECT_NEAR(loudness(1), 1 - 0.95 * 4 / 20, 0.03);
    pass(5);
    EXPECT_NEAR(loudness(3), 1, 0.02);
}

TEST_F(SoundSystemTest, ChangesThePlaylistAfterAFadeOrAtOnceWhileTheMusicIsDown) {
    sample("loud", 20000);
    sample("louder", 20000);
    TestResources::description("first", ValueMap{{"tracks", Value::List{"loud"}}});
    TestResources::description("second", ValueMap{{"tracks", Value::List{"louder"}}});
    TrackMusicManager& music = m_system->musicManager();
    music.setPlayList("first");
    pass(3);
    music.setPlayList("second");
    pass(19);
    EXPECT_LT(loudness(2), 0.15);
    pass(25);
    EXPECT_NEAR(loudness(3), 1, 0.02);

    m_system->fadeOutMusic();
    pass(25);
    // The music is already down, so the new list takes over without another fade and stays at 0.05
    // until the music is faded in.
    music.setPlayList("first");
    pass(3);
    EXPECT_NEAR(loudness(3), 0.05, 0.01); // only one of the two tracks plays
    m_system->fadeInMusic();
    pass(25);
    EXPECT_NEAR(loudness(3), 1, 0.02);

    music.pause();
    pass(25);
    EXPECT_NEAR(loudness(3), 0, 0.001);
    music.resume();
    pass(25);
    EXPECT_NEAR(loudness(3), 1, 0.02);
}

TEST_F(SoundSystemTest, ASongThatCanNotStartGivesWayToAnother) {
    sample("song", 1000);
    // Three bytes are no WAV file, so this track fails when it is its turn.
    TestResources::asset("broken", "sound", Value::Bytes{1, 2, 3});
    TestResources::description("list", ValueMap{{"tracks", Value::List{"song", "broken"}}});
    m_system->musicManager().setPlayList("list");
    pass(70); // the song has ended once at least, and each song is followed by another
    EXPECT_NEAR(loudness(5), 1, 0.1);
}

TEST_F(SoundSystemTest, PlaysMusicFromAWebServerAndPassesOverWhatIsNotThere) {
    const auto file = wavFile(20 * 44100, 1, [](int frame, int) { return 0.5 * std::sin(frame * 0.05); });
    WebServer server;
    server.route("/client/song.wav", WebServer::Answer{.body = {file.begin(), file.end()}});
    ResPackManager::initFromUrl(server.url("/client/"), {});
    TestResources::description("from_web", ValueMap{{"tracks", Value::List{"*gone.wav", "*song.wav"}}});
    // Has to exist before the playlist is set, to catch the error of the track that has no route.
    Log log;
    m_system->musicManager().setPlayList("from_web");
    runUntil([&] { return loudness(1) > 0.9; });
    EXPECT_THAT(log.take(), testing::Contains(testing::StartsWith("E [TrackStream][OnErrorOccur][")));

    m_system->musicManager().switchMute();
    EXPECT_TRUE(m_system->musicManager().mute());
    pass(4);
    EXPECT_NEAR(loudness(3), 0, 0.001);
}

TEST_F(SoundSystemTest, MusicFromAWebServerBeginsBeforeItIsWhole) {
    using asio::ip::tcp;
    const auto file = wavFile(20 * 44100, 1, [](int frame, int) { return 0.5 * std::sin(frame * 0.05); });
    std::string answer = concat("HTTP/1.1 200 OK\r\nContent-Length: ", file.size(), "\r\n\r\n");
    // The header promises the whole file but only half of it follows, so the track plays for about
    // 10 seconds and then runs dry with the connection still open.
    answer.append(file.begin(), file.begin() + std::ssize(file) / 2);
    tcp::acceptor acceptor(DeviceLoop::instance().context(), tcp::endpoint(asio::ip::address_v4::loopback(), 0));
    tcp::socket peer(DeviceLoop::instance().context());
    // The buffer only refers to the answer, which therefore has to live until the write is done.
    acceptor.async_accept(
        peer, [&](const auto&) { asio::async_write(peer, asio::buffer(answer), [](const auto&, std::size_t) {}); });

    TrackStream track(*m_output, concat("http://127.0.0.1:", acceptor.local_endpoint().port(), "/song.wav"));
    int ends = 0;
    track.setCompleteCallBack([&] { ++ends; });
    track.setErrorCallBack([&] { ++ends; });
    track.play();
    runUntil([&] { return loudness(1) > 0.9; });
    runUntil([&] { return loudness(1) < 0.1; });
    EXPECT_EQ(ends, 0) << "it waits for the rest";
    // Closing the connection early must end the track through exactly one of the two callbacks.
    peer.close();
    runUntil([&] { return ends == 1; });
}

// The sample of "late" is loaded while the sound system starts its sounds. A callback of the same pack then plays
// further sounds.
TEST_F(SoundSystemTest, ASoundThatStartsLateMayBringOthersWithIt) {
    class Files final : public IFileStorage {
        std::optional<Value::Bytes> getFileOrNull(const std::string&) const override {
            const Value pack = ValueMap{{"name", "late"}, {"format", "as"}}; // this pack is loaded within the call
            const Value index = ValueMap{{"packs", Value::List{pack}},
                                         {"desc", ValueMap()},
                                         {"res", ValueMap{{"late", ValueMap{{"en", Value::List{0}}}}}}};
            return deflate(writeAmf3(index));
        }
    };
    const auto files = std::make_shared<Files>();
    ClientFileLoader::registerStorage(files);
    ResPackManager::initFromUrl("/nowhere/", {"en"});
    // The index has to be read before findPack() is called below, because its result is used
    // without a check.
    Worker::instance().catchUp();
    alias("sound_late", {{"samples", Value::List{"late"}}, {"delayStart", 1}});
    alias("sound_soon", {{"samples", Value::List{"purr"}}, {"delayStart", 3}});
    const Subscription waiting = ResPackManager::findPack("late")->onFinished([](bool) {
        // These plays arrive while the system is starting its waiting sounds, so that step must
        // bear new ones being added meanwhile.
        for (int i = 0; i < 20; ++i)
            SoundSystem::play("sound_soon");
    });
    SoundSystem::play("sound_late");
    SoundSystem::play("sound_soon");
    pass(2);
    // Twenty-one plays of one sample must not add up. The tolerance is wide because they need not
    // all start in the same frame.
    EXPECT_NEAR(loudness(3), 1, 0.4);
    // The registration is not tied to the fixture and would reach into later tests.
    ClientFileLoader::unRegisterStorage(files);
}

TEST_F(SoundSystemTest, ForgetsEverythingWhenAGameEnds) {
    SoundSystem::play("sound_purr");
    pass(2);
    m_system->disposeSounds();
    pass(4);
    // Only 9 of the sample's 30 frames have passed, so the silence is not its natural end.
    EXPECT_NEAR(loudness(3), 0, 0.001);
}

} // namespace quintfell
