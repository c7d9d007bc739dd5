#include <gmock/gmock.h>

#include "battle/engine/char_mngr.h"
#include "engine/assets.h"
#include "tests/data/samples.h"

using testing::ElementsAre;

TEST(PreloadLists, LastEntryOfANameCountsAndDamagedEntriesAreSkipped) {
    Assets::setFolders(BUILD "/content", BUILD "/saves/preload_lists");
    // The version and the number of rows. Each row has a name, how many effects and sounds belong to it, and their ids.
    Assets::write("ETC/chrefcsnd.bytes", Bytes()
                                             .numbers({1, 3})
                                             .text("leaf")
                                             .numbers({1, 1, 9, 9})
                                             .text("Leaf")
                                             .numbers({2, 1, 5, 6, 7})
                                             .text("ord")
                                             .numbers({2000000000, 0}));
    const LoggedProblems problems;
    CLoadAssetbundle_XLS::LoadEfcSndInfo();
    auto& figures = CCharMngr::GetInst();
    EXPECT_THAT(figures.MemPreLoadEfc["leaf"], ElementsAre(5, 6));
    EXPECT_THAT(figures.MemPreLoadSnd["leaf"], ElementsAre(7));
    EXPECT_FALSE(figures.MemPreLoadSnd.contains("ord"));
    EXPECT_THAT(problems, ElementsAre(testing::HasSubstr("row 3")));
    figures.DestroyInst();
}
