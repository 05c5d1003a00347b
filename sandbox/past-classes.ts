/** What the school's grade 7 A learned before this year: 40 classes in four sessions. */

const SUBJECTS = [
  "Science",
  "Mathematics",
  "English",
  "Pashto",
  "Dari",
  "Geography",
  "History",
  "Islamiyat",
  "Computer",
  "Social Studies",
];

export const classCode = (subject: string, grade: string, section: string, start_date: string) =>
  [subject, grade, section, start_date.slice(5, 7) + start_date.slice(2, 4)].join("-");

export const pastClasses = [2022, 2023, 2024, 2025].flatMap((year) =>
  SUBJECTS.map((subject) => {
    const grade = String(year - 2019);
    const start_date = `${year}-03-21`;
    const class_code = classCode(subject, grade, "A", start_date);
    return { class_code, subject, grade, section: "A", start_date, end_date: `${year}-12-15` };
  }),
);
