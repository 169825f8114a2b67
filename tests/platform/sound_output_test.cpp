#include "core/serialization/byte_reader.h"
#include "core/timers/clock.h"
#include "platform/sound/sound_output.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/wav.h"

#include <gmock/gmock.h>

#include <cmath>
#include <fstream>

namespace quintfell {

using namespace std::chrono_literals;

class SoundOutputTest : public testing::Test {
protected:
    SoundOutputTest() {
        Clock::replace([this] { return m_now; });
    }
    ~SoundOutputTest() override { Clock::replace(nullptr); }

    static double tone(int frame) { return 0.5 * std::sin(frame * 0.05); }

    // Lets time pass in frames of 20 ms, and returns the rendered samples.
    std::vector<float> hear(std::chrono::milliseconds time) {
        std::vector<float> heard;
        for (; time > 0ms; time -= 20ms) {
            const auto piece = m_output->render(SoundOutput::RENDERED_RATE / 50);
            heard.insert(heard.end(), piece.begin(), piece.end());
            m_now += 20;
            m_output->tick();
        }
        return heard;
    }

    static double loudness(const std::vector<float>& heard, int side) {
        double sum = 0;
        for (std::size_t i = side; i < heard.size(); i += 2)
            sum += heard[i] * heard[i];
        return std::sqrt(sum / (static_cast<double>(heard.size()) / 2));
    }

    // Returns the largest jump between two neighbouring samples, which is heard as a click.
    static double largestJump(const std::vector<float>& heard) {
        double largest = 0;
        for (std::size_t i = 2; i < heard.size(); ++i)
            largest = std::max<double>(largest, std::abs(heard[i] - heard[i - 2]));
        return largest;
    }

    std::int64_t m_now = 1000;
    std::unique_ptr<SoundOutput> m_output = SoundOutput::intoMemory();
};

TEST_F(SoundOutputTest, PansMonoAndStereoAndStopsWithoutAClick) {
    const auto mono = m_output->decode(wavFile(44100, 1, [](int frame, int) { return tone(frame); }));
    auto sound = m_output->play(mono, {.volume = 0.5, .pan = -0.5}, nullptr);
    auto heard = hear(200ms);
    EXPECT_NEAR(loudness(heard, 0), 0.5 * 0.354, 0.01);
    EXPECT_NEAR(loudness(heard, 1), 0.25 * 0.354, 0.01);
    EXPECT_NEAR(sound->position().count(), 200, 30);

    sound.reset();
    heard = hear(200ms);
    EXPECT_LT(largestJump(heard), 0.05);
    EXPECT_EQ(heard.back(), 0);

    // Only the right channel of this sound isn't silent, and panning to the left removes that channel.
    const auto stereo = m_output->decode(wavFile(44100, 2, [](int frame, int side) { return side * tone(frame); }));
    sound = m_output->play(stereo, {}, nullptr);
    heard = hear(100ms);
    EXPECT_LT(loudness(heard, 0), 0.01);
    EXPECT_GT(loudness(heard, 1), 0.3);
    sound->setPan(-1);
    hear(100ms);
    EXPECT_LT(loudness(hear(100ms), 1), 0.01);
}

TEST_F(SoundOutputTest, ReportsTheEndOnceAndOnlyToThoseWhoStillListen) {
    const auto brief = m_output->decode(wavFile(4410, 1, [](int frame, int) { return tone(frame); }));
    int ends = 0;
    std::unique_ptr<PlayingSound> first;
    std::unique_ptr<PlayingSound> second;
    first = m_output->play(brief, {}, [&] {
        ++ends;
        first.reset();
        second.reset();
    });
    second = m_output->play(brief, {}, [&] { ++ends; });
    EXPECT_EQ(ends, 0);
    hear(300ms);
    EXPECT_EQ(ends, 1);
}

TEST_F(SoundOutputTest, PlaysALongFileWhileItIsRead) {
    const TemporaryFolder folder;
    const auto path = folder.path() / "long.wav";
    const auto file = wavFile(88200, 2, [](int frame, int) { return tone(frame); });
    std::ofstream(path, std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), static_cast<long>(file.size()));

    bool ended = false;
    const auto sound = m_output->playFile(path, 500ms, {.position = 500ms}, [&] { ended = true; });
    const auto heard = hear(1400ms);
    EXPECT_FALSE(ended);
    EXPECT_NEAR(loudness(heard, 0), 0.354, 0.01);
    EXPECT_LT(largestJump(heard), 0.05);
    EXPECT_NEAR(sound->position().count(), 1900, 30);
    hear(200ms);
    EXPECT_TRUE(ended);
}

TEST_F(SoundOutputTest, ALongSoundThatRanDryGoesOnWhereItWas) {
    const auto file =
        std::make_shared<const Value::Bytes>(wavFile(88200, 2, [](int frame, int) { return tone(frame); }));
    bool ended = false;
    const auto sound = m_output->playBytes(file, 500ms, {}, [&] { ended = true; });
    m_output->render(SoundOutput::RENDERED_RATE); // a second without a tick; half of it was read ahead
    m_output->tick();
    EXPECT_NEAR(loudness(hear(1400ms), 0), 0.354, 0.01);
    EXPECT_FALSE(ended);
    hear(200ms);
    EXPECT_TRUE(ended);
}

TEST_F(SoundOutputTest, SoundsLastAsLongWithoutADevice) {
    m_output = SoundOutput::silent();
    const auto wait = [this](std::chrono::milliseconds time) {
        m_now += time.count();
        m_output->tick();
    };
    const auto second = wavFile(44100, 1, [](int frame, int) { return tone(frame); });
    int ends = 0;
    const auto sound = m_output->play(m_output->decode(second), {}, [&] { ++ends; });
    const auto music =
        m_output->playBytes(std::make_shared<const Value::Bytes>(wavFile(441000, 1, [](int, int) { return 0; })), 500ms,
                            {}, [&] { ++ends; });
    for (int i = 0; i < 9; ++i)
        wait(100ms);
    EXPECT_EQ(ends, 0);
    wait(200ms);
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(music->position().count(), 1100, 30);
}

TEST_F(SoundOutputTest, RefusesWhatIsNoSound) {
    const std::vector<std::uint8_t> noise(500, 7);
    EXPECT_THROW(m_output->decode(noise), DataError);
    const auto silence = [](int, int) { return 0; };
    for (const auto& [channels, rate] : {std::pair(1, 1'000'000'000), {1, 1}, {500, 44100}})
        EXPECT_THROW(m_output->decode(wavFile(10, channels, silence, rate)), DataError) << rate;

    // After many failures, other sounds can still be played.
    for (int i = 0; i < 300; ++i)
        EXPECT_THROW(m_output->playFile("/nowhere", 500ms, {}, nullptr), DataError);
    const auto clip = m_output->decode(wavFile(44100, 1, [](int frame, int) { return tone(frame); }));
    const auto sound = m_output->play(clip, {}, nullptr);
    EXPECT_GT(loudness(hear(100ms), 0), 0.3);
}

} // namespace quintfell
