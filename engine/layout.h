#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "object.h"

// A layout is a text file that describes a tree of objects: a line a child, indentation is the tree, top to bottom is
// back to front. A line is the child's name, its kind, then facts, told apart by their form:
//
//   Body                panel   720x460  0,20  board    size, centre from the parent's centre (y up), picture name
//     Title             label   600x40   "Title"        sample text; \n breaks the line
//     Hint              label   600x40   #1386 small    text and letter size of a string id
//     Grid              grid    across 4  cell 220x270  cells in lines of four; no number: one line
//       0_Help..2_Help  button  205x255  card           three like children: 0_Help, 1_Help, 2_Help
//     List              list    600x340  down  cell 590x90
//       Content         grid                            what scrolls: the first child
//       Bar             row     590x84   bar            the pattern of its rows, not shown itself
//     "Good bye"        button  220x64   button_blue    a name with a blank
//
// Kinds: panel label picture puppet button grid list row input motion anchor camera; none: a plain object. Texts and
// picture names go on every kind; where a line has both, the later one lies on top.
// Words:  hidden   small   left right (text; "left" also starts a grid there)   clip   secret
//         touch (takes touches without a handler, as a cover does)   quiet (no click sound)   outlined (type over a
//         scene)   tagged (type on a tag as wide as itself)
//         mirrored (half a turn about y, after any other turn; type stays readable)
// Words with a value:  letters 28   alpha 0.5   scale 2   turn 90 (degrees)   fill 0.5   icon 423   limit 12 (letters)
//         order 3 (of a panel or camera)   layer UI (with all below it)   view 1 (half the height that a camera shows)
//         sees UI,Effect (the camera's layers)   clips soldier (the figure moves by content/clips/soldier.txt)
//         with Blow=2,Shot=1 (numbers that its clips ask for)   A value may be a fraction: scale 1/72.
// Colour: #FFE29A, six digits, tints the text or picture before it. A string id has five digits at most.
// Motion: move 0,-300..0,0 0.3s   fade 0..1 0.2s   scale 0.5..1 0.1s   turn 0..360 2s
//         with: after 0.5s   loop   sway (there and back)   still (waits until code starts it)
// +CTweenPopup adds a component of that class; +UIImagesIcon=tab,tab_chosen also tells it something.
// =label1 numbers a widget, to be found as at("=label1"); like children count on.
// A child named "." is the object itself: it takes the facts.   # at the start of a line: a comment.
// When the content is packed, "#gold" becomes the colour of that name in content/inks.txt, and "include cameras" takes
// in content/include/cameras.txt; words after the name stand for $1 to $9 in it. One file may hold many templates of
// the bundle folders: "template a,b" or "template 3011..3014" begins those of these names, and what follows the names
// is an include. $0 is the template's own name.
struct Layout {
    struct Fault {
        int line;
        std::string reason;
    };
    std::shared_ptr<Object> object;
    std::vector<Fault> faults;   // lines and facts that were left out
    std::vector<Fault> unknown;  // components that this program does not know

    // What it takes from elsewhere, for the packer to look up.
    std::vector<std::pair<int, std::string>> pictures;  // line and name
    std::vector<std::pair<int, int>> texts;             // line and number

    static Layout read(const std::string& name, std::string_view text);
    static std::vector<std::string> words();  // all that mean something by themselves
};
