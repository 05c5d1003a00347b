/** What visitors and users of the publisher's edition ask. */

export type Question = {
  title: string;
  /** Markup. */
  description: string;
};
/**
 * A heading with its questions in array order. Chapter numbers, where there are any, are part of
 * the title's own words and aren't counted from the place in the array, so a section put between
 * two others means renumbering the later ones by hand.
 */
type Section = { sectionTitle: string; questions: Question[] };
/**
 * The outer level of the nesting: a tab holds sections and a section holds questions, so even a
 * tab with a single question, such as Administrator, needs a section around it. Each of the four
 * constants is declared with this type, so a misspelt or lacking field is reported at the entry
 * itself and not at the export.
 */
type FaqTab = { title: string; sections: Section[] };

/**
 * The numbers come from the ordered list, so the texts carry none and can be moved freely: four
 * texts are shown as 1 to 4. Texts go in unescaped, which lets the bold button names through; a
 * bare less-than sign or ampersand would have to be written as an entity. The join with nothing
 * between matters, because an array put straight into a template string gets commas between its
 * items.
 */
const steps = (...texts: string[]) =>
  `<ol>${texts.map((text) => `<li>${text}</li>`).join("")}</ol>`;
/**
 * For things whose order doesn't matter. The callers write the items as parts of one sentence,
 * with a comma after each and a full stop after the last; the helper adds no punctuation, so
 * moving or adding a last item means changing those marks too. As in steps, the texts are taken as
 * markup.
 */
const list = (...texts: string[]) => `<ul>${texts.map((text) => `<li>${text}</li>`).join("")}</ul>`;
/**
 * Each argument becomes a paragraph of its own, with no element around them all, so the result can
 * be joined with a picture by a plus sign. The parameter is called "one" here; in the two helpers
 * above, the callback's "text" hides this function, so it can't be called inside them.
 */
const text = (...paragraphs: string[]) => paragraphs.map((one) => `<p>${one}</p>`).join("");

/** What the program looks like there. */
const picture = (name: string) =>
  `<img src="/images/velmont/faqs/${name}.png" alt="" loading="lazy">`;

/**
 * Built once while the module loads, as are the other tabs. The helpers are constants and are
 * called at that moment, so they must stay above the tabs; below them, the first call would throw
 * a ReferenceError. The four sections hold 3, 4, 1 and 4 questions, and the browser test expects
 * these 12, so a question added here changes its number too.
 */
const GENERAL: FaqTab = {
  title: "General",
  sections: [
    {
      sectionTitle: "About Velmont",
      questions: [
        {
          title: "What is Velmont?",
          description: text(
            "A learning platform for schools. Velmont's textbooks are there as e-books, and beside each chapter stand the videos, games and tests that belong to it.",
          ),
        },
        {
          title: "Which grades and subjects does it cover?",
          description: text(
            "English, Mathematics and Science for the grades that Velmont's textbooks are made for. Your school chooses which of them its classes use.",
          ),
        },
        {
          title: "Does it replace the textbook or the teacher?",
          description: text(
            "No. It follows the textbook and gives teachers more time: it marks tests by itself and shows who needs help.",
          ),
        },
      ],
    },
    {
      sectionTitle: "Getting started",
      questions: [
        {
          title: "What do we need to use it?",
          description: list(
            "a computer, tablet or phone with a current web browser,",
            "an internet connection,",
            "an account from your school.",
          ),
        },
        {
          title: "What does the school provide?",
          description: text(
            "The school names an administrator, who creates the classes and the accounts of teachers and students. For lessons in the classroom a projector or a few shared devices help.",
          ),
        },
        {
          title: "How does a new school begin?",
          description: steps(
            "You write to us on the page <b>Contact Us</b> and get a demo account.",
            "We agree on classes, textbooks and dates.",
            "We set up the school, and your administrator adds classes and people.",
            "Teachers take part in a training before the first lesson.",
          ),
        },
        {
          title: "Is there training and support?",
          description: text(
            "Yes. Every school begins with a training for its teachers and its administrator. After that, our support answers by e-mail and telephone on working days.",
          ),
        },
      ],
    },
    {
      sectionTitle: "Content and proficiency",
      questions: [
        {
          title: "How does a learner reach proficiency in a skill?",
          description: text(
            "By learning, practising and proving it: the video explains, the game practises, and the test at the end shows whether the skill is there. Whoever scores low gets exercises and may try again.",
          ),
        },
      ],
    },
    {
      sectionTitle: "Functionality and reporting",
      questions: [
        {
          title: "What can students do?",
          description: list(
            "read their e-books and open the lessons of their classes,",
            "play games and take tests,",
            "hand in homework and read the marks,",
            "see how they do in each subject.",
          ),
        },
        {
          title: "What do parents see?",
          description: text(
            "With their child's account, parents see the progress in each subject, chapter, topic and skill, and which homework is due.",
          ),
        },
        {
          title: "What do principals see?",
          description: text(
            "The figures of the whole school: how many lessons are completed, how well, in which grades and subjects, and by whom. Each figure leads to the class or the person behind it.",
          ),
        },
        {
          title: "What can teachers do?",
          description: list(
            "write to their classes and share files,",
            "give homework from the library or of their own, and grade it,",
            "follow the progress of the class and of each learner.",
          ),
        },
      ],
    },
  ],
};

/**
 * Pictures are appended after the steps or the text, so they stand below the words. The name given
 * is the file name without its ending: "Faq-Std-Image-1" leads to
 * /images/velmont/faqs/Faq-Std-Image-1.png. Its number needn't be that of the chapter: image 3
 * belongs to chapter 7, and chapters 3 and 6 have none. The alternative text is empty, so screen
 * readers pass over the picture and the words must say everything that it shows.
 */
const STUDENT: FaqTab = {
  title: "Student",
  sections: [
    {
      sectionTitle: "Chapter 1: Classes",
      questions: [
        {
          title: "How do I open a class?",
          description:
            steps(
              "Sign in with the e-mail address or user name and the password from your school.",
              "Select <b>Classes</b> in the menu.",
              "Select the card of the class.",
            ) + picture("Faq-Std-Image-1"),
        },
      ],
    },
    {
      sectionTitle: "Chapter 2: Lessons",
      questions: [
        {
          title: "How do I work through a lesson?",
          description:
            steps(
              "Open the class and select <b>Lessons</b>.",
              "Select a topic, then a lesson.",
              "Work through the list beside the content from top to bottom. A tick shows what you have completed.",
              "When everything is done, select <b>Next</b>.",
            ) + picture("Faq-Std-Image-2"),
        },
      ],
    },
    {
      sectionTitle: "Chapter 3: The e-book reader",
      questions: [
        {
          title: "How do I read my textbook?",
          description: steps(
            "Open a lesson that holds an e-book.",
            "Turn the pages with the arrows, or go to a chapter from the table of contents.",
            "Use the full screen for small letters.",
          ),
        },
      ],
    },
    {
      sectionTitle: "Chapter 4: Homework",
      questions: [
        {
          title: "Where do I find my homework?",
          description: steps(
            "Select <b>Assignments</b> in the menu.",
            "Choose a day, a week or a month, and a class if you like.",
            "Select the assignment.",
          ),
        },
        {
          title: "How do I hand it in?",
          description:
            steps(
              "Open the assignment and do what its modules ask for.",
              "Attach your files or links, and write a comment if you want to.",
              "Select <b>Submit Assignment</b>. Your teacher is told at once.",
            ) + picture("Faq-Std-Image-4"),
        },
      ],
    },
    {
      sectionTitle: "Chapter 5: Performance",
      questions: [
        {
          title: "How do I see how I am doing?",
          description:
            text(
              "Select <b>Performance</b> in the menu. You see your lessons, scores and time, and where you are strong or need practice, for all classes or one.",
            ) + picture("Faq-Std-Image-5"),
        },
      ],
    },
    {
      sectionTitle: "Chapter 6: Quizzes",
      questions: [
        {
          title: "May I take a quiz again?",
          description: text(
            "Yes, in lessons you may. Every attempt counts in your report. In homework your teacher decides how many attempts there are.",
          ),
        },
      ],
    },
    {
      sectionTitle: "Chapter 7: Class feed and notifications",
      questions: [
        {
          title: "How do I write to my class?",
          description:
            steps(
              "Open the class and select <b>Discussion</b>.",
              "Write your post and add pictures, files or links.",
              "Select <b>Post</b>. Your class and your teacher can read it and answer.",
            ) + picture("Faq-Std-Image-3"),
        },
        {
          title: "What does the bell show?",
          description: text(
            "New homework, marks, and answers to your posts. Select a notification to go to what it is about.",
          ),
        },
      ],
    },
  ],
};

/**
 * Only the first question has a picture, and its name begins with "Faq-Tch" where the student's
 * begin with "Faq-Std". Facts in the answers are plain words and not read from any setting: if the
 * 15 MB for an upload changes elsewhere, chapter 3 has to be changed by hand. The browser test
 * expects 7 questions to be shown for this tab, so an answer added or removed changes that number.
 */
const TEACHER: FaqTab = {
  title: "Teacher",
  sections: [
    {
      sectionTitle: "Chapter 1: Working with a class",
      questions: [
        {
          title: "How do I write to my class?",
          description:
            steps(
              "Open the class from <b>Classes</b>.",
              "Select <b>Discussion</b> and write your post. You can add pictures, files and links.",
              "Select <b>Post</b>.",
            ) + picture("Faq-Tch-Image-1"),
        },
        {
          title: "How do I keep a post at the top?",
          description: text(
            "Open the menu of the post and select <b>Pin</b>. The same menu removes the pin, or the post.",
          ),
        },
        {
          title: "Where are the files that were shared in the class?",
          description: text(
            "In the <b>Content Library</b> of the class. You can search it, open the files, and add new ones.",
          ),
        },
      ],
    },
    {
      sectionTitle: "Chapter 2: Giving homework",
      questions: [
        {
          title: "How do I assign homework?",
          description: steps(
            "Select <b>Assignments</b>, then <b>Create</b>. Or open a lesson and select <b>Assign to Class</b>.",
            "Choose the classes, and the learners if it is not for all.",
            "Add modules from the library, a title, what is to be done, and the dates.",
            "Add marks or a rubric if you want to grade it by hand.",
            "Select <b>Assign</b>.",
          ),
        },
      ],
    },
    {
      sectionTitle: "Chapter 3: The content library",
      questions: [
        {
          title: "How do I add a file for the class?",
          description: steps(
            "Open the class and select <b>Content Library</b>.",
            "Select <b>Upload</b> and choose the file. It may have up to 15 MB.",
          ),
        },
      ],
    },
    {
      sectionTitle: "Chapter 4: Reports and dashboards",
      questions: [
        {
          title: "How do I follow the progress of my class?",
          description: steps(
            "Open the class and select <b>Performance</b>.",
            "Choose a period. You see the figures of the class, and its strongest and weakest learners and lessons.",
            "Select a lesson to see each learner's results, down to single answers.",
          ),
        },
        // Kept for the question on the rewards of a class.
        { title: "", description: "" },
      ],
    },
    {
      sectionTitle: "Chapter 5: Your profile",
      questions: [
        {
          title: "How do I change my picture or my password?",
          description: steps(
            "Select your picture, then <b>Settings</b>.",
            "Change what you like and select <b>Save Changes</b>.",
            "The password has a tab of its own.",
          ),
        },
      ],
    },
  ],
};

/**
 * The bold names, such as "Add Class" and "Import", are written out here and not looked up among
 * the interface texts. A button that gets another name, or is shown in another language, keeps its
 * old English name in these steps until they are edited. The section's title has no chapter
 * number, unlike those of Student and Teacher.
 */
const ADMINISTRATOR: FaqTab = {
  title: "Administrator",
  sections: [
    {
      sectionTitle: "Classes and accounts",
      questions: [
        {
          title: "How do I create classes and accounts?",
          description: steps(
            "Sign in as campus administrator and select <b>Classes</b>, then <b>Add Class</b>. Give it its grade, subject, section and course.",
            "Select <b>Users</b>, then <b>Add User</b>. Choose whether it is a teacher or a student, and the classes.",
            "For many classes or people, download the sample workbook, fill it in, and select <b>Import</b>.",
          ),
        },
      ],
    },
  ],
};

/**
 * The tabs in a fixed order, from the general questions to those of each role. The browser test
 * finds a tab by its title and then counts its questions, so renaming one breaks that test, while
 * changing the order doesn't. Importers share this one array and the objects in it; whoever wants
 * to filter or sort should do so on a copy, or the change shows everywhere.
 */
export const FAQ_TABS = [GENERAL, STUDENT, TEACHER, ADMINISTRATOR];
