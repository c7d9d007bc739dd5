#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "object.h"

// A layout is a text file that describes a tree of objects. Each line is an object, indentation makes it a child, and
// later lines are drawn on top. A line is the object's name, its kind, then facts, which are recognised by their form:
//
//   Body                panel   720x460  0,20  board    size, centre from the parent's centre (y up), picture name
//     Title             label   600x40   "Title"        sample text; \n breaks the line
//     Hint              label   600x40   #1386 small    text and font size of a string id
//     Grid              grid    across 4  cell 220x270  cells in lines of four; no number: one line
//       0_Help..2_Help  button  205x255  card           three children of the same structure: 0_Help, 1_Help, 2_Help
//     List              list    600x340  down  cell 590x90
//       Content         grid                            the first child is what scrolls
//       Bar             row     590x84   bar            the template of the list's rows, not shown itself
//     "Good bye"        button  220x64   button_blue    a name with a space
//
// Kinds: panel label picture puppet button grid list row input motion anchor camera; none: a plain object. Every kind
// can have a text and a picture; the text is drawn on top.
// Words:  hidden   small   left right (alignment of text; "left" also aligns a grid)   clip
//         secret (an input that hides what is typed)
//         touch (takes touches without a handler, as a cover does)   quiet (no click sound)   outlined (for text over a
//         scene)   tagged (text on a tag of its own width)
//         mirrored (half a turn about y; must come after "turn"; text stays readable)
// Words with a value:  letters 28 (font size)   alpha 0.5   scale 2   turn 90 (degrees)   fill 0.5   icon 423
//         limit 12 (letters)   order 3 (of a panel or camera)   layer UI (with all children)
//         view 1 (half the height that a camera shows)   sees UI,Effect (the camera's layers)
//         clips soldier (the figure moves by content/clips/soldier.txt)   with Blow=2,Shot=1 (numbers for its clips)
//         A value may be a fraction: scale 1/72.
// Colour: #FFE29A, six digits, tints the text or picture before it. A string id has five digits at most.
// Motion: move 0,-300..0,0 0.3s   fade 0..1 0.2s   scale 0.5..1 0.1s   turn 0..360 2s
//         with: after 0.5s   loop   sway (back and forth)   still (waits until code starts it)
// +CTweenPopup adds a component of that class; +UIImagesIcon=tab,tab_chosen also passes arguments to it.
// =label1 gives an object a second name, for at("=label1"); in a range of children the number increases.
// A child named "." is the object itself, to which the facts apply.   # at the start of a line: a comment.
//
// The packer replaces "#gold" by the colour of that name in content/inks.txt, and "include cameras" by the lines of
// content/include/cameras.txt, where $1 to $9 stand for the words after the name. A file can hold many templates for
// the bundle folders: "template a,b" or "template 3011..3014" begins the templates of these names. Further words on
// this line are an include: "template kon figure $0 1" means "include figure kon 1", since $0 is the template's own
// name.
struct Layout {
    struct Fault {
        int line;
        std::string reason;
    };
    std::shared_ptr<Object> object;
    std::vector<Fault> faults;   // invalid lines and facts, which are skipped
    std::vector<Fault> unknown;  // components that this program doesn't have; the packer lacks those of the game

    // References that the packer checks
    std::vector<std::pair<int, std::string>> pictures;  // line and name
    std::vector<std::pair<int, int>> texts;             // line and string id

    static Layout read(const std::string& name, std::string_view text);
    static std::vector<std::string> words();  // all keywords
};
