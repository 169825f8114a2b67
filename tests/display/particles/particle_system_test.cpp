/*
 * Parses particle descriptions from XML and checks emitters by what they draw and by what tick()
 * returns. One tick is a thirtieth of a second, so tick counts translate directly into ages,
 * distances and angles. A system is started, ticked and then drawn with shownArea(), whose
 * rectangle includes the particle size of 2. The last test loads a system by resource id and
 * watches how long it holds its texture.
 */
#include "display/content_readers.h"
#include "display/particles/particle_system.h"
#include "graphics/tree_painter.h"
#include "tests/support/animation_records.h"
#include "tests/support/bend_and_cut.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/test_resources.h"

namespace quintfell {

namespace {

// Emits thirty particles a second. Each flies to the right and lives for one second.
constexpr const char* STRAIGHT = R"(<particleEmitterConfig>
    <maxParticles value="30"/><particleLifeSpan value="1"/>
    <speed value="30"/><startParticleSize value="2"/><finishParticleSize value="2"/>
    <startColor red="1" green="1" blue="1" alpha="1"/><finishColor red="1" green="0" blue="1" alpha="1"/>
</particleEmitterConfig>)";

// Both radii are 10, so a particle keeps that distance from (30, 30). At 90 degrees a second, one
// tick turns it by 3 degrees.
constexpr const char* CIRCLE = R"(<particleEmitterConfig>
    <sourcePosition x="30" y="30"/>
    <emitterType value="1"/><maxParticles value="30"/><particleLifeSpan value="1"/>
    <maxRadius value="10"/><minRadius value="10"/><rotatePerSecond value="90"/>
    <startParticleSize value="2"/><finishParticleSize value="2"/>
    <startColor red="1" green="1" blue="1" alpha="1"/><finishColor red="1" green="1" blue="1" alpha="1"/>
</particleEmitterConfig>)";

std::shared_ptr<const ParticlesConfigDesc> read(std::string_view xml) {
    const auto data = particlesRecord(xml);
    ByteReader in(data);
    return std::make_shared<const ParticlesConfigDesc>(in);
}

// The stage lives only for this call, so the system is attached to a new one each time its area is
// measured.
Rectangle shownArea(ParticleSystem& system) {
    DisplayNode stage;
    system.attachTo(stage);
    return shownArea(drawToBitmap(stage, 60, 60));
}

} // namespace

TEST(ParticlesConfigDesc, ReadsWhatItKnowsAndRefusesWhatIsNoXml) {
    const auto config = read(R"(<a><particleLifeSpan value="0"/><particleLifespanVariance value="0.5"/><wind value="x"/>
        <blendFuncSource value="770"/><blendFuncDestination value="1"/><maxParticles value="1e9"/></a>)");
    // The unit is milliseconds. A life span of zero must still give a positive time.
    EXPECT_EQ(config->maxParticleLifespan(), 1010);
    EXPECT_EQ(config->blendMode, BlendMode::ADD);
    EXPECT_LT(config->maxParticles, 100'000);
    EXPECT_THROW(read("<a>"), DataError);
    bendAndCut(particlesRecord(STRAIGHT), [](ByteReader& in) { ParticlesConfigDesc{in}; });
}

TEST(ParticleSystem, LeavesATrailAndDiesOut) {
    ParticleSystem system(read(STRAIGHT), "");
    EXPECT_TRUE(system.tick()) << "it wasn't started";
    system.source().move(10, 10);
    system.start();
    // The first particle moves one unit a tick and is at x = 20 after the eleventh, while the
    // newest is at 10. With their size the area reaches from 9 to 21, so it is 12 wide.
    for (int i = 0; i < 11; ++i)
        EXPECT_FALSE(system.tick());
    EXPECT_EQ(shownArea(system), (Rectangle{9, 9, 12, 2})) << "the first particle is 10 units ahead of the last";

    system.source().move(10, 30);
    system.setEmitAngle(M_PI / 2);
    // Two more ticks bring the first particle to 22 and the right edge to 23, hence a width of 14.
    // Sources at y = 10 and y = 30 give edges at 9 and 31, hence a height of about 22.
    system.tick();
    system.tick();
    EXPECT_EQ(shownArea(system).width, 14) << "what flies already goes on";
    EXPECT_NEAR(shownArea(system).height, 22, 1) << "new ones begin anywhere on the way of the source";

    system.stop();
    // Counting begins at one because the tick that ends the loop isn't counted in its body. The
    // limit of 99 keeps a system that never ends from hanging the test.
    int ticks = 1;
    while (!system.tick() && ticks < 99)
        ++ticks;
    EXPECT_NEAR(ticks, 30, 1) << "the youngest lives for a second";

    // Emission for 0.1 seconds is over after three ticks, but its particles are far from the end
    // of their second when the system is detached.
    system.start(0.1);
    for (int i = 0; i < 4; ++i)
        system.tick();
    system.detachFromParent();
    EXPECT_TRUE(system.tick());
}

TEST(ParticleSystem, ParticlesMayCircleTheirSource) {
    ParticleSystem system(read(CIRCLE), "");
    system.start(0.05);
    for (int i = 0; i < 3; ++i)
        system.tick();
    const Rectangle beginning = shownArea(system);
    EXPECT_NEAR(beginning.x, 39, 1);
    // Together with the first three ticks this makes 29, or about 87 degrees, just within the life
    // of thirty ticks.
    for (int i = 0; i < 26; ++i)
        system.tick();
    const Rectangle end = shownArea(system);
    EXPECT_NEAR(end.y, 39, 1) << "clockwise, so below the source after a quarter turn";
    EXPECT_NEAR(end.x, 30, 2);
}

TEST(ParticleSystem, HoldsThePageOfItsPicture) {
    registerDisplayReaders();
    Log log;
    TestResources::binary("config", particlesRecord(STRAIGHT));
    TestResources::picture("spark", Bitmap::transparent(4, 4));
    TestResources::description("effect", ValueMap{{"config", "config"}, {"texture", "spark"}});
    const Texture& page = *ResPackManager::getHandler("spark").frame()->texture;
    {
        // The system must go out of scope before the second count, since the link to the page is
        // expected to last exactly as long as the system.
        const auto system = ParticleSystem::byResId("effect");
        EXPECT_EQ(system->maxParticleLifepan(), 1000);
        EXPECT_EQ(page.links(), 1);
    }
    EXPECT_EQ(page.links(), 0);

    log.take();
    // This id names the raw config instead of a description. The result is still an object that
    // can be started and ticked, not null.
    const auto nothing = ParticleSystem::byResId("config");
    nothing->start();
    nothing->tick();
    EXPECT_THAT(log.take(), testing::ElementsAre("W [ParticleSystem][byResId] wrong desc: config",
                                                 "W [ParticleSystem][onFramesLoaded] Wrong frames loaded"));
}

} // namespace quintfell
